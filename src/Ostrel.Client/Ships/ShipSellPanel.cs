/*
 * Reads the hub's current ship type whenever the panel is shown and keeps it, so that the button
 * sells the type whose price and losses are on view.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>The menu that sells the hub's current ship.</summary>
public sealed class ShipSellPanel : Component
{
    private ShipProto _type = null!;

    public ShipTitle Title = null!;
    public Label PriceLabel = null!,
        Losses = null!;

    protected override void OnShown()
    {
        // The catalogue's first type stands in while there is no current ship.
        _type = MainSceneData.Instance.CurrentShip ?? GameDataManager.ShareManager.AllShipProtos[0];
        Title.Show(_type);
        (PriceLabel.Text, Losses.Text) = (GameUtil.ConvertToString(ShipSale.PriceOf(_type)), ShipSale.Consequences(_type));
    }

    private void OnSellButtonClicked() => ShipSale.Sell(_type);
}
