using Keel;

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
        Light.Color = QualityStyle.ColorOf(ItemManager.GetItemProto(good.ItemId)?.Qualitie).WithAlpha(0.5f);
        Amount.Text = good.ItemValue > 1 ? GameUtil.ConvertToString(good.ItemValue) : "";
        Bonus.Text = Localized.Text("shop_bonus", good.GoodItem.ItemBonus);
        Bonus.Node.Parent!.Active = good.GoodItem.ItemBonus > 0;
    }
}
