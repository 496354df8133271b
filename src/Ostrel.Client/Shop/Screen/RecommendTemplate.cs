/*
 * Shows the shop's recommended goods as one turning banner and two rows of cards. A redraw keeps
 * the banner list in a field and spawns the rows afresh from ShopGoodManager. Showing the page
 * redraws at once, while changed categories only set a flag that the next frame acts on. The
 * timer, the next and previous handlers and a language change go through Turn, which alone moves
 * the banner index.
 */
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>The shop's first page: banners that turn by themselves, and rows of featured and popular goods.</summary>
public sealed class RecommendTemplate : Component
{
    private const double SecondsPerBanner = 6;

    private List<(GoodData Good, string Icon)> _banners = [];
    private int _banner;

    /// <summary>News of many tabs come at once, and need one redraw.</summary>
    private bool _isStale;

    public Node Banner = null!;
    public Picture ThemeTexture = null!;
    public Label Name = null!,
        Detail = null!;
    public PriceLabel Price = null!;
    public UIDragSlider Dots = null!;

    public Node FineParent = null!,
        HotParent = null!;
    public Template FineItem = null!,
        FineShip = null!,
        HotItem = null!;

    protected override void OnCreated()
    {
        this.Observe(ShopGoodManager.CategoryChanged, () => _isStale = true);
        Schedule(() => Turn(1), after: SecondsPerBanner, every: SecondsPerBanner);
    }

    protected override void OnShown() => Refresh();

    private void OnLanguageChanged() => Turn(0);

    protected override void OnFrame()
    {
        if (_isStale)
            Refresh();
    }

    private void Refresh()
    {
        _isStale = false;
        ShopGoodManager shop = ShopGoodManager.Instance;
        _banners = shop.GetRecommended(RecommendType.Theme);
        Banner.Active = _banners.Count > 0;
        Dots.Size = _banners.Count;
        Turn(0);
        // FineShip needs a ShipItem whose ShipProtoId equals the good's own ItemId; with no
        // ShipItem the comparison is false and FineItem is used.
        Fill(FineParent, RecommendType.Fine, good => good.ShipItem?.ShipProtoId == good.ItemId ? FineShip : FineItem);
        Fill(HotParent, RecommendType.Hot, _ => HotItem);
    }

    private static void Fill(Node row, RecommendType type, Func<GoodData, Template> card)
    {
        row.DestroyChildren();
        foreach ((GoodData good, _) in ShopGoodManager.Instance.GetRecommended(type))
            card(good).Spawn(row).Get<ItemTemplateProto>()!.ShowData(good);
    }

    private void Turn(int by)
    {
        if (_banners.Count == 0)
            return;
        // Adding the count keeps a step back from going negative: with 3 banners, 0 by -1 gives (0
        // - 1 + 3) % 3 = 2. A step of 0 brings an old index into range after the list has shrunk,
        // so 4 becomes 1.
        _banner = (_banner + by + _banners.Count) % _banners.Count;
        (GoodData good, string picture) = _banners[_banner];
        ThemeTexture.Texture = Engine.Assets.Get<Texture>(picture);
        Name.Text = good.Title;
        Detail.Key = good.I18nDetai;
        Price.SetPrice(good);
        Dots.UpdateSlider(_banner);
    }

    private void OnNext() => Turn(1);

    private void OnPrevious() => Turn(-1);

    private void OnBannerClick()
    {
        // Needs at least one banner, and relies on Turn having left the index within the list.
        GoodData good = _banners[_banner].Good;
        if (good.ShipItem is null)
            ShopGoodManager.Instance.Offer(good);
        else
            ShopControl.PreviewShopGood(good);
    }
}
