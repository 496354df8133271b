/*
 * Holds two benches for the early game. FirstBattles reads the handicap of each beginner's battle
 * from the database, fights it on the given maps with two levels of skill, and prints what the
 * player's ship achieved; Prepare applies the handicaps to the ships before each fight. Duels lets
 * one ship fire at a motionless target with either kind of shell and prints the time to sink her.
 * The first runs battles in parallel, each BattleRecord with its own Arena, while the second
 * reuses one Arena for a duel after another.
 */
using System.Numerics;
using Orvanta.Common.Battle;
using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle.Bench;

/// <summary>
/// What a new player's first battles leave to him, with the handicaps of <c>battle_beginner.tsv</c>. A robot stands in for him, whom the others
/// spare like a person. He shows them his side all the time, and never dodges a torpedo.
/// </summary>
internal static class FirstBattles
{
    /// <summary>Her successor waits for him after the third battle.</summary>
    private const string FirstShip = "Erie",
        SecondShip = "Sampson";

    /// <summary>
    /// Battles are counted from zero in the table, so those with 0, 1 and 2 fought before use the
    /// first ship.
    /// </summary>
    private const int BattlesInFirstShip = 3;

    /// <summary>How much of a robot's damage he does: as somebody who has got the hang of it, and as a beginner.</summary>
    private static readonly float[] s_aims = [1, 0.55f];

    /// <summary>
    /// Key names of ship properties; Run turns them into ids and Prepare scales each of them.
    /// </summary>
    private static readonly string[] s_weakened = ["gun_damage", "he_gun_damage", "ap_gun_damage", "vice_gun_damage", "torpedo_damage"];

    public static void Run(string[] maps, int rounds, int seed, int threads)
    {
        // Not fought in: making it sets up the database that the queries below read.
        using var arena = new Arena();
        // The table holds whole percents: 55 becomes a factor of 0.55.
        List<Row> rows =
        [
            .. DB.Get()
                .Rows("SELECT * FROM battle_beginner_prototypes ORDER BY fought")
                .Select(row => new Row(
                    (int)row.GetInt("fought"),
                    (int)row.GetInt("ships"),
                    row.GetInt("durability") / 100f,
                    row.GetInt("damage") / 100f,
                    row.GetInt("ally_damage") / 100f
                )),
        ];
        var properties = DB.Get()
            .Rows("SELECT id, keyname FROM ship_property_prototypes")
            .ToDictionary(row => row.GetString("keyname")!, row => row.GetInt("id"));
        long[] weakened = [.. s_weakened.Select(key => properties[key])];
        // With 2 aims, 4 rows, 3 rounds and 5 maps this makes 120 battles. Aim and row are not
        // part of the seed, so both aims meet the same teams and can be compared. Seed 1, round 2
        // and map number 3 give 204; beyond 100 maps the seeds of two rounds would overlap.
        IEnumerable<(Row Row, float Aim, string Map, int Seed)> draws =
            from aim in s_aims
            from row in rows
            from round in Enumerable.Range(0, rounds)
            from number in Enumerable.Range(0, maps.Length)
            select (Row: row, Aim: aim, Map: maps[number], Seed: seed + round * 100 + number);
        // ToList fights the battles once here; the table reads the results several times.
        var battles = draws
            .AsParallel()
            .WithDegreeOfParallelism(threads)
            .Select(draw => (draw.Row, draw.Aim, Record: Fight(draw.Row, draw.Aim, draw.Map, draw.Seed)))
            .ToList();
        Table.Print(
            battles.OrderBy(b => b.Row.Fought).GroupBy(b => (b.Aim, b.Row.Fought)),
            ("battle", g => $"{g.Key.Fought + 1}"),
            ("aim", g => $"{g.Key.Aim:P0}"),
            ("battles", g => $"{g.Count()}"),
            ("median min", g => $"{g.Median(b => b.Record.Seconds) / 60:F1}"),
            ("longest", g => $"{g.Max(b => b.Record.Seconds) / 60:F1}"),
            ("won", g => $"{g.Share(b => b.Record.Winner == b.Record.Ships[0].Side):P0}"),
            ("survived", g => $"{g.Share(b => !b.Record.Ships[0].IsSunk):P0}"),
            ("his damage", g => $"{g.Average(b => b.Record.Ships[0].Damage.Where(d => d.Key != "friendly").Sum(d => d.Value)):F0}"),
            ("share of his side's", g => $"{g.Average(b => Share(b.Record, ship => ship.Hulls)):P0}"),
            ("his kills", g => $"{g.Average(b => b.Record.Ships[0].Sinks):F1}"),
            ("of his side's", g => $"{g.Average(b => b.Record.Ships.Where(s => s.Side == b.Record.Ships[0].Side).Sum(s => s.Sinks)):F1}"),
            ("errors", g => $"{g.Sum(b => b.Record.Errors.Length)}")
        );

        // GradeOf serves both the record and the draw, so the grade in the record is the one the
        // teams were drawn for.
        BattleRecord Fight(Row row, float aim, string map, int drawn) =>
            new BattleRecord(Draw(map, row, new Random(drawn)), GradeOf(row), drawn)
            {
                Prepare = ship => Prepare(ship, row, aim, weakened),
            }.Fight();
    }

    private static int GradeOf(Row row) => row.Fought < BattlesInFirstShip ? 1 : 2;

    /// <summary>
    /// The first ship's part of her side's total, herself included. The small floor turns 0 / 0
    /// into 0 when the whole side achieved nothing.
    /// </summary>
    private static double Share(BattleRecord battle, Func<ShipRecord, double> value) =>
        value(battle.Ships[0]) / Math.Max(1e-6, battle.Ships.Where(ship => ship.Side == battle.Ships[0].Side).Sum(value));

