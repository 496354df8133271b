namespace Ostrel.Client.Campaigns;

/// <summary>
/// Shows chains of lines. The clock stands still for all but those that announce a wave, and opening lines hide the displays.
/// </summary>
public sealed class StoryTeller(Mission mission)
{
    /// <summary>Calls back at once if the battle has no line for the moment.</summary>
    /// <param name="wave">Counts from 1 for the moments of a wave.</param>
    public void ShowStoryDialog(StoryDialogType type, Action callback, long wave = 0)
    {
        if (StoryLines.GetStoryDialog(mission.BattleData.BattleId, type, wave) is { } line)
            ShowStoryDialog(line, callback);
        else
            callback();
    }

    /// <param name="callback">Runs when this line closes: the rest of its chain is shown while the battle goes on.</param>
    public void ShowStoryDialog(DialogData line, Action? callback)
    {
        mission.Screen.Dialog.ShowDialog(line, Closed);
        if (line.Type != StoryDialogType.wave_start)
            mission.Battle.StopCountdown();
        if (line.Type == StoryDialogType.start)
            mission.Screen.Overlay.HideDisplays(this);

        void Closed()
        {
            mission.Screen.Overlay.ShowDisplays(this);
            if (line.NextDialogData is { } next)
                ShowStoryDialog(next, null);
            else if (!mission.IsGameOver)
                mission.Battle.StartCountdown();
            callback?.Invoke();
        }
    }
}
