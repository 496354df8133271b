using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;
using Ostrel.Content.Tables;

namespace Ostrel.Content.Names;

/// <summary>
/// Refuses texts that nothing names. A text may be named by a string of the code, a member of an enum, a table or a screen, or by two or
/// three of these put together, such as "AddBy" and "Sailor". It runs after the tables are built.
/// </summary>
/// <param name="programs">The compiled code of client and server.</param>
/// <param name="lists">The files in which the compiler listed names, for those that stand in attributes.</param>
public sealed partial class UnusedTextsStep(IReadOnlyList<string> programs, IReadOnlyList<string> lists) : IContentStep
{
    /// <summary>Whatever may stand in for a whole name.</summary>
    private readonly HashSet<string> _words = [];

    /// <summary>Strings of the code that are long enough to be part of a name on purpose.</summary>
    private readonly HashSet<string> _stems = [];

    /// <summary>For all projects that were compiled in the same configuration as this tool.</summary>
    public static UnusedTextsStep ForSources(string root) => new(CompiledProjects.Programs(root), CompiledProjects.NameLists(root));

    public string Name => "unused-texts";

    public IEnumerable<string> Inputs => ["content", .. programs, .. lists];

    public IEnumerable<string> Outputs => [];

    public void Run(ContentBuild build, string output)
    {
        // After an error the database is stale or missing. Throwing keeps this step from being stamped as done.
        if (build.Report.Failed)
            throw new ContentException(new Source("content/texts", 0), "unused texts are looked for once the content is in order");

        foreach (string program in programs.Append(typeof(UnusedTextsStep).Assembly.Location))
            ReadProgram(program);
        _words.UnionWith(lists.SelectMany(File.ReadLines).Select(line => line.Split('\t').ElementAtOrDefault(2) ?? ""));
        ReadTables(build);
        foreach (string screen in Directory.EnumerateFiles(Path.Combine(build.Root, "content"), "*.tree", SearchOption.AllDirectories))
            AddWords(File.ReadAllText(screen));

        // Whatever the tables step says of the texts need not be said again.
        var texts = new Texts(new Report());
        texts.Load(build.Root);
        foreach ((string key, Source at) in texts.Keys.Where(text => !IsNamed(text.Key)))
            build.Report.Error(at, $"nothing names the text \"{key}\"");
    }

    private bool IsNamed(string key) => _words.Contains(key) || IsBuilt(key) || IsBuilt(Numbers().Replace(key, ""));

    private bool IsBuilt(string key)
    {
        for (int i = 1; i < key.Length; i++)
        {
            (string head, string tail) = (key[..i], key[i..]);
            if (_stems.Contains(tail) && _words.Contains(head))
                return true;
            if (_stems.Contains(head) && (_words.Contains(tail) || Enumerable.Range(1, tail.Length - 1).Any(EndsInStem)))
                return true;

            bool EndsInStem(int middle) => _words.Contains(tail[..middle]) && _stems.Contains(tail[middle..]);
        }

        return _stems.Contains(key);
    }

    private void ReadProgram(string path)
    {
        using var file = new PEReader(File.OpenRead(path));
        MetadataReader program = file.GetMetadataReader();
        for (UserStringHandle at = program.GetNextHandle(default(UserStringHandle)); !at.IsNil; at = program.GetNextHandle(at))
            AddStem(program.GetUserString(at));
        foreach (FieldDefinition field in program.FieldDefinitions.Select(program.GetFieldDefinition))
        {
            if (!field.Attributes.HasFlag(FieldAttributes.Literal))
                continue;
            _words.Add(program.GetString(field.Name));
            Constant value = program.GetConstant(field.GetDefaultValue());
            if (value.TypeCode == ConstantTypeCode.String)
                AddStem((string)program.GetBlobReader(value.Value).ReadConstant(value.TypeCode)!);
        }
    }

    private void AddStem(string text)
    {
        _words.Add(text);
        if (text.Count(char.IsLetter) >= 3)
            _stems.Add(text);
    }

    private void ReadTables(ContentBuild build)
    {
        using Microsoft.Data.Sqlite.SqliteConnection database = DatabaseWriter.Open(
            Path.Combine(build.Output, TablesStep.DatabaseFile),
            build.DatabaseKey
        );
        var tables = Read("select name from sqlite_master where type = 'table' and name not in ('localization', 'text_prototypes')")
            .ToList();
        foreach (string cell in tables.SelectMany(table => Read($"select * from \"{table}\"")))
        {
            _words.Add(cell);
            AddWords(cell);
        }

        IEnumerable<string> Read(string query)
        {
            using Microsoft.Data.Sqlite.SqliteCommand command = database.CreateCommand();
            command.CommandText = query;
            using Microsoft.Data.Sqlite.SqliteDataReader rows = command.ExecuteReader();
            while (rows.Read())
                for (int i = 0; i < rows.FieldCount; i++)
                    if (rows.GetValue(i) is string cell)
                        yield return cell;
        }
    }

    private void AddWords(string text) =>
        _words.UnionWith(Words().Matches(text).Concat(Quotes().Matches(text)).Select(word => word.Value.Trim('"')));

    [GeneratedRegex(@"[^\s,:;=|&""\[\]{}()]+")]
    private static partial Regex Words();

    [GeneratedRegex("\"[^\"\n]+\"")]
    private static partial Regex Quotes();

    [GeneratedRegex(@"_?\d+")]
    private static partial Regex Numbers();
}
