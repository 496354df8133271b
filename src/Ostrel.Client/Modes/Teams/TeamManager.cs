namespace Ostrel.Client.Modes;

/// <summary>The way into a team, for every screen that offers one.</summary>
public static class TeamManager
{
    /// <summary>Opens the team menu with the id of a mode. A mode that the catalogue lacks opens nothing.</summary>
    public static void JumpTeamBattle(string mode)
    {
        if (ModeManager.Instance.ModeInfoDic.TryGetValue(mode, out ModeInfo? info))
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.TeamPanel, isBack: false, info.id);
    }
}
