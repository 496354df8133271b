using System.Text.Json;
using System.Xml.Linq;
using Orvanta.Common.Battle;
using Orvanta.Common.Net.Service;
using Orvanta.Db;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Server.Tables;

/// <summary>The game's tables, the same that the clients have. Prices, counts and rewards come from here and from nowhere else.</summary>
public sealed class GameTables : IDisposable
{
    private const string DatabaseFile = "ostrel.sqlite3";

    private readonly Lock _lock = new();
    private readonly DB _db;
    private readonly SqlFile _statements;

    /// <param name="folder">Holds the database, its key, the statements and the command table.</param>
    public GameTables(string folder)
    {
        DatabasePath = Path.Combine(folder, DatabaseFile);
        _db = new DB(new DbConfig("tables", DatabasePath, DatabaseKey.Read(folder)));
        _statements = new SqlFile("client-sql.xml", XElement.Load(Path.Combine(folder, "client-sql.xml")));
        Commands = new ServiceFile("common-service.xml", XElement.Load(Path.Combine(folder, "common-service.xml")));
        Options = OptionTable.Read(_db, _statements);
        Catalogue = CatalogueLoader.Load(AllRows);
        Sailors = SailorSkillManager.Read(AllRows, Options["sailors_config"], text => [.. Catalogue.ParseRewards(text).Values]);
        Careers = new SailorCareers(AllRows, Sailors);
        CrewPrices = new CrewPrices(AllRows, Catalogue, Sailors, Careers);
    }

    public string DatabasePath { get; }

    public ServiceFile Commands { get; }

    public OptionTable Options { get; }

    public ItemCatalogue Catalogue { get; }

    public SailorSkillManager Sailors { get; }

    public SailorCareers Careers { get; }

    public CrewPrices CrewPrices { get; }

    /// <exception cref="InvalidOperationException">The option is missing or no whole number.</exception>
    public long Number(string option) =>
        long.TryParse(Options[option], out long value) ? value : throw new InvalidOperationException($"the option {option} is no number");

    /// <summary>The id of an item that the game's rules name by its key.</summary>
    public long ItemId([ItemKey] string key) => Catalogue.ItemsByKey[key].Id;

    /// <exception cref="InvalidDataException">A row can't be read, for example a list in another form.</exception>
    public List<T> Read<T>(string statement, Func<IRow, T> read, object? values = null)
    {
        try
        {
            lock (_lock)
                return [.. _db.Rows(_statements[statement], values).Select(read)];
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException or JsonException)
        {
            throw new InvalidDataException($"The tables can't be read by {statement}: {e.Message}", e);
        }
    }

    /// <summary>Lets a part of the rules read the statements that it needs.</summary>
    public T Load<T>(Func<TableSource, T> read)
    {
        lock (_lock)
            return read(AllRows);
    }

    public void Dispose()
    {
        lock (_lock)
            _db.Destory();
    }

    private IEnumerable<IRow> AllRows(string statement) => _db.Rows(_statements[statement]);
}
