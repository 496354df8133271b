/*
 * Reads the sql elements of an XML configuration file into two tables that are looked up by name.
 * An element with a table attribute goes to SqlInfos and is found through Get; one without it goes
 * to Sqls and is found through the indexer. Both lookups throw for a name that their own table
 * lacks, even if the other has it.
 */
using System.Xml.Linq;

namespace Orvanta.Common;

/// <summary>A statement that is meant for a family of tables with one prefix.</summary>
public sealed record SqlInfo(string TableNamePrefix, string Sql);

/// <summary>The named SQL statements of one XML file.</summary>
public sealed class SqlFile
{
    private readonly string _xmlFile;
    private readonly Dictionary<string, string> _sqls = [];
    private readonly Dictionary<string, SqlInfo> _sqlInfos = [];

    public SqlFile(string xmlfile)
        : this(xmlfile, Util.LoadXmlConfig(xmlfile)) => ConfigFile.Watch(xmlfile, Load);

    public SqlFile(string xmlfile, XElement root)
    {
        // Set before Read, whose error message names the file.
        _xmlFile = xmlfile;
        Read(root);
    }

    public IReadOnlyDictionary<string, string> Sqls => _sqls;

    public IReadOnlyDictionary<string, SqlInfo> SqlInfos => _sqlInfos;

    public string this[string name] => _sqls.TryGetValue(name, out string? sql) ? sql : throw Unknown(name);

    public SqlInfo Get(string name) => _sqlInfos.TryGetValue(name, out SqlInfo? info) ? info : throw Unknown(name);

    /// <summary>
    /// Merges into the tables without clearing them: a statement that the file no longer holds
    /// stays, and one read again replaces the old text.
    /// </summary>
    public void Load(string xmlfile) => Read(Util.LoadXmlConfig(xmlfile));

    private void Read(XElement root)
    {
        foreach (XElement element in root.Elements("sql"))
        {
            string name =
                element.Attribute("name")?.Value ?? throw new ArgumentException($"an sql element of {_xmlFile} has no name: {element}");
            // The attribute's presence decides, so an empty one also makes a SqlInfo, with an
            // empty prefix.
            if (element.Attribute("table") is { } table)
                _sqlInfos[name] = new SqlInfo(table.Value, element.Value);
            else
                _sqls[name] = element.Value;
        }
    }

    private ArgumentException Unknown(string name) => new("no sql with name " + name + " in file " + _xmlFile);
}

/// <summary>The statements that the game runs on its databases.</summary>
public static class Sql
{
    public static SqlFile Client
    {
        get => Scope.Program.Get(static () => new SqlFile("client-sql.xml"));
        set => Scope.Program.Set(value);
    }
}
