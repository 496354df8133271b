using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Says which ship a panel is about: her name, class, grade and nation.</summary>
public sealed class ShipTitle : Component
{
    public Label Name = null!,
        Kind = null!;
    public Sprite Class = null!,
        Grade = null!,
        Nation = null!;

    /// <summary>The name of a premium ship has this colour.</summary>
    public Color Premium = Color.White;

    /// <param name="ship">The player's own, which may be elite.</param>
    public void Show(ShipProto type, PlayerShip? ship = null)
    {
        (Name.Key, Kind.Key, Nation.Name) = (type.NameKey, type.ShipType, type.ShipNation.KeyName + "_0");
        GameUtil.SetShipTypeSprite(Class, Premium, GameUtil.IsEliteShip(ship), type, false, Name);
        GameUtil.SetShipGrageSprite(Grade, type, restrict: false);
    }
}
