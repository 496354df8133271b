using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The battle's share of the settings panel: a way out of the battle, in place of the pages about the account.</summary>
public sealed class BattleSettingPanel : Component
{
    public Node DropOut = null!;
    public List<Node> OnlyInPort = [];

    /// <summary>A campaign battle pauses first and asks.</summary>
    public void DropOutFun()
    {
        Node.Destroy();
        if (BattleManager.Mode == BattleManager.BattleMode.PVE)
            PauseGamePanel.Show();
        else
            BattleManager.Current.Leave();
    }

    protected override void OnCreated()
    {
        Enabled = GameScene.Instance != null;
        DropOut.Active = Enabled && !GameScene.IsInBattleTutorial();
        foreach (Node part in OnlyInPort)
            part.Active = !Enabled;
    }

    /// <summary>The panel must not cover the results.</summary>
    protected override void OnFrame()
    {
        if (BattleManager.Instance is { IsBattleEnd: true })
            Node.Destroy();
    }
}
