using Orvanta.Common.proto;
using ShipProperty = Orvanta.Common.proto.ShipProperty;

namespace Ostrel.Client.Data;

/// <summary>A ship that the computer sails.</summary>
public sealed class RobotShip
{
    public long Id { get; init; }

    /// <summary>The robot ship from which this one takes the properties that it does not set itself; 0 for none.</summary>
    public long TemplateRobotShipId { get; init; }

    public required PlayerShip PlayerShip { get; init; }

    public required ShipProperties Properties { get; init; }

    public long PiShipId => PlayerShip.PiShipId;

    public long DecorationId => PlayerShip.DecorationItemId;

    /// <summary>The record with which the ship enters a battle.</summary>
    public BattlePlayerShip BattlePlayerShip => field ??= GameDataManager.ConstructBattlePlayerShip(PlayerShip, Properties);

    /// <summary>The ship with all properties that its template has and it lacks.</summary>
    public static RobotShip MergeRobotShip(RobotShip rawRobotShip, RobotShip robotShip)
    {
        var merged = new ShipProperties();
        Util.MergeItems(rawRobotShip.Properties.Items, robotShip.Properties.Items, property => property.Id, merged.Items);
        return new RobotShip
        {
            Id = robotShip.Id,
            TemplateRobotShipId = robotShip.TemplateRobotShipId,
            PlayerShip = robotShip.PlayerShip,
            Properties = merged,
        };
    }
}

/// <summary>Reads robot ships from the game's tables.</summary>
public static class RobotShips
{
    public static RobotShip? ReadRobotShip(long id) => Read(DB.Get(), id, []);

    /// <summary>A ship of a type with the components it has from the start, but for some.</summary>
    /// <param name="overrideComponents">Components by the place that they take.</param>
    public static PlayerShip CreateRobotPlayerShip(
        long piShipId,
        IEnumerable<KeyValuePair<long, long>> overrideComponents,
        long overrideDecorationId = 0
    )
    {
        var ship = new PlayerShip
        {
            PiShipId = piShipId,
            DecorationItemId = overrideDecorationId,
            Status = ShipStatus.Normal,
            Components = GameTables.Catalogue.ShipsById[piShipId].GetInitialComponents(),
        };
        foreach ((long place, long component) in overrideComponents)
            ship.Components.SetInuseComponent(place, component);
        return ship;
    }

    /// <param name="visited">The ships whose template is being read: one that leads back to itself has none.</param>
    private static RobotShip? Read(DB db, long id, HashSet<long> visited)
    {
        if (ReadAlone(db, id) is not { } robot)
        {
            Log.Default.ErrorFormat("RobotShip {0} not found", id);
            return null;
        }
        if (robot.TemplateRobotShipId == 0)
            return robot;
        visited.Add(id);
        if (visited.Contains(robot.TemplateRobotShipId))
        {
            Log.Default.ErrorFormat("RobotShip {0} is its own template", id);
            return robot;
        }
        return Read(db, robot.TemplateRobotShipId, visited) is { } template ? RobotShip.MergeRobotShip(template, robot) : robot;
    }

    private static RobotShip? ReadAlone(DB db, long id)
    {
        using Orvanta.Db.DbQuery? row = db.ReadOne(Sql.Client["SelectRobotShip"], id);
        if (row is null)
            return null;
        IEnumerable<KeyValuePair<long, long>> components = db.Rows(
                "SELECT pisf_component_id, pi_component_id FROM robot_ship_component_prototypes WHERE robot_ship_id = ?",
                id
            )
            .Select(component => KeyValuePair.Create(component.GetInt("pisf_component_id"), component.GetInt("pi_component_id")));
        var properties = new ShipProperties();
        properties.Items.AddRange(
            db.Rows(Sql.Client["SelectRobotShipProperties"], id)
                .Select(property => new ShipProperty { Id = property.GetInt("ship_property_id"), Value = property.GetDouble("value") })
        );
        return new RobotShip
        {
            Id = id,
            TemplateRobotShipId = row.GetInt("template_robot_ship_id"),
            PlayerShip = CreateRobotPlayerShip(row.GetInt("pi_ship_id"), components, row.GetInt("ship_decoration_id")),
            Properties = properties,
        };
    }
}
