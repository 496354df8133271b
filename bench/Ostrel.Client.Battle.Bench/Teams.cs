using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle.Bench;

/// <summary>Two teams as a match has them: the same classes and grades on both sides, within one grade of the first ship.</summary>
internal static class Teams
{
    private static readonly (string Class, int MostInFive, string[] Supplies)[] s_classes =
    [
        ("destroyer", 3, ["repair_kit", "smoke_generator", "engine_boost"]),
        ("cruiser", 3, ["repair_kit", "damage_control", "air_alarm", "quick_loader"]),
        ("battleship", 2, ["repair_kit", "damage_control", "air_alarm", "quick_loader"]),
        ("submarine", 1, ["repair_kit", "oxygen_tank", "quick_torpedoes"]),
        ("carrier", 1, ["repair_kit", "damage_control", "air_alarm"]),
    ];

    public static SkirmishSetup Draw(string map, int grade, int size, Random random, string? firstClass = null)
    {
        List<ShipProto> south = [],
            north = [];
        while (south.Count < size)
        {
            ShipProto ship = Any(
                south.Count == 0
                    ? type => type.Stars == grade && type.ShipType == (firstClass ?? type.ShipType)
                    : type => Math.Abs(type.Stars - grade) <= 1 && HasRoom(type.ShipType)
            );
            south.Add(ship);
            north.Add(Any(type => type.Stars == ship.Stars && type.ShipType == ship.ShipType));
        }
        return new SkirmishSetup(map, [.. south.Select(Equip)], [.. north.Select(Equip)]) { IsAutoCombat = true };

        bool HasRoom(string name) => south.Count(type => type.ShipType == name) * 5 < size * Array.Find(s_classes, c => c.Class == name).MostInFive;

        ShipProto Any(Func<ShipProto, bool> fits) =>
            random.GetItems<ShipProto>([.. BuiltTables.Catalogue.Ships.Where(fits).OrderBy(type => type.ShipProtoId)], 1)[0];
    }

    private static SkirmishShip Equip(ShipProto type) =>
        new(type.KeyName) { Supplies = Array.Find(s_classes, c => c.Class == type.ShipType).Supplies };
}
