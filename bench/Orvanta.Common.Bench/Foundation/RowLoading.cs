/*
 * Compares two ways of reading a whole encrypted SQLite catalogue into records. Run fills a
 * temporary database once, then gives Measure one loader after the other; each opens the file
 * anew, reads all tables and returns its row count. Both fill the same Item type from the same
 * file, so the difference lies in the loaders. The folder is deleted at the end, even if a loader
 * throws.
 */
using System.Diagnostics;
using Dapper;
using Microsoft.Data.Sqlite;
using Orvanta.Db;

namespace Orvanta.Common.Bench.Foundation;

/// <summary>
/// Reads an encrypted catalogue the size of the game's, as the client does at its start: 118 statements into records.
/// Beside it, the same rows through Dapper and the ordinary SQLite driver.
/// </summary>
internal static class RowLoading
{
    private const int Tables = 118;
    private const int RowsOfATable = 400;
    private const int Rounds = 7;
    /// <summary>
    /// Both loaders open the file with this key, so it has to be the one that Fill wrote with.
    /// </summary>
    private const string Key = "0x00112233445566778899AABBCCDDEEFF";

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("rows").FullName;
        try
        {
            var config = new DbConfig("catalogue", Path.Combine(folder, "catalogue.sqlite3"), Key);
            // Only this copy of the configuration is writable; the loaders get the unchanged one.
            Fill(config with { Writable = true });
            Console.WriteLine($"{Tables} statements, {Tables * RowsOfATable} rows of 10 columns, opening included");
            Measure("row loader", () => Load(config));
            Measure("Dapper", () => LoadWithDapper(config));
        }
        finally
        {
            // A pooled connection may still hold the file open, and on Windows that would make the
            // deletion fail.
            SqliteConnection.ClearAllPools();
            Directory.Delete(folder, true);
        }
    }

    /// <summary>
    /// Runs one loader for all rounds and checks each time that 118 * 400 = 47,200 rows came, so a
    /// loader that skips rows cannot look fast.
    /// </summary>
    private static void Measure(string name, Func<int> load)
    {
        var times = new List<double>();
        long memory = 0;
        for (var round = 0; round < Rounds; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var watch = Stopwatch.StartNew();
            if (load() != Tables * RowsOfATable)
                throw new InvalidOperationException("rows are missing");
            times.Add(watch.Elapsed.TotalMilliseconds);
            // Overwritten in each round, so the figure printed is that of the last one. It counts
            // allocations of this thread only.
            memory = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        // The first round stands apart because it also pays for compiling and first use. Of the
        // six that remain, sorted, index 7 / 2 = 3 picks the fourth, the upper of the two middle
        // times.
        Console.WriteLine(
            $"{name, -12} first {times[0], 6:F0} ms, " + $"then {times.Skip(1).Order().ElementAt(Rounds / 2), 6:F0} ms, {memory >> 20} MB"
        );
    }

    private static int Load(DbConfig config)
    {
        var db = new DB(config);
        var count = 0;
        // ToList reads each result to its end before it is counted.
        for (var table = 0; table < Tables; table++)
            count += db.Load<Item>("select * from t" + table).ToList().Count;
        db.Destory();
        return count;
    }

    private static int LoadWithDapper(DbConfig config)
    {
        // Without pooling every round really opens the file, as the other loader does with its new
        // DB.
        using var connection = new SqliteConnection($"Data Source={config.Path};Mode=ReadOnly;Password={Key};Pooling=False");
        connection.Open();
        var count = 0;
        for (var table = 0; table < Tables; table++)
            count += connection.Query<Item>("select * from t" + table).AsList().Count;
        return count;
    }

    private static void Fill(DbConfig config)
    {
        var db = new DB(config);
        // One transaction spans all the inserts; otherwise SQLite would commit each of the 47,200
        // on its own, which is very slow.
        db.Run("begin");
        for (var table = 0; table < Tables; table++)
        {
            db.Run(
                $"""
                create table t{table} (Id integer, NameKey text, KeyName text, Rate real, QualityId integer, Icon text,
                    Detail text, Extend integer, Prefab text, BuyLimit integer)
                """
            );
            for (var row = 0; row < RowsOfATable; row++)
            {
                // Values are bound by position and must keep the column order of the create
                // statement. Row 7 gets rate 3.5 and quality 2; icons repeat after 50 rows and
                // prefabs after 40.
                db.Run(
                    $"insert into t{table} values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
                    new object[]
                    {
                        row,
                        "name_" + row,
                        "item_" + row,
                        row * 0.5,
                        row % 5,
                        "icon" + row % 50,
                        "A text of moderate length about item " + row,
                        0,
                        "Prefabs/Ship" + row % 40,
                        5,
                    }
                );
            }
        }
        db.Run("commit");
        db.Destory();
    }

    /// <summary>
    /// Property names equal the column names, by which Dapper matches them. SQLite yields 64-bit
    /// integers and doubles, so Rate and BuyLimit also need a narrowing conversion.
    /// </summary>
    private sealed class Item
    {
        public long Id { get; set; }

        public string NameKey { get; set; } = "";

        public string KeyName { get; set; } = "";

        public float Rate { get; set; }

        public long QualityId { get; set; }

        public string Icon { get; set; } = "";

        public string Detail { get; set; } = "";

        public long Extend { get; set; }

        public string Prefab { get; set; } = "";

        public int BuyLimit { get; set; }
    }
}
