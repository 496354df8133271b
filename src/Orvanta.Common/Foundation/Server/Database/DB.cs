namespace Orvanta.Common.Server;

/// <summary>The databases that a server knows by name, and the kinds they may be of.</summary>
public static class DB
{
    private const string DefaultName = "default";

    [ProcessWide("Set when a server's process starts")]
    private static readonly Dictionary<string, Func<string, IDB>> Implementations = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Sqlite"] = source => new Sqlite(source),
    };

    [ProcessWide("Set when a server's process starts")]
    private static readonly Dictionary<string, DBConfig> Configs = [];

    [ProcessWide("Set when a server's process starts")]
    private static string _defaultDatabase = DefaultName;

    public static void Initialize(string type, string source) => Initialize(DefaultName, [new DBConfig(DefaultName, type, source)]);

    /// <summary>Sets all configurations anew; of several with one name the last counts.</summary>
    public static void Initialize(string defaultDatabase, IEnumerable<DBConfig> configs)
    {
        Configs.Clear();
        _defaultDatabase = defaultDatabase;
        foreach (var config in configs)
            AddDbConfig(config);
    }

    public static void AddDbConfig(DBConfig config) => Configs[config.Name] = config;

    /// <summary>Makes another kind of database known.</summary>
    public static void AddImplementation(string type, Func<string, IDB> create) => Implementations[type] = create;

    /// <summary>A new object for a configured database, the default one when no name is given.</summary>
    public static IDB Get(string? name = null)
    {
        name ??= _defaultDatabase;
        return Configs.TryGetValue(name, out var config)
            ? Get(config.Type, config.Source)
            : throw new ArgumentException("Database '" + name + "' not defined");
    }

    public static IDB Get(string type, string source) =>
        Implementations.TryGetValue(type, out var create) ? create(source) : throw new ArgumentException("Unknown database type " + type);

    public static IDB Get(int serverId) => Get("mysql" + serverId);
}
