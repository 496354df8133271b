/*
 * Damages, swaps or blocks the database file of a test server and checks what the server makes of
 * it when it starts or runs. Most tests earn points, let a copy be made with RestartAndCopy, spoil
 * a file and restart; the number of points then tells which state was loaded. Copies are written
 * in the background, so a test must wait with AwaitCopy before it relies on one. The server is
 * disposed before its save is touched from outside, except where damage during play is the
 * subject.
 */
using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>What becomes of a saved game when its disk fails or its owner tidies up.</summary>
public sealed class DamagedSaveTests : IDisposable
{
    /// <summary>
    /// SQLite's usual page size. The accident with lost pages zeroes bytes 20,480 to 32,767 and
    /// leaves the start of the file intact, so a glance at the header wouldn't reveal it.
    /// </summary>
    private const int Page = 4096;

    private static readonly Dictionary<string, Action<string>> s_accidents = new()
    {
        ["pages are lost"] = save => Overwrite(save, 5 * Page, new byte[3 * Page]),
        ["the end is lost"] = save => Cut(save, new FileInfo(save).Length / 2),
        ["it is emptied"] = save => Cut(save, 0),
        ["it is deleted"] = File.Delete,
        ["it holds something else"] = save => File.WriteAllText(save, new string('x', 2 * Page)),
        ["a record can't be read"] = save => Run(save, "update records set body = x'ff' where kind = 'PlayerItems'"),
    };

    private readonly TestServer _server = new();

    public static TheoryData<string> AllAccidents => [.. s_accidents.Keys];

    private string Save => _server.Settings.Database;

    private SaveCopies Copies => _server.Server.World.Get<GameStore>().File.Copies;

    public void Dispose() => _server.Dispose();

    [Theory]
    [MemberData(nameof(AllAccidents))]
    public void The_game_goes_on_with_the_newest_copy_and_keeps_the_damaged_file(string accident)
    {
        Earn(100);
        RestartAndCopy();
        DateTimeOffset copied = _server.Time.GetUtcNow();
        // Earned after the copy, so these points must be gone later: 100 points prove that the
        // copy was loaded, 110 would mean the old file.
        Earn(10);

        _server.Server.Dispose();
        s_accidents[accident](Save);
        // Read before the restart, which puts the copy in this place. For the deleted file it
        // stays null, and then no ".bad" file is expected either.
        byte[]? damaged = File.Exists(Save) ? File.ReadAllBytes(Save) : null;
        _server.Restart(TimeSpan.FromHours(5));

        Assert.Equal(copied, _server.Server.RestoredFrom);
        Assert.Equal(100, Points());
        Assert.Equal(damaged, File.Exists(Save + ".bad") ? File.ReadAllBytes(Save + ".bad") : null);
        // A second start must find a sound file and restore nothing, so the repair has to last.
        _server.Restart();
        Assert.Null(_server.Server.RestoredFrom);
    }

    [Fact]
    public void Damage_during_play_is_the_servers_failure_and_no_bad_request()
    {
        var errors = new ConcurrentQueue<string>();
        using IDisposable log = Log.RedirectTo((type, text) => errors.Enqueue($"{type} {text}"));
        using var server = new TestServer();
        TestPlayer player = server.LogIn();
        // Drops what the server holds of the player in memory. Otherwise the call would be
        // answered from there and the damaged record not be read.
        server.Server.World.Get<GameStore>().Forget(player.Id);
        Run(server.Settings.Database, $"update records set body = x'ff' where kind = 'PlayerItems' and owner = {player.Id}");

        Error answer = Assert.Throws<ErrorException>(() => player.Call<PlayerItems>("Player.GetPlayerItems", "")).Error;
        Assert.Equal(Error.RuntimeException, answer);
        Assert.Contains(errors, line => line.StartsWith("Error") && line.Contains("A saved PlayerItems can't be read"));
    }

    [Fact]
    public void What_has_no_sound_copy_is_left_as_it_is()
    {
        // Waits until a copy exists, so that the test spoils a finished one and the server can't
        // overwrite it afterwards.
        AwaitCopy();
        _server.Server.Dispose();
        File.WriteAllText(Copies.Newest, "damaged, too");
        File.WriteAllText(Save, new string('x', 2 * Page));

        Assert.Equal(SaveProblem.Damaged, Assert.Throws<SaveException>(() => _server.Restart()).Problem);
        Assert.Equal(new string('x', 2 * Page), File.ReadAllText(Save));
    }

    /// <summary>Players' links may end after it, and another server may use the file by then.</summary>
    [Fact]
    public void A_closed_server_saves_nothing_more()
    {
        GameWorld closed = _server.Server.World;
        _server.Server.Dispose();
        Assert.Throws<ObjectDisposedException>(() => closed.Do(static _ => true));
    }

    [Fact]
    public async Task A_server_that_closes_finishes_the_transaction_that_runs()
    {
        GameWorld closing = _server.Server.World;
        Task? end = null;
        closing.Do(_ =>
        {
            // Closing runs as a task of its own because it has to wait for this transaction;
            // called here directly, it would wait for itself. Half a second without completion
            // shows that it waits, and the read below shows that the tables are still open.
            end = Task.Run(_server.Server.Dispose);
            Assert.False(SpinWait.SpinUntil(() => end.IsCompleted, 500));
            return closing.Tables.Read("SelectTasks", static row => row.GetInt("id"));
        });
        await end!;
    }

