/*
 * Draws a ship's picture, tinted light and title from the good's ShipItem, after ItemTemplateProto
 * has filled the common frame. For a good without a ship it logs an error and leaves these parts
 * untouched.
 */
using Keel;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Shop;

/// <summary>A ship on sale.</summary>
public sealed class ShipItemTemplate : ItemTemplateProto
{
    public Sprite Picture = null!;
    public Widget Light = null!;
    public ShipTitle Title = null!;

    protected override void Draw(GoodData good)
    {
        if (good.ShipItem is not { } ship)
        {
            Log.Default.ErrorFormat("ShopData not contain the ship! GoodId={0}, Name={1}", good.GoodId, good.I18nName);
            return;
        }
        Picture.Name = ship.KeyName;
        Light.Color = ShipFormSupplyBoxView.LightOf(ship).WithAlpha(0.35f);
        Title.Show(ship);
    }
}
