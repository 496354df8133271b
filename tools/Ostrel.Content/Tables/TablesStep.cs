/*
 * Builds the database and the statement file in one pass. Run reads the tables and texts, lets the
 * builders add theirs, indexes and checks the whole, writes the database and then tries the SQL
 * statements on it. All stages share one Dataset and one Report, and report.Failed decides whether
 * the later ones run. The order matters throughout, because builders and checks use what earlier
 * stages have added.
 */
using Microsoft.Data.Sqlite;
using Ostrel.Content.Tables.Missions;
using Ostrel.Content.Tables.Ships;

namespace Ostrel.Content.Tables;

/// <summary>Makes the game's database and its statement file from content/tables and content/texts.</summary>
public sealed class TablesStep : IContentStep
{
    public const string DatabaseFile = "ostrel.sqlite3";
    public const string StatementsFile = "client-sql.xml";

    public string Name => "tables";

    public IEnumerable<string> Inputs => ["content/tables", "content/texts", "content/screens/events"];

    public IEnumerable<string> Outputs => [DatabaseFile, StatementsFile];

    public void Run(ContentBuild build, string output)
    {
        Report report = build.Report;
        var data = new Dataset();
        foreach (string path in ContentFiles.In(build.Root, "tables", "*.tsv"))
        {
            // CommandsStep names this file as its own source, so it is not read as a table here.
            if (Path.GetRelativePath(build.Root, path) == CommandsStep.SourceFile)
                continue;
            if (TableReader.Read(build.Root, path, report) is { } table)
                data.Add(table);
        }

        List<Table> required = Requirements.Read(build.Root, report);
        var texts = new Texts(report);
        texts.Load(build.Root);
        // Builders look up tables and columns by name, and a file with a bad header has left none.
        // Stopping here shows the errors of the files themselves, and nothing is written.
        if (report.Failed)
            return;

        OptionBuilder.Build(build.Root, data, report);
        BattleBuilder.Build(build.Root, data, report);
        List<(Ship Ship, Values Values)> ships = AddBuiltTables(build.Root, data, texts, report);
        // Comes after the last builder, so that the index and the checks below see the tables
        // complete.
        data.Index(report);
        required.ForEach(rows => Requirements.Check(rows, data, texts, report));
        // Each of these checks runs only when nothing has failed before it, so it can count on
        // what the earlier ones ensured.
        if (!report.Failed)
            EffectCheck.Run(data, report);
        if (!report.Failed)
            EventCheck.Run(build.Root, data, report);
        if (!report.Failed)
            new FireTrial(data, report).Run(ships);

        using SqliteConnection database = DatabaseWriter.Open(Path.Combine(output, DatabaseFile), build.DatabaseKey);
        // Runs even after a failed check, and can add errors through the report. Statements are
        // tried only on a database written with no error at all.
        DatabaseWriter.Write(database, data, new CellReader(data, texts), report);
        if (!report.Failed)
            WriteStatements(build, output, database);
    }

    /// <summary>Builders take the tables that people write in a shorter form and add those that the game reads.</summary>
    /// <returns>Each ship with the values that it is delivered with.</returns>
    private static List<(Ship Ship, Values Values)> AddBuiltTables(string root, Dataset data, Texts texts, Report report)
    {
        Dictionary<string, ShipClass> classes = ShipClass.ReadAll(data.Take("ship_classes"), report);
        Dictionary<int, ShipGrade> grades = ShipGrade.ReadAll(data.Take("ship_grades"), report);
        List<Ship> ships = Ship.ReadAll(data["ships"], classes, grades, report);
        // Must come after Ship.ReadAll, which still reads the table through data["ships"].
        AddShipModels(data, data.Take("ships"));
        var items = new Items(data);
        var properties = new PropertyBook(data.Take("ship_properties"), report);
        List<(Ship Ship, Values Values)> delivered = new ShipBuilder(data, items, properties, texts).Build(ships, report);
        ItemBuilder.Build(data, items, properties, report);
        AccessoryBuilder.Build(data, items, report);
        // Skins look up ids in the ship table and the item catalogue, so this call cannot move
        // above the builders that fill them.
        SkinBuilder.Build(data, items, properties, report);
        SailorBuilder.Build(data, items, report);
        PackageBuilder.Build(data, report);
        ShipSaleBuilder.Build(data);
        MissionBuilder.Build(root, data, delivered, properties, report);
        // Copies the texts as they are at this moment; one added later would be missing from both
        // text tables.
        texts.AddTables(data);
        return delivered;
    }

    /// <summary>Models are built from the real measures, so these are kept as they were written.</summary>
    private static void AddShipModels(Dataset data, Table ships)
    {
        Table models = data.Add(new Table("ship_model", ships.Columns));
        // The rows are shared, not copied: a change to a cell array would show in both tables.
        models.Rows.AddRange(ships.Rows);
    }

    private static void WriteStatements(ContentBuild build, string output, SqliteConnection database)
    {
        var all = new List<Statement>();
        foreach (string path in ContentFiles.In(build.Root, "tables/sql", "*.sql"))
        {
            List<Statement> statements = Statement.ReadFile(build.Root, path, build.Report);
            // Player data has its own tables, so its statements are tried on an empty database
            // instead of the one just built.
            if (Path.GetFileName(path) == "playerData.sql")
                StatementCheck.OnPlayerData(statements, build.Report);
            else
                StatementCheck.OnConfiguration(statements, database, build.Report);
            all.AddRange(statements);
        }

        // Written even when a statement has failed its check; the failure is then only in the
        // report.
        StatementFile.Write(Path.Combine(output, StatementsFile), all);
    }
}
