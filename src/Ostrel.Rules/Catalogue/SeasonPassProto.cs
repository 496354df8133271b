using System.Text.Json.Nodes;
using Ostrel.Rules.Calendar;

namespace Ostrel.Rules.Catalogue;

/// <summary>
/// A season pass. It is sold again and again, in turn with others, so that there is one on any date. Each lasts for some days from its
/// purchase, and its rewards can be collected for a while longer. All of that runs by the player's own clock.
/// </summary>
public sealed class SeasonPassProto
{
    /// <summary>So many days after the end, what the player has not collected is sent to him.</summary>
    public const int DaysOfGrace = 7;

    public long ID { get; init; }

    /// <summary>The item that a player who has the pass holds.</summary>
    public long SeasonPassItemID { get; init; }

    /// <summary>Key of the name's text.</summary>
    public string Name { get; init; } = "";

    /// <summary>A sprite.</summary>
    public string Picture { get; init; } = "";

    /// <summary>How long it lasts.</summary>
    public int Days { get; init; }

    public IReadOnlyList<long> DisplayItems { get; init; } = [];

    /// <summary>The good that sells the pass.</summary>
    public int GoodID { get; init; }

    /// <summary>The shop categories in which the pass's points are spent.</summary>
    public string ShopCategoryGroup { get; init; } = "";

    public int ActivityTabId { get; init; }

    /// <summary>From the lowest.</summary>
    public IReadOnlyList<SeasonPassRewardProto> Levels { get; internal set; } = [];

    private Recurrence Sales { get; init; } = null!;

    /// <summary>The time in which it can be bought.</summary>
    public Period SaleAt(DateTime now) => Sales.At(now);

    public bool IsOnSale(DateTime now) => SaleAt(now) is { Number: > 0 } sale && sale.Contains(now);

    /// <summary>It is on sale, or somebody may still hold one.</summary>
    public bool IsRunning(DateTime now) => SaleAt(now) is { Number: > 0 } sale && now < sale.End.AddDays(Days + DaysOfGrace);

    /// <summary>The last level that an amount of experience reaches, or none, and what the next one needs; 0 after the last.</summary>
    public (SeasonPassRewardProto? Level, long Next) LevelAt(long experience)
    {
        int reached = Levels.Count(level => level.LevelUp <= experience);
        return (reached > 0 ? Levels[reached - 1] : null, reached < Levels.Count ? Levels[reached].LevelUp : 0);
    }

    /// <summary>What comes with the pass at once. Ships stay as long as it lasts.</summary>
    public List<PlayerItem> GiftsFrom(ItemCatalogue catalogue) =>
        [
            .. DisplayItems.Select(item => new PlayerItem
            {
                Id = item,
                Value = 1,
                Duration = catalogue.Items[item].IsShip ? (long)TimeSpan.FromDays(Days).TotalMilliseconds : 0,
            }),
        ];

    internal static SeasonPassProto Read(IRow row) =>
        new()
        {
            ID = row.GetInt("id"),
            SeasonPassItemID = row.GetInt("season_pass_id"),
            Name = row.Text("name"),
            Picture = row.Text("picture"),
            Days = (int)row.GetInt("valid_days"),
            Sales = Recurrence.Parse(row.Text("sales")),
            GoodID = (int)row.GetInt("goods_id"),
            ShopCategoryGroup = row.Text("shop_category_group"),
            ActivityTabId = (int)row.GetInt("activity_tab_id"),
            DisplayItems = [.. (Json.Parse(row.Text("display_items")) as JsonArray ?? []).Select(item => item!.GetValue<long>())],
        };
}

/// <summary>A level of a season pass.</summary>
/// <param name="SeasonPassID">The item of the pass.</param>
/// <param name="LevelUp">The experience that reaches it, from the start of the pass.</param>
public sealed record SeasonPassRewardProto(long SeasonPassID, long Level, long LevelUp, IReadOnlyList<PlayerItem> Rewards)
{
    /// <summary>A level gives its free rewards or, where it has none, the paid ones.</summary>
    internal static SeasonPassRewardProto Read(IRow row)
    {
        List<PlayerItem> free = Util.DeserializeItems(row.Text("free_rewards"));
        return new SeasonPassRewardProto(
            row.GetInt("id"),
            row.GetInt("level"),
            row.GetInt("level_up_exp"),
            free.Count > 0 ? free : Util.DeserializeItems(row.Text("paid_rewards"))
        );
    }
}
