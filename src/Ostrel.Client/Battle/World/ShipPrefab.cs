using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>
/// The asset <c>BH_Battership/KEY/prefab/KEY</c>: the template of the ship's class in <c>content/battle</c>, fitted with the model
/// of one player's ship.
/// </summary>
public sealed class ShipPrefab(Template template, string keyName)
{
    public static string PathOf(string keyName) => $"BH_Battership/{keyName}/prefab/{keyName}";

    /// <summary>Has the model of a ship built while the battle is still loading.</summary>
    public static void BuildAhead(Engine engine, string keyName, PlayerShip ship) => Task.Run(Builder(engine, keyName, ship));

    /// <summary>The maker for <see cref="Assets.AddMaker"/>.</summary>
    public static ShipPrefab? Make(Engine engine, string path)
    {
        if (path.Split('/') is not ["BH_Battership", var key, "prefab", _] || !Shipyard.Of(engine).Knows(key))
            return null;
        Template? template = GameShip.TypeOf(GameDataManager.ShareManager.GetShipProto(key)?.ShipType) switch
        {
            GameShip.GameShipType.Submarine => engine.Assets.Template("battle/Submarine"),
            GameShip.GameShipType.Carrier => engine.Assets.Template("battle/Carrier"),
            _ => engine.Assets.Template("battle/GunShip"),
        };
        return template is null ? null : new ShipPrefab(template, key);
    }

    /// <summary>The ship is still inactive: the spawner binds her to a player before her components are created.</summary>
    /// <param name="record">Says what is fitted on her.</param>
    public GameShip Spawn(Vector3 position, Quaternion rotation, PlayerShip? record)
    {
        Node node = template.Spawn();
        // Heave is hardly damped: a ship that starts off the water line bobs for minutes.
        (node.Name, node.Position, node.Rotation) = (keyName, position with { Y = MathF.Min(position.Y, 0) }, rotation);
        GameShip ship = node.Need<GameShip>();
        (ship.locationPos, ship.locationRot) = (position, rotation);
        ship.View = node.GetBelow<ShipView>()!;
        ShipModel model = ModelOf(node.Engine, keyName, record);
        ship.View.Show(model);
        node.Need<ShipBodyGradeController>().EquipComponents(record?.Components);
        BoxCollider hull = node.Need<BoxCollider>();
        (hull.Center, hull.Size) = (model.Box.Center, model.Box.Size);
        ShipBodyForProjectileHit.Fit(node, model);
        ship.Weapons.Fit(ship.View);
        return ship;
    }

    private static ShipModel ModelOf(Engine engine, string keyName, PlayerShip? ship) => Builder(engine, keyName, ship)();

    /// <summary>What the tables say is read now: they belong to the main thread, and a game that ends closes them.</summary>
    private static Func<ShipModel> Builder(Engine engine, string keyName, PlayerShip? ship)
    {
        (Shipyard yard, ShipFit fit) = (Shipyard.Of(engine), ShipBodyGradeController.FitOf(ship?.Components));
        bool hasSkinWorks = ItemManager.GetPatternPostfix(ship?.DecorationItemId ?? -1).Length > 0;
        return () => yard.Model(keyName, fit, hasSkinWorks)!;
    }
}
