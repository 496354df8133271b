namespace Ostrel.Client.Seasons;

/// <summary>The rules of sprint races.</summary>
public static class SprintRankManager
{
    /// <summary>Whether a race is running.</summary>
    public static bool IsOpening() =>
        UserData.Instance.SprintRaceInfo is { } race
        && OnlineManager.ServerNowTimestamp is var now
        && race.StartAt <= now
        && now < race.EndAt;
}
