namespace Ostrel.Rules.Catalogue;

/// <summary>What a player gets for opening boxes of a pool a number of times.</summary>
/// <param name="Id">The pool.</param>
public sealed record PackageAccumulateReward(long Id, int RequireCount, IReadOnlyList<PlayerItem> Rewards)
{
    internal static PackageAccumulateReward Read(IRow row) =>
        new(row.GetInt("id"), (int)row.GetInt("require_count"), Util.DeserializeItems(row.Text("rewards")));
}
