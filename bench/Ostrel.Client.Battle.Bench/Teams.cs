using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle.Bench;

/// <summary>Two teams as the server makes them: the same classes and grades on both sides, within one grade of the first ship.</summary>
internal static class Teams
{
    /// <summary>From the front row to the back.</summary>
    private static readonly List<(string Name, int MostInFive, string[] Supplies)> s_classes =
    [
        ("destroyer", 3, ["repair_kit", "smoke_generator", "engine_boost"]),
        ("submarine", 1, ["repair_kit", "oxygen_tank", "quick_torpedoes"]),
        ("cruiser", 3, ["repair_kit", "damage_control", "air_alarm", "quick_loader"]),
        ("battleship", 2, ["repair_kit", "damage_control", "air_alarm", "quick_loader"]),
        ("carrier", 1, ["repair_kit", "damage_control", "air_alarm"]),
    ];

    /// <summary>The grades from which a robot carries one more consumable.</summary>
    private static readonly int[] s_supplyGrades = [3, 5, 7, 9];

    private static readonly ILookup<(string Class, long Grade), ShipProto> s_types = BuiltTables
        .Catalogue.Ships.Where(type => type is { IsEnabled: true, CanShow: true, SeasonPassExclusive: false })
        .OrderBy(type => type.ShipProtoId)
        .ToLookup(type => (type.ShipType, type.Stars));

    public static SkirmishSetup Draw(string map, int grade, int size, Random random, string? firstClass = null)
    {
        List<(string Class, long Grade)> places = [];
        while (places.Count < size)
            places.Add(Any([.. s_types.SelectMany(kind => Enumerable.Repeat(kind.Key, Lots(kind.Key)))]));
        return new SkirmishSetup(map, Side(), Side()) { IsAutoCombat = true, Grade = grade };

        int Lots((string Class, long Grade) kind)
        {
            int room = s_classes[Row(kind.Class)].MostInFive * size / 5 - places.Count(place => place.Class == kind.Class);
            return places.Count == 0 ? (kind == (firstClass ?? kind.Class, grade) ? room : 0)
                : kind.Grade == grade ? 3 * room
                : Math.Abs(kind.Grade - grade) == 1 ? room
                : 0;
        }

        SkirmishShip[] Side() => [.. places.OrderBy(place => Row(place.Class)).Select(place => Equip(Any([.. s_types[place]])))];

        T Any<T>(T[] choices) => choices[random.Next(choices.Length)];
    }

    private static int Row(string shipClass) => s_classes.FindIndex(known => known.Name == shipClass);

    private static SkirmishShip Equip(ShipProto type) =>
        new(type.KeyName)
        {
            Supplies = [.. s_classes[Row(type.ShipType)].Supplies.Take(s_supplyGrades.Count(grade => grade <= type.Stars))],
        };
}
