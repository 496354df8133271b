using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>Lists what a box or a merge of accessories can give, and how likely each is.</summary>
public sealed class ItemBrowserController : PopupPanelView
{
    public Label TitleLabel = null!;
    public Label DesLabel = null!;
    public Node MainTable = null!;

    /// <summary>Holds the entries of one pool.</summary>
    public Template Section = null!;

    /// <summary>A label above a section.</summary>
    public Template Header = null!;

    /// <summary>A <see cref="CaptionedItem"/>.</summary>
    public Template Cell = null!;

    /// <summary>Each pool is drawn as its reply comes, so one that fails does not hold up the others.</summary>
    public void SetPackageData(Item item, string title)
    {
        (TitleLabel.Text, DesLabel.Key) = (title, item.Detail);
        foreach (long pool in item.Pools)
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(Commands.Player.GetPackageLotteryConfig, pool, Show);
    }

    /// <param name="qulaity">The quality that the merge makes.</param>
    public void SetAccessorQuality(long qulaity, string title)
    {
        (TitleLabel.Text, DesLabel.Key) = (title, "配件获得概率相同，改造成功后会随机从列表中获得其中一个配件");
        AddSection(GameTables.Accessories.MergeResults(qulaity).Select(kind => (kind.Id, 0L, kind.NameKey)));
        if (GameTables.Accessories.Merges.GetValueOrDefault(qulaity - 1) is not { Ratio: < 1, FailureBack: { Value: > 0 } back })
            return;
        Header.Spawn(MainTable).Need<Label>().Key = "失败会返回列表中相应数量的零件";
        AddSection([(back.Id, back.Value, ItemManager.GetItemName(back.Id))]);
    }

    private static string Chance(float weight) =>
        weight > 0 && ClientConfig.GetValue("show_chests_item_probability") == "1"
            ? Localized.Text("概率:{0}%", (weight * 100).ToString("0.###", CultureInfo.InvariantCulture))
            : "";

    private void Show(LotteriesConfigResponse pool)
    {
        if (IsDestroyed)
            return;
        AddSection(
            from entry in pool.Items
            let drawn = entry.BaseConfig
            where drawn is not null && ItemManager.GetItemProto(drawn.ItemId) is not null
            select (drawn.ItemId, entry.Amount, Chance(drawn.Weight))
        );
    }

    private void AddSection(IEnumerable<(long Item, long Amount, string Caption)> entries) =>
        Section
            .Spawn(MainTable)
            .FillRows(Cell, entries, static (cell, entry) => cell.Need<CaptionedItem>().Show(entry.Item, entry.Amount, entry.Caption));
}
