using Keel;
using Ostrel.Client.Live;

namespace Ostrel.Client.Shop;

/// <summary>A good that its picture and its number say all about, such as a crate or a pile of diamonds.</summary>
public sealed class ShopItemTemplate : ItemTemplateProto
{
    public GoodPicture Picture = null!;
    public Widget Light = null!;
    public Label Amount = null!,
        Bonus = null!;

    protected override void Draw(GoodData good)
    {
        Picture.Show(good.Icon);
        Light.Color = QualityStyle.ColorOf(good.ItemId).WithAlpha(0.5f);
        Amount.Text = good.ItemValue > 1 ? GameUtil.ConvertToString(good.ItemValue) : "";
        long extra = good.ItemValue * (ActivityManager.Instance.GetGoldRechargeMultipleRatio(good.GoodId) - 100) / 100;
        Bonus.Text = Localized.Text("shop_bonus", GameUtil.ConvertToString(good.GoodItem.ItemBonus + extra));
        Bonus.Node.Parent!.Active = good.GoodItem.ItemBonus + extra > 0;
    }
}
