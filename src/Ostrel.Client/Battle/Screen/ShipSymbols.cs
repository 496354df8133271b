using Keel;
using static Ostrel.Client.Battle.GameShip.GameShipType;

namespace Ostrel.Client.Battle;

/// <summary>How the HUD draws a ship: a symbol for her class, on a circle for a friend and on a diamond for a foe.</summary>
public static class ShipSymbols
{
    /// <summary>The name of a white sprite, bow up.</summary>
    public static string Of(GameShip.GameShipType type) =>
        type switch
        {
            Submarine => "symbol-submarine",
            Cruiser => "symbol-cruiser",
            Battleship => "symbol-battleship",
            Carrier => "symbol-carrier",
            _ => "symbol-destroyer",
        };

    /// <summary>The same with a dark edge, to stand without a plate.</summary>
    public static string OutlinedOf(GameShip.GameShipType type) => "outlined-" + Of(type);

    public static string PlateOf(bool isAlly) => isAlly ? "plate-ally" : "plate-enemy";

    public static Color ColorOf(bool isAlly) => Engine.Current.Assets.Style.Color(isAlly ? "ally" : "enemy");
}
