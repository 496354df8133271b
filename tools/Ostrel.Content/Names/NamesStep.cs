using Keel;
using Ostrel.Content.Tables;

namespace Ostrel.Content.Names;

/// <summary>Checks the texts, templates, items and sprites that C# code names. It runs after the tables are built.</summary>
/// <param name="lists">The files in which the compiler listed the names, see tools/Ostrel.Checks.</param>
public sealed class NamesStep(IReadOnlyList<string> lists) : IContentStep
{
    public string Name => "names";

    public IEnumerable<string> Inputs => ["content", .. lists];

    public IEnumerable<string> Outputs => [];

    /// <summary>For all projects that were compiled in the same configuration as this tool.</summary>
    public static NamesStep ForSources(string root) => new(CompiledProjects.NameLists(root));

    public void Run(ContentBuild build, string output)
    {
        // After an error the database is stale or missing. Throwing keeps this step from being stamped as done.
        if (build.Report.Failed)
            throw new ContentException(new Source("src", 0), "the names in the code are checked once the content is in order");

        using var engine = new Engine();
        engine.Assets.Files.AddFolder(Path.Combine(build.Root, "content"));
        Dictionary<string, Func<string, bool>> known = engine.Assets.KnownNames;
        known["text"] = Keys(build, "select sentence from localization").Contains;
        known["item"] = Keys(build, "select keyname from player_item_prototypes").Contains;
        known["template"] = name => engine.Assets.Template(name) is not null;

        foreach (string line in lists.SelectMany(File.ReadLines))
        {
            if (line.Split('\t') is not [_, var kind, var name, var component, var file, var number])
                continue;
            var at = new Source(Path.GetRelativePath(build.Root, file), int.Parse(number));
            if (!known.TryGetValue(kind, out Func<string, bool>? exists))
                build.Report.Error(at, $"\"{kind}\" is not a kind of name; known are {string.Join(", ", known.Keys)}");
            else if (!exists(name))
                build.Report.Error(at, $"there is no {kind} \"{name}\"");
            else if (
                kind == "template"
                && component.Length > 0
                && !engine.Assets.Template(name)!.ComponentTypes.Any(type => Is(type, component))
            )
                build.Report.Error(at, $"the template \"{name}\" has no {component}");
        }
    }

    private static bool Is(Type type, string name) =>
        type.FullName?.Replace('+', '.') == name
        || type.GetInterfaces().Append(type.BaseType).Any(other => other is not null && Is(other, name));

    private static HashSet<string> Keys(ContentBuild build, string query)
    {
        using Microsoft.Data.Sqlite.SqliteConnection database = DatabaseWriter.Open(
            Path.Combine(build.Output, TablesStep.DatabaseFile),
            build.DatabaseKey
        );
        using Microsoft.Data.Sqlite.SqliteCommand command = database.CreateCommand();
        command.CommandText = query;
        using Microsoft.Data.Sqlite.SqliteDataReader rows = command.ExecuteReader();
        var keys = new HashSet<string>();
        while (rows.Read())
            keys.Add(rows.GetString(0));
        return keys;
    }
}
