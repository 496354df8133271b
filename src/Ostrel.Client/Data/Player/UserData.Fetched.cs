using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>Data that is fetched on request, and cached while it is valid.</remarks>
public sealed partial class UserData
{
    private bool _areBoxesFetched;

    /// <summary>How often the player signed in this month.</summary>
    public PlayerSignInfo? PlayerSignInfo { get; set; }

    public Notices? notices { get; set; }

    /// <summary>The latest battle reports.</summary>
    public PlayerBasicSummarizes? PlayerBasicSummarizes { get; private set; }

    public SeasonInfo? SeasonInfo { get; set; }

    /// <summary>Null while no race is on.</summary>
    public SprintRaceInfo? SprintRaceInfo { get; private set; }

    public SprintRaceData? SprintRaceData { get; set; }

    /// <summary>The scene in which the server knows the player to be.</summary>
    public SceneId currentSceneId { get; private set; } = SceneId.MainScene;

    /// <summary>The player's fleet; null for a player without one.</summary>
    public FleetInfo? FleetInfo
    {
        get;
        set
        {
            long? before = field?.Fleet!.Id;
            field = value is { Fleet.Id: > 0 } ? value : null;
            if (field is not null)
                NotificationCenter.DefaultCenter.Announce(
                    field.Fleet!.Id == before ? PlayerTopics.FleetChanged : PlayerTopics.FleetEntered
                );
            else if (before is not null)
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.FleetLeft);
        }
    }

    public void GetPlayerSignInfo(Action<PlayerSignInfo> action) =>
        Fetch(
            Commands.Player.GetSignInfo,
            PlayerSignInfo,
            info => PlayerSignInfo = info,
            action,
            (_, _) => LoadingScreen.Instance.ShowWaringPanel()
        );

    public void GetNotices(Action<Notices> callback) => Fetch(Commands.System.GetNotices, notices, fetched => notices = fetched, callback);

    /// <summary>The reports are asked for each time.</summary>
    public void GetBattleReports(Action<PlayerBasicSummarizes> callback) =>
        Fetch(Commands.Player.GetPlayerBasicSummarizes, null, reports => PlayerBasicSummarizes = reports, callback);

    public void GetSeason(Action<SeasonInfo> action, Action<Error, object?>? error = null) =>
        Fetch(
            Commands.Season.GetSeason,
            SeasonInfo?.Season is { } season && OnlineManager.ServerNowTimestamp < season.RefreshAt ? SeasonInfo : null,
            info =>
            {
                SeasonInfo = info;
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.SeasonChanged);
            },
            action,
            error
        );

    /// <param name="action">Not called when there is no race.</param>
    public void GetSprintSeason(Action<SprintRaceInfo>? action = null, Action<Error, object?>? error = null) =>
        Fetch(
            Commands.Player.GetCurrentSprintRaceInfo,
            SprintRaceInfo is { } race && OnlineManager.ServerNowTimestamp < race.EndAt ? race : null,
            info => SprintRaceInfo = info.Id == 0 ? null : info,
            info =>
            {
                if (info.Id != 0)
                    action?.Invoke(info);
                else
                    Log.Console.Info("SprintRaceInfo is null,Used Function: Player.GetCurrentSprintRaceInfo");
            },
            error
        );

    /// <summary>Fetches once how often the player opened each box.</summary>
    public void GetBoxOpenTimes()
    {
        if (_areBoxesFetched)
            return;
        // Without a body the server returns all boxes.
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator<PackageOpenTimesResponse>(
            Commands.Player.GetPackageOpenTimes.Name,
            null,
            reply =>
            {
                _areBoxesFetched = true;
                reply.OpenInfo.ForEach(SetOpenPackageTimes);
            }
        );
    }

    public void RefreshBoxOpenTimes(long boxId, long times)
    {
        if (GetOpenPackageTimes(boxId) is not { } record)
            OpenPackageTimes.Add(record = new OpenPackageInfo { PackageId = boxId });
        record.OpenCount = times;
    }

    public long GetOpenTimes(long id) => GetOpenPackageTimes(id)?.OpenCount ?? 0;

    /// <summary>Reports the player's scene to the server.</summary>
    public void SendEnterSceneToServer(SceneId id)
    {
        if (id == currentSceneId)
            return;
        // He may go on before the reply is there.
        (SceneId before, currentSceneId) = (currentSceneId, id);
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.EnterScene,
            (int)id,
            reply =>
            {
                if (!reply.Success)
                    Undo();
            },
            (_, _) => Undo()
        );

        void Undo()
        {
            if (currentSceneId == id)
                currentSceneId = before;
        }
    }

    private static void Fetch<T>(ServiceCall<T> command, T? known, Action<T> keep, Action<T> show, Action<Error, object?>? error = null)
        where T : class
    {
        if (known is not null)
            show(known);
        else
            command.Read(
                reply =>
                {
                    keep(reply);
                    show(reply);
                },
                error
            );
    }
}

/// <summary>Where a player is, as the server and his friends know it.</summary>
public enum SceneId
{
    Min = 100,
    MainScene = 101,
    MatchScene = 102,
    TeamScene = 103,
    GameScene = 104,
    CampaignScene = 105,
    RoomScene = 106,
    Max = 107,
}
