using System.Globalization;
using System.Text.Json.Nodes;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>Lists what a box can give, and how likely each is.</summary>
public sealed class ItemBrowserController : PopupPanelView
{
    public Label TitleLabel = null!;
    public Label DesLabel = null!;
    public Node MainTable = null!;

    /// <summary>Holds the entries of one pool.</summary>
    public Template Section = null!;

    /// <summary>A <see cref="CaptionedItem"/>.</summary>
    public Template Cell = null!;

    public void SetPackageData(Item item, string title)
    {
        (TitleLabel.Text, DesLabel.Key) = (title, item.Detail);
        foreach (long pool in PoolsOf(item))
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(Commands.Player.GetPackageLotteryConfig, pool, Show);
    }

    /// <summary>The rule is a list of groups of pools; each pool is a list that begins with its id.</summary>
    private static IEnumerable<long> PoolsOf(Item box) =>
        from JsonArray pools in (box.effect.Length > 0 ? Json.Parse(box.effect)?["common-rule"] as JsonArray : null) ?? []
        from JsonArray pool in pools
        select (long)(double)pool[0]!;

    private void Show(LotteriesConfigResponse pool)
    {
        if (IsDestroyed)
            return;
        bool tellsChances = ClientConfig.GetValue("show_chests_item_probability") == "1";
        Node section = Section.Spawn(MainTable);
        foreach (LotteriesConfigItem entry in pool.Items)
        {
            if (entry.BaseConfig is not { } drawn || ItemManager.GetItemProto(drawn.ItemId) is null)
                continue;
            string chance = (drawn.Weight * 100).ToString("0.###", CultureInfo.InvariantCulture);
            string caption = tellsChances && drawn.Weight > 0 ? Localized.Text("概率:{0}%", chance) : "";
            Cell.Spawn(section).Need<CaptionedItem>().Show(drawn.ItemId, entry.Amount, caption);
        }
    }
}
