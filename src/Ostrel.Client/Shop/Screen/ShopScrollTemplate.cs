using Keel;

namespace Ostrel.Client.Shop;

/// <summary>The goods of one tab, a card each. It keeps itself current, also when sales end or begin while it is open.</summary>
public sealed class ShopScrollTemplate : Component
{
    private readonly List<ItemTemplateProto> _cards = [];
    private List<GoodData> _goods = [];
    private ShopCategoryInfo? _category;
    private long _focus;

    /// <summary>When the server has to be asked again; never, if it has announced no later change.</summary>
    private long _renewAt = long.MaxValue;

    public ScrollView View = null!;
    public Node Grid = null!;
    public Node Empty = null!;

    public Template GeneralCard = null!,
        ShipCard = null!,
        PackageCard = null!,
        SailorCard = null!,
        AccessoryCard = null!,
        QualityCard = null!;

    public void ShowData(ShopCategoryInfo category)
    {
        (_category, _goods, _focus) = (category, [], 0);
        Grid.DestroyChildren();
        Refresh();
        View.Reset();
    }

    /// <summary>Marks the card of a good.</summary>
    public void SetFocus(long goodId)
    {
        _focus = goodId;
        foreach (ItemTemplateProto card in _cards)
            card.SetFocus(goodId);
    }

    /// <summary>Scrolls to the card of a good.</summary>
    public void MoveTo(long goodId)
    {
        if (Grid.Child($"{goodId}") is { } card)
            View.Show(card);
    }

    protected override void OnCreated()
    {
        this.Observe(
            ShopGoodManager.CategoryChanged,
            args =>
            {
                if (_category is not null && (args is not [string changed, ..] || changed == _category.KeyName))
                    Refresh();
            }
        );
        Schedule(Renew, after: 1, every: 1);
    }

    /// <summary>The cards stay while the goods are the same, so that news from the server does not interrupt a click.</summary>
    private void Refresh()
    {
        List<GoodData> goods = _category!.Goods.FindAll(ShopGoodManager.Instance.IsBuyable);
        if (!goods.SequenceEqual(_goods))
        {
            _goods = goods;
            _cards.Clear();
            Grid.DestroyChildren();
            _cards.AddRange(goods.Select(good => CardOf(good).Spawn(Grid).Get<ItemTemplateProto>()!));
        }
        foreach ((ItemTemplateProto card, GoodData good) in _cards.Zip(_goods))
            card.ShowData(good);
        Empty.Active = goods.Count == 0;
        SetFocus(_focus);
        _renewAt = goods
            .Select(good => good.EndTime)
            .Append(_category.Info?.RefreshAt ?? 0)
            .Where(end => end > OnlineManager.ServerNowTimestamp)
            .DefaultIfEmpty(long.MaxValue)
            .Min();
    }

    /// <summary>Asks once for each change that the server has foretold.</summary>
    private void Renew()
    {
        if (_category is null || !IsShown || OnlineManager.ServerNowTimestamp < _renewAt)
            return;
        _renewAt = long.MaxValue;
        Refresh();
        ShopGoodManager.Instance.RefreshServerData(_category.KeyName);
    }

    private Template CardOf(GoodData good) =>
        _category!.ShowTemplate switch
        {
            ShopTemplate.ShipPreview or ShopTemplate.Package => good.ShipItem?.ShipProtoId == good.ItemId ? ShipCard : PackageCard,
            ShopTemplate.Sailor => SailorCard,
            ShopTemplate.Accessory => AccessoryCard,
            ShopTemplate.ShowQuality => QualityCard,
            _ => GeneralCard,
        };
}
