using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>A rank list, the whole of it or those among friends or in the fleet.</summary>
public sealed record RankPanelInfo(RankList List, RankType2 RankType);

/// <summary>Asks the server for rank lists, for each at most every ten seconds.</summary>
public sealed class RankListCache
{
    private const long Fresh = 10_000;

    private readonly Dictionary<RankPanelInfo, (long At, RankTable Table)> _known = [];

    public static RankListCache Instance => Scope.Login.Get<RankListCache>();

    /// <param name="show">Not called when the server does not reply.</param>
    public void Get(RankPanelInfo info, Action<RankTable> show)
    {
        long now = OnlineManager.ServerNowTimestamp;
        if (_known.TryGetValue(info, out (long At, RankTable Table) known) && now - known.At < Fresh)
        {
            show(known.Table);
            return;
        }
        Season? season = RankManager.Instance.SeasonInstace;
        var request = new RankListRequest
        {
            Type = info.RankType,
            RankListId =
                !info.List.IsOfSeason ? info.List.Id
                : info.List.IsOfLastSeason ? season?.LastSeasonId ?? 0
                : season?.SeasonId ?? 0,
        };
        if (info.List.IsOfFleets)
            Commands.Season.GetFleetRanklist.Read(request, reply => Keep(RankTable.Of(reply)));
        else
            (info.List.IsOfSeason ? Commands.Season.GetPlayerRanklist : Commands.Season.GetRankList).Read(
                request,
                reply => Keep(RankTable.Of(reply))
            );

        void Keep(RankTable table)
        {
            _known[info] = (OnlineManager.ServerNowTimestamp, table);
            show(table);
        }
    }
}
