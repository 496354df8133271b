using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>The rows of a list, and the player's or his fleet's own. That comes first in every reply.</summary>
public sealed record RankTable(RankRow? Own, IReadOnlyList<RankRow> Rows)
{
    public static RankTable Of(PlayerRanklist list) => Of(list.Items.Select(RankRow.Of));

    public static RankTable Of(FleetRanklist list) => Of(list.Items.Select(RankRow.Of));

    private static RankTable Of(IEnumerable<RankRow> rows) => new(rows.FirstOrDefault(), [.. rows.Skip(1)]);
}

/// <param name="Rank">Counted from 0; below 0 for who is not on the list.</param>
/// <param name="LastRank">The place when the day began; below 0 for none.</param>
/// <param name="Player">Null in a row of a fleet.</param>
/// <param name="Fleet">Null in a row of a player.</param>
public sealed record RankRow(long Rank, long LastRank, long Score, PlayerRanklistItem? Player, FleetRanklistItem? Fleet)
{
    public bool IsListed => Rank >= 0;

    public bool IsOwn =>
        Player?.PlayerId == UserData.Instance.Info?.Id || (Fleet?.FleetId is { } fleet && fleet == UserData.Instance.FleetInfo?.Fleet?.Id);

    /// <summary>How many places it has risen today; below 0 when it fell.</summary>
    public long Rise => LastRank < 0 || !IsListed ? 0 : LastRank - Rank;

    public static RankRow Of(PlayerRanklistItem row) => new(row.Rank, row.LastRank, Math.Max(0, row.Score), row, null);

    public static RankRow Of(FleetRanklistItem row) => new(row.Rank, row.LastRank, Math.Max(0, row.Score), null, row);
}
