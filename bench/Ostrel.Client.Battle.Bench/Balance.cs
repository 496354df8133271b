/*
 * Measures how fair and how lively battles between robots are. Run spreads the maps over threads,
 * FightOn fights a map's battles one after another, and the finished BattleRecords are then summed
 * up in tables by grade, map and ship class. If a file is named, one line per ship is written
 * there as well. Nothing is printed before the last battle is over.
 */
namespace Ostrel.Client.Battle.Bench;

/// <summary>Robots against robots on every map and at every grade. Each pair of teams fights twice, changing sides.</summary>
internal static class Balance
{
    private const int TeamSize = 5,
        StuckSeconds = 15;

    /// <summary>The share of her durability that a ship loses at a stroke when she had no time to react.</summary>
    private const double WholeShip = 0.9;

    /// <summary>
    /// The names are the keys under which BattleRecord books damage, and they become table columns.
    /// A key missing here would lose its column but still count in the totals, so the shares would
    /// no longer add up to 100 %.
    /// </summary>
    private static readonly string[] s_weapons =
    [
        "guns",
        "magazines",
        "fire, leak",
        "torpedoes",
        "planes",
        "charges",
        "ramming",
        "friendly",
    ];

    public static void Run(string[] maps, int[] grades, int rounds, int seed, int threads, string? resultsFile)
    {
        // Load balancing hands a thread its next map when it is free, instead of giving out fixed
        // ranges, since maps can take unequal time. The results come back in no fixed order, which
        // is why the tables sort them.
        BattleRecord[] battles =
        [
            .. System
                .Collections.Concurrent.Partitioner.Create(maps, loadBalance: true)
                .AsParallel()
                .WithDegreeOfParallelism(threads)
                .SelectMany(map => FightOn(map, grades, rounds, seed)),
        ];
        if (resultsFile is not null)
            WriteResults(resultsFile, battles);
        // GroupBy keeps the order in which keys first appear, so sorting by the number first puts
        // grade 10 after 9 and not after 1.
        PrintBattles("grade", battles.OrderBy(b => b.Grade).GroupBy(b => $"{b.Grade}"));
        // The last group holds all the battles under one key and gives the line of totals.
        PrintBattles("map", [.. battles.OrderBy(b => b.Setup.Map).GroupBy(b => b.Setup.Map), .. battles.GroupBy(_ => "all")]);
        PrintClasses(battles);
        foreach (BattleRecord battle in battles)
        foreach (ShipRecord ship in battle.Ships.Where(ship => ship.LongestStuck > StuckSeconds))
            Console.WriteLine(
                $"{ship.Name} was stuck for {ship.LongestStuck:F0} s on {battle.Setup.Map}, grade {battle.Grade}, seed {battle.Seed}"
            );
        // The same error can come from many battles, so it is shown once, and at most ten
        // different ones are printed.
        foreach (string error in battles.SelectMany(b => b.Errors).Distinct().Take(10))
            Console.WriteLine(error);
    }

    /// <summary>
    /// Fights rounds times two battles for each grade.
    /// </summary>
    private static List<BattleRecord> FightOn(string map, int[] grades, int rounds, int firstSeed)
    {
        var battles = new List<BattleRecord>();
        foreach (int grade in grades)
            for (int round = 0; round < rounds; round++)
            {
                // Map, grade and round each get their own digits: for a map "AB" the letters sum
                // to 131, so grade 3, first seed 1 and round 0 give 13,103,001. The sum is the
                // same in each run, which a string's hash code in .NET is not. First seed plus
                // round should stay below 1000, or the seeds of neighbouring grades meet.
                int seed = map.Sum(letter => letter) * 100_000 + grade * 1000 + firstSeed + round;
                SkirmishSetup setup = Teams.Draw(map, grade, TeamSize, new Random(seed));
                battles.Add(new BattleRecord(setup, grade, seed).Fight());
                // The same ships fight from the other side, so what is left of a difference
                // between the sides comes from the map and not from the draw. The complement gives
                // this battle other random numbers.
                battles.Add(new BattleRecord(setup with { Allies = setup.Enemies, Enemies = setup.Allies }, grade, ~seed).Fight());
            }
        return battles;
    }

    /// <summary>How each ship did, for bench/Ostrel.Career.Bench.</summary>
    private static void WriteResults(string file, BattleRecord[] battles) =>
        File.WriteAllLines(
            file,
            [
                "class\tgrade\tresult\thulls\tsinks\tcaptures\tlost\tseconds",
                .. battles
                    .SelectMany(b => b.Ships, (battle, ship) => (Battle: battle, Ship: ship))
                    .OrderBy(entry => (entry.Ship.Class, entry.Battle.Grade))
                    .Select(entry =>
                        string.Join(
                            '\t',
                            $"{entry.Ship.Class}".ToLowerInvariant(),
                            entry.Battle.Grade,
                            entry.Battle.Winner == 0 ? "draw"
                                : entry.Battle.Winner == entry.Ship.Side ? "win"
                                : "lose",
                            $"{entry.Ship.Hulls:F2}",
                            entry.Ship.Sinks,
                            entry.Ship.Captures,
                            $"{entry.Ship.DurabilityLost:F2}",
                            $"{entry.Battle.Seconds:F0}"
                        )
                    ),
            ]
        );

