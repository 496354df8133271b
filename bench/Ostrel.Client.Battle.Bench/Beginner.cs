/*
 * Measures how long a helpless ship lasts under the fire of robots, from her first hit to her
 * sinking. Run fights one battle per grade and map, one after another in a single Arena, and
 * SecondsUnderFire steers the player's ship and takes the time.
 */
using System.Numerics;

namespace Ostrel.Client.Battle.Bench;

/// <summary>How long robots let a person live who sails straight at the nearest enemy and never dodges, fires or repairs.</summary>
internal static class Beginner
{
    public static void Run(string[] maps, int[] grades, int seed)
    {
        using var arena = new Arena();
        Table.Print(
            [
                .. grades.Select(grade =>
                    (Grade: grade, Times: maps.Select((map, i) => SecondsUnderFire(arena, map, grade, seed + i)).ToArray())
                ),
            ],
            ("grade", r => $"{r.Grade}"),
            ("first hit to sinking, median s", r => $"{r.Times.Percentile(0.5):F0}"),
            ("shortest", r => $"{r.Times.Min():F0}"),
            ("survives", r => $"{r.Times.Share(double.IsInfinity):P0}")
        );
    }

    private static double SecondsUnderFire(Arena arena, string map, int grade, int seed)
    {
        arena.Start(Teams.Draw(map, grade, size: 5, new Random(seed), firstClass: "destroyer") with { IsAutoCombat = false }, seed);
        GameShip own = GameShip.playerShip!;
        // With the other controls off, nothing on board fires or repairs, and the helm alone
        // follows the target set below.
        foreach (ShipControl control in own.Node.Components.OfType<ShipControl>())
            control.Enabled = control == own.Helm;
        double? firstHit = null;
        // Later hits leave the time of the first one as it is.
        own.Damaged.Add(_ => firstHit ??= arena.Engine.Time.Now);
        while (!own.isSunk && !arena.Skirmish.IsOver)
        {
            Vector3 here = own.Node.Position;
            // Chosen anew each second, because enemies move and sink.
            own.Helm.TargetPosition = arena
                .Battle.GetAllShips()
                .Where(ship => ship.IsEnemyOf(own) && ship.IsAlive())
                .Select(ship => ship.Node.Position)
                .MinBy(there => Vector3.Distance(here, there));
            arena.Engine.Play(1, frameLength: 0.04);
        }
        // Infinity stands for survival: it sorts above each real time in the median, and the last
        // column counts it.
        return own.isSunk ? arena.Engine.Time.Now - firstHit!.Value : double.PositiveInfinity;
    }
}