    [Fact]
    public void A_sound_copy_gives_way_only_to_a_sound_one_and_the_older_is_kept_for_a_day()
    {
        AwaitCopy();
        Earn(1);
        RestartAndCopy();
        Earn(1);
        // Only 20.1 hours after the first copy, so the older copy still has 0 points and the
        // newest one is replaced. Five hours later a day has passed, and the copy with 2 points
        // moves into the older's place.
        RestartAndCopy(hours: 20);
        Assert.Equal((2, 0), (PointsIn(Copies.Newest), PointsIn(Copies.Older)));
        Earn(1);
        RestartAndCopy(hours: 5);
        Assert.Equal((3, 2), (PointsIn(Copies.Newest), PointsIn(Copies.Older)));

        // Damage to the newest copy must not spread to the older one.
        File.WriteAllText(Copies.Newest, "damaged");
        RestartAndCopy(hours: 25);
        Assert.Equal((3, 2), (PointsIn(Copies.Newest), PointsIn(Copies.Older)));
    }

    /// <summary>A killed server leaves changes in a log that SQLite would write into whatever file has the name.</summary>
    [Fact]
    public void A_copy_that_is_put_in_place_by_hand_after_a_crash_is_sound()
    {
        Earn(1);
        RestartAndCopy();
        for (int i = 0; i < 50; i++)
            Earn(1);
        // SQLite removes its log when the last connection closes in good order, so the log is set
        // aside first and put back later, as a crash would have left it. If it were applied to the
        // copy, the 50 later points would return or the file be spoilt.
        File.Copy(Save + "-wal", Save + "-left");
        _server.Server.Dispose();

        File.Copy(Copies.Newest, Save, overwrite: true);
        File.Move(Save + "-left", Save + "-wal");
        _server.Restart();
        Assert.Null(_server.Server.RestoredFrom);
        Assert.Equal(1, Points());
    }

    [Fact]
    public void A_folder_that_cannot_be_written_is_no_damage()
    {
        // The path leads through the save, which is a file, so no folder can be made there.
        ServerSettings settings = _server.Settings with { Database = Path.Combine(Save, "below a file", "server.sqlite3") };
        Assert.Equal(SaveProblem.NotWritable, Assert.Throws<SaveException>(() => LocalServer.Start(settings)).Problem);
    }

    [SmallDiskFact]
    public void A_full_disk_is_named_and_changes_nothing()
    {
        _server.Server.Dispose();
        string folder = Directory.CreateDirectory(Save + "-disk").FullName;
        // Fills a disk of 2 MB to the brim beside a copy of the save and starts the server on it.
        // The last command prints "unchanged" only if the copy still equals the save byte by byte.
        string said = SmallDisk.Run(
            """
            mount -t tmpfs -o size=2m none "$1" && cp "$2" "$1/save" && dd if=/dev/zero of="$1/filler" bs=4k
            dotnet "$3" --database "$1/save" --tables "$4"
            cmp "$1/save" "$2" && echo unchanged
            """,
            folder,
            Save,
            typeof(LocalServer).Assembly.Location,
            TestServer.BuiltTables
        );
        Assert.Contains("The server can't start: The disk is full", said);
        Assert.EndsWith("unchanged\n", said);
    }

    private void Earn(long points) => _server.Give(_server.LogIn(), ("point", points));

    private long Points() => _server.LogIn().Count(_server.Id("point"));

    private void RestartAndCopy(double hours = 0.1)
    {
        _server.Restart(TimeSpan.FromHours(hours));
        AwaitCopy();
    }

    private void AwaitCopy()
    {
        DateTime now = _server.Time.GetUtcNow().UtcDateTime;
        // The copy bears the time of the test's clock, so equality means that it was made since
        // the clock last moved. RestartAndCopy therefore always moves it a little, or an earlier
        // copy would end the wait at once.
        Assert.True(SpinWait.SpinUntil(() => File.GetLastWriteTimeUtc(Copies.Newest) == now, 60_000));
    }

    /// <summary>A copy is a saved game by itself.</summary>
    private long PointsIn(string copy)
    {
        using var server = new TestServer(settings =>
        {
            // Runs before the new server opens its database, so it starts from a duplicate and the
            // copy itself stays as it was.
            File.Copy(copy, settings.Database);
            return settings;
        });
        return server.LogIn().Count(server.Id("point"));
    }

    private static void Overwrite(string file, long offset, byte[] bytes)
    {
        using FileStream stream = File.OpenWrite(file);
        stream.Position = offset;
        stream.Write(bytes);
    }

    private static void Cut(string file, long length)
    {
        using FileStream stream = File.OpenWrite(file);
        stream.SetLength(length);
    }

    private static void Run(string file, string sql)
    {
        // Without pooling, closing the connection releases the file, which the tests go on to
        // read, move or replace.
        using var db = new SqliteConnection($"Data Source={file};Pooling=false");
        db.Open();
        using SqliteCommand command = db.CreateCommand();
        command.CommandText = sql;
        // A statement that changes no row would leave the save undamaged and the test without
        // meaning.
        Assert.NotEqual(0, command.ExecuteNonQuery());
    }
}
