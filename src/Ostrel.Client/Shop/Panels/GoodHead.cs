using Keel;

namespace Ostrel.Client.Shop;

/// <summary>What a purchase is about: its picture, its name and what it is good for.</summary>
public sealed class GoodHead : Component
{
    public Itemicon Picture = null!;
    public Label Name = null!;
    public Label Detail = null!;

    public void Show(GoodData good)
    {
        Picture.Show(good.Item, GoodPictures.AddressOf(good.Icon) is null ? good.Icon : "");
        Name.Key = good.I18nName;
        Name.Color = QualityStyle.ColorOf(good.ItemId);
        Detail.Key = good.I18nDetai;
    }
}
