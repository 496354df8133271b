using System.Globalization;
using System.Text.Json.Nodes;

namespace Ostrel.Rules.Catalogue;

/// <summary>A season pass and the time in which it is on offer.</summary>
public sealed class SeasonPassProto
{
    public long ID { get; init; }

    /// <summary>The item that a player who has the pass holds.</summary>
    public long SeasonPassItemID { get; init; }

    /// <summary>Key of the name's text.</summary>
    public string Name { get; init; } = "";

    /// <summary>On the device's clock, as is <see cref="EndTime"/>.</summary>
    public DateTime BeginTime { get; init; }

    public DateTime EndTime { get; init; }

    public IReadOnlyList<long> DisplayItems { get; init; } = [];

    /// <summary>The good that sells the pass.</summary>
    public int GoodID { get; init; }

    /// <summary>The shop categories in which the pass's points are spent.</summary>
    public string ShopCategoryGroup { get; init; } = "";

    public int ActivityTabId { get; init; }

    public bool IsRunning(DateTime now) => BeginTime < now && now < EndTime;

    internal static SeasonPassProto Read(IRow row) =>
        new()
        {
            ID = row.GetInt("id"),
            SeasonPassItemID = row.GetInt("season_pass_id"),
            Name = row.Text("name"),
            BeginTime = DateTime.Parse(row.Text("begin_time"), CultureInfo.InvariantCulture),
            EndTime = DateTime.Parse(row.Text("end_time"), CultureInfo.InvariantCulture),
            GoodID = (int)row.GetInt("goods_id"),
            ShopCategoryGroup = row.Text("shop_category_group"),
            ActivityTabId = (int)row.GetInt("activity_tab_id"),
            DisplayItems = [.. (Json.Parse(row.Text("display_items")) as JsonArray ?? []).Select(item => item!.GetValue<long>())],
        };
}

/// <summary>What a player gets for opening boxes of a pool a number of times.</summary>
/// <param name="Id">The pool.</param>
public sealed record PackageAccumulateReward(long Id, int RequireCount, IReadOnlyList<PlayerItem> Rewards)
{
    internal static PackageAccumulateReward Read(IRow row) =>
        new(row.GetInt("id"), (int)row.GetInt("require_count"), Util.DeserializeItems(row.Text("rewards")));
}
