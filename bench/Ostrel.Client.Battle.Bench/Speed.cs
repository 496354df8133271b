using System.Diagnostics;

namespace Ostrel.Client.Battle.Bench;

/// <summary>What battles cost without drawing: time a frame, speed against real time, and memory.</summary>
internal static class Speed
{
    private const double Frame = 1.0 / 60;
    private const string Map = "TwinIslands";

    public static void Run()
    {
        using var arena = new Arena();
        TenInARow(arena);
        FullFight(arena);
    }

    private static void TenInARow(Arena arena)
    {
        var rows = new List<(int Number, double Pace, long Bytes)>();
        for (int number = 1; number <= 10; number++)
        {
            // The same ships each time: models of new ones are cached, which is no leak.
            arena.Start(Teams.Draw(Map, grade: 7, size: 5, new Random(1)), seed: number);
            (double start, Stopwatch watch) = (arena.Engine.Time.Now, Stopwatch.StartNew());
            while (!arena.Skirmish.IsOver)
                arena.Engine.Play(1, Frame);
            double pace = (arena.Engine.Time.Now - start) / watch.Elapsed.TotalSeconds;
            arena.Engine.Scenes.Load("OpenSea");
            arena.Engine.Play(5, Frame);
            rows.Add((number, pace, GC.GetTotalMemory(forceFullCollection: true)));
        }
        Table.Print(
            rows,
            ("battle of ten", r => $"{r.Number}"),
            ("times real time", r => $"{r.Pace:F0}"),
            ("heap afterwards MB", r => $"{r.Bytes / 1e6:F1}")
        );
    }

    /// <summary>From the first hit, for as long as at least 20 of the 24 ships are afloat.</summary>
    private static void FullFight(Arena arena)
    {
        var frames = new List<double>(100_000);
        (long bytes, int collections, int full) = (0, 0, 0);
        for (int seed = 1; seed <= 3; seed++)
        {
            arena.Start(Teams.Draw(Map, grade: 9, size: 12, new Random(seed)), seed);
            (bool isFighting, int sunk) = (false, 0);
            arena.Battle.DamageApplied.Add(_ => isFighting = true);
            arena.Battle.ShipSunk.Add(_ => sunk++);
            while (!isFighting)
                arena.Engine.Play(1, Frame);
            (bytes, collections, full) = (
                bytes - GC.GetAllocatedBytesForCurrentThread(),
                collections - GC.CollectionCount(0),
                full - GC.CollectionCount(2)
            );
            while (sunk <= 4 && !arena.Skirmish.IsOver)
            {
                long before = Stopwatch.GetTimestamp();
                arena.Engine.Play(Frame, Frame);
                frames.Add(Stopwatch.GetElapsedTime(before).TotalMilliseconds);
            }
            (bytes, collections, full) = (
                bytes + GC.GetAllocatedBytesForCurrentThread(),
                collections + GC.CollectionCount(0),
                full + GC.CollectionCount(2)
            );
        }
        Console.WriteLine(
            $"24 ships, {frames.Count} frames: mean {frames.Average():F2} ms, 99th percentile {frames.Percentile(0.99):F2} ms, "
                + $"{bytes / frames.Count} bytes a frame, {collections} collections of which {full} full, {arena.Errors.Count} errors"
        );
    }
}
