using System.Xml.Linq;
using Orvanta.Common.Battle;
using Orvanta.Common.Net.Service;
using Orvanta.Db;
using Ostrel.Content;
using Ostrel.Content.Sounds;
using Ostrel.Content.Tables;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Tests.Data;

/// <summary>The game's own tables and sound effects, as the content build makes them. They are built when they are out of date.</summary>
public static class BuiltTables
{
    public static readonly string Folder = Path.Combine(ContentBuild.FindRoot(), "out", "config");

    static BuiltTables()
    {
        string key = DatabaseKey.ReadOrCreate(Folder);
        var build = new ContentBuild(ContentBuild.FindRoot(), Folder) { DatabaseKey = key };
        IEnumerable<IContentStep> effects = SoundsStep.All(build.Root).Where(step => Path.GetExtension(step.Inputs.Single()) == ".effects");
        if (!build.Run([new TablesStep(), new CommandsStep(), .. effects]))
            throw new InvalidOperationException(string.Join('\n', build.Report.Errors));
        Database = new DbConfig("ostrel", Path.Combine(Folder, TablesStep.DatabaseFile), key);
        Statements = new SqlFile("client-sql.xml", XElement.Load(Path.Combine(Folder, "client-sql.xml")));
        Commands = new ServiceFile("common-service.xml", XElement.Load(Path.Combine(Folder, "common-service.xml")));
    }

    public static DbConfig Database { get; }

    public static SqlFile Statements { get; }

    public static ServiceFile Commands { get; }

    public static ItemCatalogue Catalogue => field ??= LoadCatalogue();

    /// <summary>Any task of a category.</summary>
    public static long TaskOf(TaskCategory category) =>
        Read(rows => rows("SelectTasks").Where(row => row.GetInt("category") == (long)category).Select(row => row.GetInt("id")).First());

    public static ItemCatalogue LoadCatalogue() => Read(CatalogueLoader.Load);

    private static T Read<T>(Func<TableSource, T> read)
    {
        var db = new DB(Database);
        try
        {
            return read(statement => db.Rows(Statements[statement]));
        }
        finally
        {
            db.Destory();
        }
    }
}
