using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>A pack, with all that is in it.</summary>
public sealed class PackageItemTemplate : ItemTemplateProto
{
    public Sprite Picture = null!;
    public Widget Light = null!;
    public Label Detail = null!;
    public RewardShelf Contents = null!;

    protected override void Draw(GoodData good)
    {
        Picture.Name = good.Icon;
        Light.Color = QualityStyle.ColorOf(ItemManager.GetItemProto(good.ItemId)?.Qualitie).WithAlpha(0.5f);
        Detail.Key = good.I18nDetai;
        Contents.Show([.. good.ItemList.Select(entry => new PlayerItem { Id = entry.Id, Value = entry.Value })]);
    }
}