    /// <summary>Both sides have the same classes and grades, none above his own and without submarines.</summary>
    private static SkirmishSetup Draw(string map, Row row, Random random)
    {
        int grade = GradeOf(row);
        // Sorted by id, so that the same random index picks the same ship in each run.
        ILookup<(string, long), ShipProto> types = BuiltTables
            .Catalogue.Ships.Where(type => type is { IsEnabled: true, CanShow: true, ShipType: "destroyer" or "cruiser" })
            .OrderBy(type => type.ShipProtoId)
            .ToLookup(type => (type.ShipType, type.Stars));
        (string, long)[] kinds =
        [
            ("destroyer", grade),
            .. Enumerable
                .Range(1, row.Ships - 1)
                .Select(_ => (random.Next(2) == 0 ? "destroyer" : "cruiser", (long)Math.Max(1, grade - (random.Next(4) == 0 ? 1 : 0)))),
        ];
        // Both sides are drawn from the one list of kinds, which is fixed by now, but the ship
        // within each kind is drawn separately. The list has row.Ships entries, with a destroyer
        // of the full grade first.
        SkirmishShip[] own = Side(),
            enemies = Side();
        // Replaces the drawn ship after both draws, so the random numbers for the others are not
        // affected. The first ship is the player's.
        own[0] = grade == 1 ? FirstShip : SecondShip;
        return new SkirmishSetup(map, own, enemies) { Grade = grade };

        // Needs at least one ship for each kind, as there must be an index to draw.
        SkirmishShip[] Side() =>
            [.. kinds.Select(kind => new SkirmishShip(types[kind].ElementAt(random.Next(types[kind].Count())).KeyName))];
    }

    /// <summary>
    /// Runs for each ship before BattleRecord notes her durability, so weakened enemies count as
    /// whole at their lower value.
    /// </summary>
    private static void Prepare(GameShip ship, Row row, float aim, long[] damages)
    {
        // The player is asked about first, because he is in the alliance too and would otherwise
        // get his allies' factor.
        float damage =
            ship.IsLocalPlayer ? aim
            : ship.isAlliance ? row.AllyDamage
            : row.Damage;
        foreach (long id in damages)
            ship.SetShipPropertyValue(id, ship.GetShipPropertyValue(id) * damage);
        if (ship.IsLocalPlayer)
        {
            // To the others the player stays at the helm.
            foreach (ShipControl control in ship.Node.Components.OfType<ShipControl>().ToList())
                control.Enabled = control == ship.Helm || control == ship.Captain;
        }
        else if (!ship.isAlliance)
        {
            // Both values change together, or she would begin the battle with more than her full
            // durability: at 0.6, a ship of 20,000 gets 12,000 in both.
            ship.durability *= row.Durability;
            ship.CurDurability = ship.durability;
        }
    }

    /// <summary>
    /// The last three are factors, where 1 changes nothing.
    /// </summary>
    private readonly record struct Row(int Fought, int Ships, float Durability, float Damage, float AllyDamage);
}

/// <summary>How long a ship of the first grades fires at one that lies still until she sinks: no shell should be a trap.</summary>
internal static class Duels
{
    /// <summary>
    /// Ends a duel that leads nowhere, so a time of about 600 s means that the target was still
    /// afloat.
    /// </summary>
    private const double Patience = 600;
    private const float Distance = 105;

    public static void Run(string[] ships)
    {
        using var arena = new Arena();
        Table.Print(
            from own in ships
            from other in ships
            select (own, other),
            ("ship", pair => pair.own),
            ("target", pair => pair.other),
            ("HE s", pair => $"{Seconds(pair, isExplosive: true):F0}"),
            ("AP s", pair => $"{Seconds(pair, isExplosive: false):F0}")
        );

        // The middle of three seeded duels, so that one lucky hit does not decide the figure.
        double Seconds((string Own, string Other) pair, bool isExplosive) =>
            Enumerable.Range(1, 3).Median(seed => Duel(arena, pair.Own, pair.Other, isExplosive, seed));
    }

    private static double Duel(Arena arena, string own, string other, bool isExplosive, int seed)
    {
        var at = new Vector3(1000, 0, 1000);
        // Robots do not think here, so the target stays put and the loop below works the guns
        // itself.
        arena.Start(
            new SkirmishSetup("OpenSea", [new SkirmishShip(own, at)], [new SkirmishShip(other, at + Vector3.UnitX * Distance)])
            {
                IsAutoCombat = true,
                RobotsThink = false,
            },
            seed
        );
        GameShip target = arena.Battle.GetAllShips().First(ship => !ship.isAlliance);
        double start = arena.Engine.Time.Now;
        while (!target.isSunk && arena.Engine.Time.Now - start < Patience)
        {
            // Target and shell are set again at each step of 0.2 s, so a gun that has lost its
            // target gets it back. It fires when it is both loaded and locked on.
            foreach (LSTurret gun in GameShip.playerShip!.Weapons.MainGuns)
            {
                if (gun.GetTarget() != target.Node)
                    gun.SetTarget(target.Node);
                gun.HE = isExplosive;
                if (gun.IsReloadReady() && gun.IsTargetLocked())
                    gun.Fire();
            }
            arena.Engine.Play(0.2, frameLength: 0.04);
        }
        // Includes the time for turning the guns and loading, not just that under fire, and is
        // exact to one step.
        return arena.Engine.Time.Now - start;
    }
}
