using Keel;

namespace Ostrel.Client.Shop;

/// <summary>The card of a good. Each kind of good has a class of its own, which draws what is special about it.</summary>
public abstract class ItemTemplateProto : Component
{
    protected GoodData Good { get; private set; } = null!;

    protected GoodFrame Frame => field ??= Node.Need<GoodFrame>();

    /// <summary>Shows a good, or the same one again after something about it has changed.</summary>
    public void ShowData(GoodData good)
    {
        Good = good;
        Frame.Show(good, BadgeOf(good));
        Draw(good);
    }

    public void SetFocus(long goodId) => Frame.Selected?.Active = goodId == Good.GoodId;

    protected override void OnCreated() => Node.Need<Button>().Clicked.Add(OnItemClick);

    protected abstract void Draw(GoodData good);

    /// <summary>What sells well says so, else what is new. A good that is there only for a time shows how long in its place.</summary>
    [NameOf("text")]
    protected virtual string BadgeOf(GoodData good) =>
        good.HotSale != 0 ? "shop_hot"
        : good.NewSale != 0 ? "shop_new"
        : "";

    /// <summary>In the shop a card shows its good below; on the first page, which has no room for that, it buys.</summary>
    private void OnItemClick()
    {
        if (Node.GetAbove<ShopControl>() is { } shop && Node.GetAbove<RecommendTemplate>() is null)
            shop.UpdataItemFouce(Good.GoodId);
        else
            ShopGoodManager.Instance.Offer(Good);
    }

    private void OnPreviewClick() => ShopControl.PreviewShopGood(Good);
}
