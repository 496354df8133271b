using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Shop;

/// <summary>Lists what a box or a merge of accessories can give, and how likely each is.</summary>
public sealed class ItemBrowserController : PopupPanelView
{
    private float _mostHeight;

    public Label TitleLabel = null!;
    public Label DesLabel = null!;
    public Node MainTable = null!;

    /// <summary>Scrolls the table once that is higher than it is in the template.</summary>
    public Widget List = null!;

    /// <summary>Holds the entries of one pool.</summary>
    public Template Section = null!;

    /// <summary>A label above a section.</summary>
    public Template Header = null!;

    /// <summary>A <see cref="CaptionedItem"/>.</summary>
    public Template Cell = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        _mostHeight = List.Height;
    }

    /// <summary>Each pool is drawn as its reply comes, so one that fails does not hold up the others.</summary>
    public void SetPackageData(Item item, string title)
    {
        (TitleLabel.Text, DesLabel.Key) = (title, item.Detail);
        foreach (long pool in item.Pools)
            Commands.Player.GetPackageLotteryConfig.Read(pool, reply => Show(pool, reply, PackageRules.IsNationBox(item.Id)));
    }

    /// <param name="qulaity">The quality that the merge makes.</param>
    public void SetAccessorQuality(long qulaity, string title)
    {
        (TitleLabel.Text, DesLabel.Key) = (title, "配件获得概率相同，改造成功后会随机从列表中获得其中一个配件");
        AddSection(GameTables.Accessories.MergeResults(qulaity).Select(kind => (new PlayerItem { Id = kind.Id }, kind.NameKey)));
        if (GameTables.Accessories.Merges.GetValueOrDefault(qulaity - 1) is not { Ratio: < 1, FailureBack: { Value: > 0 } back })
            return;
        Header.Spawn(MainTable).Need<Label>().Key = "失败会返回列表中相应数量的零件";
        AddSection([(back, ItemManager.GetItemName(back.Id))]);
    }

    private static string Chance(float weight) =>
        Crates.PercentOf(weight) is { Length: > 0 } percent ? Localized.Text("概率:{0}%", percent) : "";

    /// <param name="byNation">The player names a nation when he opens the box, and the chances are those within that nation.</param>
    private void Show(long package, LotteriesConfigResponse pool, bool byNation)
    {
        if (IsDestroyed)
            return;
        List<LotteriesConfigItem> entries = pool.Items.FindAll(entry =>
            entry.BaseConfig is { } drawn && ItemManager.GetItemProto(drawn.ItemId) is not null
        );
        foreach (
            IGrouping<long, LotteriesConfigItem> section in entries
                .GroupBy(entry => byNation ? NationOf(entry) : 0)
                .OrderBy(section => section.Key == 0)
        )
        {
            float total = 1;
            if (ItemManager.ShipNationDictionary.GetValueOrDefault(section.Key) is { } nation)
            {
                Header.Spawn(MainTable).Need<Label>().Key = nation.In18nName;
                total = entries.Where(entry => PackageRules.Suits(NationOf(entry), nation.Id)).Sum(entry => entry.BaseConfig!.Weight);
            }
            AddSection(section.Select(entry => (ShopTables.OfferOf(package, entry), Chance(entry.BaseConfig!.Weight / total))));
        }

        static long NationOf(LotteriesConfigItem entry) => ShopTables.NationOfSailor(entry.BaseConfig!.ItemId);
    }

    private void AddSection(IEnumerable<(PlayerItem Item, string Caption)> entries)
    {
        Section
            .Spawn(MainTable)
            .FillRows(Cell, entries, static (cell, entry) => cell.Need<CaptionedItem>().Show(entry.Item, entry.Caption));
        MainTable.Need<Table>().Arrange();
        List.Height = Math.Min(_mostHeight, MainTable.Need<Widget>().Height);
    }
}
