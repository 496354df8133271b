using Keel;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>The card of a crate on sale.</summary>
public sealed class SupplyItemView : Component
{
    private long _goodId;

    public PriceLabel Price = null!;
    public Label Discount = null!;
    public Node NewGood = null!;

    /// <param name="isJustToShow">Leaves out what concerns the player: how many he holds, and the mark of a new good.</param>
    public void InitUIStatus(GoodData goodInfo, bool isJustToShow)
    {
        if (ItemManager.GetItemProto(goodInfo.ItemId) is not { } crate)
        {
            Log.Default.Error($"Can't found item. itemid={goodInfo.ItemId}");
            return;
        }
        _goodId = goodInfo.GoodId;
        Node.Need<CrateFace>().Show(crate, isJustToShow ? 0 : goodInfo.GetPlayerHaveCount());
        Price.Node.Active = goodInfo.GetPrice() > 0;
        Price.SetPrice(goodInfo);
        Discount.Node.Parent!.Active = goodInfo.Discount < GoodData.FullPrice;
        Discount.Text = $"-{GoodData.FullPrice - goodInfo.Discount}%";
        NewGood.Active = !isJustToShow && goodInfo.NewSale != 0;
    }

    public void OpenBoxTip() => NotificationCenter.DefaultCenter.Announce(BoxTopics.ShowBuyTip, _goodId);
}
