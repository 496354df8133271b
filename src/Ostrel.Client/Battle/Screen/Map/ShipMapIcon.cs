using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A ship on the mini-map while the player sees her. A foe has a diamond around her, and a wreck leaves a cross.</summary>
public sealed class ShipMapIcon : Component
{
    public Sprite Symbol = null!,
        Diamond = null!;

    public void Show(GameShip ship)
    {
        Node.Need<MapIcon>().Target = ship.Node;
        Symbol.Name = ShipSymbols.OutlinedOf(ship.ShipType);
        Symbol.Color = ship.IsLocalPlayer ? Color.White : ShipSymbols.ColorOf(ship.isAlliance);
        Symbol.Size *= ship.IsLocalPlayer ? 1.25f : 1;
        Diamond.Node.Active = !ship.isAlliance;
        Node.Active = ship.Visible;
        ship.VisibleChanged.Add(isVisible => Node.Active = isVisible || ship.isSunk);
        ship.Sunk.Add(_ => ShowWreck(ship));
    }

    private void ShowWreck(GameShip ship)
    {
        MapIcon icon = Node.Need<MapIcon>();
        (icon.Target, icon.Place) = (null, ship.Node.Position);
        (Symbol.Name, Symbol.Alpha, Symbol.Depth) = ("map-wreck", 0.7f, -1);
        Symbol.Node.LocalAngles = default;
        (Diamond.Node.Active, Node.Active) = (false, true);
    }
}
