/*
 * Checks the SQLite layer: DB and its cursors, parameters, encryption, loading rows into objects,
 * and the files and helpers that supply statements. The constructor makes a fresh folder and a
 * ships table of two rows for each test, and Dispose closes the database and deletes the folder.
 * Tests that need another database open their own file in the same folder and close it themselves,
 * because a file that is still open can keep the folder from being deleted.
 */
using System.Xml.Linq;
using Orvanta.Db;

namespace Orvanta.Common.Tests.Foundation;

public sealed class DatabaseTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-db").FullName;
    private readonly DB _db;

    public DatabaseTests()
    {
        _db = new DB(new DbConfig("test", Path.Combine(_folder, "test.sqlite3"), Writable: true));
        _db.Run("CREATE TABLE ships (id INTEGER, name TEXT, speed REAL, note)");
        // Values for question marks are taken in order. They are bound and not written into the
        // text, so the quote in the name does no harm and null is stored as NULL.
        _db.Run("INSERT INTO ships VALUES (?, ?, ?, ?)", new object?[] { 1, "O'Hara", 31.5, null });
        // Named parameters are filled from members of the same name; "other" has no parameter and
        // is ignored.
        _db.Run(
            "INSERT INTO ships VALUES (@id, @name, @speed, @note)",
            new
            {
                id = 2L,
                name = "Brink",
                speed = 28,
                note = 5,
                other = 0,
            }
        );
    }

    public void Dispose()
    {
        // Some tests have closed the database already, so a second call must be harmless.
        _db.Destory();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void ReadsRowsByColumnName()
    {
        using DbQuery rows = _db.Read("SELECT * FROM ships ORDER BY id");
        // A cursor stands before the first row until Read is called, and has no values there.
        Assert.Throws<DatabaseException>(() => rows["id"]);

        Assert.True(rows.Read());
        Assert.Equal(new object?[] { 1L, "O'Hara", 31.5, null }, [rows["ID"], rows["name"], rows["Speed"], rows["note"]]);
        Assert.True(rows.Read());
        // The column has no declared type, so SQLite does not convert what goes into it, and the
        // number 5 comes back as text.
        Assert.Equal("5", rows["note"]);
        Assert.Equal(28, rows.GetDouble("speed"));
        Assert.Equal("SQLite unknown field name: depth", Assert.Throws<DatabaseException>(() => rows["Depth"]).Message);
        // Text that is no number is an error and not a silent 0.
        Assert.Throws<DatabaseException>(() => rows.GetInt("name"));
        Assert.False(rows.Read());
    }

    [Fact]
    public void OneValueGoesToEveryPositionalParameter()
    {
        using DbQuery? found = _db.ReadOne("SELECT id FROM ships WHERE name = ? OR upper(name) = ?", "O'Hara");
        Assert.Equal(1, found!.GetInt(0));
        // The whole string is compared as one value, so it matches no name, and ReadOne returns
        // null when there is no row.
        Assert.Null(_db.ReadOne("SELECT id FROM ships WHERE name = ?", "' OR 1=1 --"));
    }

    [Fact]
    public void ClosingReleasesOpenCursors()
    {
        DbQuery rows = _db.Read("SELECT * FROM ships");
        Assert.True(rows.Read());
        _db.Destory();
        // Closing the database also ends a cursor that is in the middle of its rows.
        Assert.Throws<ObjectDisposedException>(() => rows.Read());
        Assert.Throws<DatabaseException>(() => _db.Read("SELECT 1"));
    }

    [Fact]
    public void AnEncryptedDatabaseOpensWithItsKeyOnly()
    {
        var config = new DbConfig("secret", Path.Combine(_folder, "secret.sqlite3"), "0x00112233445566778899AABBCCDDEEFF");
        var writer = new DB(config with { Writable = true });
        writer.Run("CREATE TABLE t (v TEXT)");
        writer.Run("INSERT INTO t VALUES ('plain text')");
        // Must be closed before the file is read as text and opened again.
        writer.Destory();
        Assert.DoesNotContain("plain text", File.ReadAllText(config.Path));

        var reader = new DB(config);
        Assert.Equal("plain text", reader.ReadOne("SELECT v FROM t")!["v"]);
        // The configuration is read-only unless Writable is set.
        Assert.Throws<DatabaseException>(() => reader.Run("INSERT INTO t VALUES ('more')"));
        reader.Destory();
        var stranger = new DB(config with { Key = "0xFF" });
        // A wrong key is noticed at the first statement and not when the object is created.
        Assert.Throws<DatabaseException>(() => stranger.Read("SELECT v FROM t"));
        stranger.Destory();
    }

    [Fact]
    public void AMissingShippedDatabaseIsNotCreated()
    {
        var config = new DbConfig("missing", Path.Combine(_folder, "missing.sqlite3"));
        var log = new List<string>();
        using (Log.RedirectTo((_, line) => log.Add(line)))
            Assert.Throws<DatabaseException>(() => new DB(config).Read("SELECT 1"));
        // Exactly one line is logged, and it names the path. The file must not appear either,
        // although SQLite can create a missing file when it opens one.
        Assert.Contains("Error with opening database " + config.Path, Assert.Single(log));
        Assert.False(File.Exists(config.Path));
    }

    [Fact]
    public void LoadsRecordsByMemberName()
    {
        // Columns are matched to fields and properties without regard to case. A value that does
        // not suit its member leaves the initial one: NULL for Note keeps "none", and 300 is too
        // large for an sbyte, so Small stays 7.
        var ships = _db.Load<Ship>("SELECT id, name, speed, note, 'x' AS kind, 300 AS small, 2.5 AS length FROM ships").ToList();

        Assert.Equal(2, ships.Count);
        Assert.Equal((1, "O'Hara", 31.5f), (ships[0].Id, ships[0].Name, ships[0].Speed));
        Assert.Equal("none", ships[0].Note);
        Assert.Equal(7, ships[0].Small);
        // 2.5 becomes 2 in a whole-number member.
        Assert.Equal(2, ships[0].Length);
        // The text 'x' is not taken for the member X.
        Assert.Equal(default, ships[0].Kind);
    }

    [Fact]
    public void StatementsWithATableAreKeptApart()
    {
        var sqls = new SqlFile(
            "test.xml",
            XElement.Parse("""<sqls><sql name="A"> old </sql><sql name="A"> select 1 </sql><sql name="B" table="t">select 2</sql></sqls>""")
        );

        // The later of two statements with the same name wins, and its spaces are kept.
        Assert.Equal(" select 1 ", sqls["A"]);
        Assert.Equal(new SqlInfo("t", "select 2"), sqls.Get("B"));
        // A statement that names a table is found by Get alone; the indexer treats it as missing.
        Assert.Equal("no sql with name B in file test.xml", Assert.Throws<ArgumentException>(() => sqls["B"]).Message);
    }

    [Fact]
    public void BuildsTheStatementsOfThePlayersOwnTables()
    {
        DBUtil.CreateTable(_db, "messages", ["playerId", "text"], ["long", "text"]);
        _db.Run(DBUtil.InsertIntoSql("messages", ["12", "hello"]), new[] { "12", "hello" });
        // The new values come first and the key of the row last, in the order of the placeholders.
        _db.Run(DBUtil.UpdateIntoSql("messages", ["text"], ["it's"], "playerId", "12"), new[] { "it's", "12" });

        using DbQuery? row = _db.ReadOne("SELECT * FROM messages");
        // The id went in as the text "12"; the numeric column turns it into a number.
        Assert.Equal(new object?[] { 12L, "it's" }, [row!["playerId"], row["text"]]);
    }

    private enum Kind
    {
        Unknown,
        X,
    }

    private sealed class Ship
    {
        public long Id = 0;
        public Kind Kind = Kind.Unknown;
        public sbyte Small = 7;

        public string Name { get; set; } = "";

        public float Speed { get; set; }

        public string Note { get; set; } = "none";

        public int Length { get; set; }

        public string Title => Name;
    }

    [Fact]
    public void A_damaged_file_that_the_machine_wrote_itself_is_set_aside_and_begins_anew()
    {
        using var game = Scope.Begin();
        var logged = new List<string>();
        using IDisposable log = Log.RedirectTo((_, text) => logged.Add(text));
        string file = Path.Combine(_folder, "lines.sqlite3");
        // These bytes are no SQLite database, so opening the file has to fail.
        File.WriteAllText(file, new string('x', 5000));
        DB.DbConfigs = [new DbConfig("lines", file, Writable: true)];

        DB.Get("lines").Run("CREATE TABLE lines (id)");
        // Closes the file so that it can be read, and so that the next Get opens it again from
        // disk.
        DB.ReleaseAllDb();
        Assert.Equal(new string('x', 5000), File.ReadAllText(file + ".bad"));
        Assert.Contains(logged, line => line.Contains("is damaged"));
        // Works only if the new file kept the table that was created before the release.
        DB.Get("lines").Run("INSERT INTO lines VALUES (1)");
        DB.ReleaseAllDb();
    }
}
