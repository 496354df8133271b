using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>The season of ranked matches: what runs, where the player stands, and when that changes.</summary>
public sealed partial class RankManager
{
    /// <summary>A server whose time to ask again is over already must not be asked without end.</summary>
    private const long LeastPause = 10_000;

    private long _nextRefreshAt;

    public static RankManager Instance => Scope.Login.Get<RankManager>();

    /// <summary>Null until the server has sent it.</summary>
    public Season? SeasonInstace => Player.SeasonInfo?.Season;

    public bool IsRefreshLeagueSeason => SeasonInstace is { } season && season.RefreshAt < Now;

    /// <summary>The player's merit in the season.</summary>
    public PlayerSeasonData? SeasonData => Player.SeasonInfo?.SeasonData;

    public SeasonPrototype CurrentSeason => SeasonPrototype.Get(Player.SeasonInfo?.Season?.SeasonId ?? 0);

    private static UserData Player => UserData.Instance;

    private static long Now => OnlineManager.ServerNowTimestamp;

    /// <summary>The season that is known now. When it has run out, the next one is asked for.</summary>
    public Season? GetSeasonInstace()
    {
        if (IsRefreshLeagueSeason && Now >= _nextRefreshAt)
        {
            _nextRefreshAt = Now + LeastPause;
            Player.GetSeason(static _ => { }, static (_, _) => { });
        }
        return SeasonInstace;
    }

    /// <summary>Asks how the player stands, as when an answer was lost; at the latest with the next look at the season.</summary>
    public void Reload()
    {
        SeasonInstace?.RefreshAt = 0;
        GetSeasonInstace();
    }

    public bool IsRankingOpen() => SeasonInstace is { } season && season.StartAt <= Now && Now < season.EndAt;
}
