using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>
/// The asset <c>BH_Battership/KEY/prefab/KEY</c>: the template of the ship's class in <c>content/battle</c>, fitted with her model.
/// </summary>
public sealed class ShipPrefab(Template template, ShipModel model, string keyName)
{
    public static string PathOf(string keyName) => $"BH_Battership/{keyName}/prefab/{keyName}";

    /// <summary>The maker for <see cref="Assets.AddMaker"/>.</summary>
    public static ShipPrefab? Make(Engine engine, string path)
    {
        if (path.Split('/') is not ["BH_Battership", var key, "prefab", _] || Shipyard.Of(engine).Model(key) is not { } model)
            return null;
        Template? template = GameShip.TypeOf(GameDataManager.ShareManager.GetShipProto(key)?.ShipType) switch
        {
            GameShip.GameShipType.Submarine => engine.Assets.Template("battle/Submarine"),
            GameShip.GameShipType.Carrier => engine.Assets.Template("battle/Carrier"),
            _ => engine.Assets.Template("battle/GunShip"),
        };
        return template is null ? null : new ShipPrefab(template, model, key);
    }

    /// <summary>The ship is still inactive: the spawner binds her to a player before her components are created.</summary>
    public GameShip Spawn(Vector3 position, Quaternion rotation)
    {
        Node node = template.Spawn();
        // Heave is hardly damped: a ship that starts off the water line bobs for minutes.
        (node.Name, node.Position, node.Rotation) = (keyName, position with { Y = MathF.Min(position.Y, 0) }, rotation);
        GameShip ship = node.Need<GameShip>();
        (ship.locationPos, ship.locationRot) = (position, rotation);
        ship.View = node.GetBelow<ShipView>()!;
        ship.View.Show(model);
        BoxCollider hull = node.Need<BoxCollider>();
        (hull.Center, hull.Size) = (model.Box.Center, model.Box.Size);
        ShipBodyForProjectileHit.Fit(node, model);
        ship.Weapons.Fit(ship.View);
        return ship;
    }
}
