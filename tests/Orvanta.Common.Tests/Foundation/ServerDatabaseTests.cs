/*
 * Checks the server's database layer on SQLite: binding of values, transactions, and the errors
 * for failed statements and unknown databases. The constructor creates the players table in an
 * in-memory database that lasts only as long as its connection, so all statements of a test go
 * through the one _db, and each test starts with an empty table.
 */
using Orvanta.Common.Server;

namespace Orvanta.Common.Tests.Foundation;

public sealed class ServerDatabaseTests : IDisposable
{
    private readonly IDB _db = DB.Get("sqlite", "Data Source=:memory:");

    public ServerDatabaseTests() => _db.Run("CREATE TABLE players (id INTEGER PRIMARY KEY, name TEXT, gold INTEGER)");

    public void Dispose() => _db.Dispose();

    [Fact]
    public void BindsListsAndNamedValues()
    {
        // An array fills the numbered places, and null is stored as NULL. Insert returns the id
        // that the statement's RETURNING clause yields.
        Assert.Equal(1, _db.Insert("INSERT INTO players (name, gold) VALUES (?1, ?2) RETURNING id", new object?[] { "O'Hara", null }));
        Assert.Equal(
            2,
            _db.Insert("INSERT INTO players (name, gold) VALUES (@name, @gold) RETURNING id", new { name = "Brink", gold = 5L })
        );

        using (
            System.Data.Common.DbDataReader? row = _db.ReadOne(
                "SELECT * FROM players WHERE name = @name",
                new Dictionary<string, object> { ["@name"] = "O'Hara" }
            )
        )
        {
            // The gold is NULL, so the default 7 comes back.
            Assert.Equal(7, Util.Get<long>(row!, "gold", 7));
            Assert.Equal("O'Hara", Util.GetString(row!, "name"));
        }
        Assert.Equal(5L, _db.SelectOne("SELECT gold FROM players WHERE id = 2")!["gold"]);
        // No row gives null, and below, an update that matches none gives 0.
        Assert.Null(_db.ReadOne("SELECT * FROM players WHERE id = 3"));
        Assert.Equal(0, _db.Run("UPDATE players SET gold = 1 WHERE id = 3"));
    }

    [Fact]
    public void ATransactionThatIsNotCommittedLeavesNothing()
    {
        using (_db.Transact())
        {
            _db.Run("INSERT INTO players (name) VALUES ('gone')");
            using Transaction inner = _db.Transact();
            _db.Run("INSERT INTO players (name) VALUES ('gone too')");
            // Committing the inner transaction does not save its row: the outer one ends without a
            // commit and takes both rows with it.
            inner.Commit();
        }
        using (Transaction transaction = _db.Transact())
        {
            _db.Run("INSERT INTO players (name) VALUES ('kept')");
            transaction.Commit();
        }
        Assert.Equal(["kept"], _db.Select("SELECT name FROM players").Cast<System.Data.DataRow>().Select(row => (string)row["name"]));
    }

    [Fact]
    public void AFailedStatementIsLoggedWithoutItsValues()
    {
        var log = new List<string>();
        // The exception still reaches the caller. The log gets the statement with its placeholder,
        // not the value bound to it.
        using (Log.RedirectTo((_, line) => log.Add(line)))
            Assert.ThrowsAny<Exception>(() => _db.Run("INSERT INTO nowhere VALUES (@token)", new { token = "secret" }));

        Assert.Contains("INSERT INTO nowhere", Assert.Single(log));
        Assert.DoesNotContain("secret", log[0]);
        // The connection can still be used after the failure.
        Assert.Equal(0, _db.Run("DELETE FROM players"));
    }

    [Fact]
    public void NamesWhatIsNotConfigured()
    {
        // A number looks for a configured database, a name for a type; each error says what was
        // looked for.
        Assert.Equal("Database 'mysql7' not defined", Assert.Throws<ArgumentException>(() => DB.Get(7)).Message);
        Assert.Equal("Unknown database type Paper", Assert.Throws<ArgumentException>(() => DB.Get("Paper", "")).Message);
    }
}
