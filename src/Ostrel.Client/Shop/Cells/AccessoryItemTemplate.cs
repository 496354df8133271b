/*
 * Draw runs after ItemTemplateProto has filled the common frame, and adds the item icon, the
 * name's quality colour and the detail text.
 */
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>An accessory, in the frame of its quality.</summary>
public sealed class AccessoryItemTemplate : ItemTemplateProto
{
    public Itemicon AccessoryIcon = null!;
    public Label Detail = null!;

    protected override void Draw(GoodData good)
    {
        AccessoryIcon.Show(good.Item);
        Frame.Name.Color = QualityStyle.ColorOf(good.ItemId);
        Detail.Key = good.I18nDetai;
    }
}