    /// <summary>
    /// Draws are left out of the share of southern wins: with 2 draws and 4 southern wins in 10
    /// battles it is 50 %. Collisions are halved because both ships of a ram count it. A battle
    /// without a shot has infinity as its first shot, which shows in the column for the latest.
    /// </summary>
    private static void PrintBattles(string title, IEnumerable<IGrouping<string, BattleRecord>> groups) =>
        Table.Print(
            groups,
            (title, g => g.Key),
            ("battles", g => $"{g.Count()}"),
            ("first shot s", g => $"{g.Median(b => b.FirstShot):F0}"),
            ("latest", g => $"{g.Max(b => b.FirstShot):F0}"),
            ("median min", g => $"{g.Median(b => b.Seconds) / 60:F1}"),
            ("end early", g => $"{g.Share(b => b.EndedEarly):P0}"),
            ("south wins", g => $"{g.Where(b => b.Winner != 0).Share(b => b.Winner == BattleField.South):P0}"),
            ("sunk", g => $"{g.Average(b => b.Ships.Count(s => s.IsSunk)):F1}"),
            ("groundings", g => $"{g.Average(b => b.Ships.Sum(s => s.Groundings)):F2}"),
            ("rams", g => $"{g.Average(b => b.Ships.Sum(s => s.Collisions)) / 2:F2}"),
            ("longest stuck s", g => $"{g.Max(b => b.Ships.Max(s => s.LongestStuck)):F0}"),
            ("off map", g => $"{g.Sum(b => b.Ships.Count(s => s.LeftMap))}"),
            ("errors", g => $"{g.Sum(b => b.Errors.Length)}")
        );

    /// <summary>
    /// Each ship is paired with the mean durability of her battle. With ships of 10,000 and 20,000
    /// the unit is 15,000, so 30,000 points of damage are 2.0 hulls.
    /// </summary>
    private static void PrintClasses(BattleRecord[] battles)
    {
        // Damage is counted in the mean durability of the battle's ships, so that all grades weigh the same.
        var ships = battles.SelectMany(b => b.Ships.Select(ship => (Ship: ship, Unit: b.Ships.Average(s => s.Durability)))).ToList();
        // Damage to friends is part of the sum here, unlike in ShipRecord.Hulls. The two columns
        // on sinking look at sunk ships alone, as survivors have no time to sink.
        Table.Print(
            [.. ships.OrderBy(s => s.Ship.Class).GroupBy(s => $"{s.Ship.Class}"), .. ships.GroupBy(_ => "all")],
            [
                ("class", g => g.Key),
                ("ships", g => $"{g.Count()}"),
                ("damage in hulls", g => $"{g.Average(s => s.Ship.Damage.Values.Sum() / s.Unit):F2}"),
                ("sinks", g => $"{g.Average(s => s.Ship.Sinks):F2}"),
                ("survives", g => $"{g.Share(s => !s.Ship.IsSunk):P0}"),
                ("afloat s", g => $"{g.Median(s => s.Ship.SecondsAfloat):F0}"),
                ("hurt to sunk s", g => $"{g.Where(s => s.Ship.IsSunk).Median(s => s.Ship.SecondsToSink ?? 0):F0}"),
                ("sunk within 10 s", g => $"{g.Where(s => s.Ship.IsSunk).Share(s => s.Ship.SecondsToSink < 10):P0}"),
                .. s_weapons.Select(ShareOf),
            ]
        );
        // Looks at the victims, where the table above looks at the attackers: how much a ship lost
        // in her worst ten seconds, and to what.
        Table.Print(
            ships.OrderBy(s => s.Ship.Class).GroupBy(s => $"{s.Ship.Class}", s => s.Ship),
            [
                ("worst 10 s of a", g => g.Key),
                ("median loss", g => $"{g.Median(s => s.WorstLoss):P0}"),
                ("whole to sunk", g => $"{g.Share(s => s.WorstLoss > WholeShip):P0}"),
                .. s_weapons.Select(ShareOfLoss),
            ]
        );

        // Sums are divided, not averages of shares taken, so a ship that lost 0.9 weighs three
        // times as much as one that lost 0.3.
        static (string, Func<IGrouping<string, ShipRecord>, string>) ShareOfLoss(string weapon) =>
            (weapon, g => $"{g.Sum(s => s.WorstWeapons.GetValueOrDefault(weapon)) / g.Sum(s => s.WorstWeapons.Values.Sum()):P0}");

        // Each damage is divided by its own battle's unit before summing, or battles of high
        // grades would drown the others.
        static (string, Func<IGrouping<string, (ShipRecord Ship, float Unit)>, string>) ShareOf(string weapon) =>
            (
                weapon,
                g => $"{g.Sum(s => s.Ship.Damage.GetValueOrDefault(weapon) / s.Unit) / g.Sum(s => s.Ship.Damage.Values.Sum() / s.Unit):P0}"
            );
    }
}
