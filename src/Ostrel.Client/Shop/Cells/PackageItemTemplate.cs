using Keel;

namespace Ostrel.Client.Shop;

/// <summary>A pack, with all that is in it.</summary>
public sealed class PackageItemTemplate : ItemTemplateProto
{
    public GoodPicture Picture = null!;
    public Widget Light = null!;
    public Label Detail = null!;
    public RewardShelf Contents = null!;

    /// <summary>Leads to the ship in the pack.</summary>
    public Node Look = null!;

    protected override void Draw(GoodData good)
    {
        Picture.Show(good.Icon);
        Light.Color = QualityStyle.ColorOf(good.ItemId).WithAlpha(0.5f);
        Detail.Key = good.I18nDetai;
        Look.Active = good.ShipItem is not null;
        Contents.Show(good.Contents());
    }
}
