namespace Orvanta.Common.Server;

/// <summary>The databases that a server knows by name, and the kinds they may be of.</summary>
public static class DB
{
    private const string DefaultName = "default";

    [ProcessWide("Set when a server's process starts")]
    private static readonly Dictionary<string, Func<string, IDB>> s_implementations = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Sqlite"] = source => new Sqlite(source),
    };

    [ProcessWide("Set when a server's process starts")]
    private static readonly Dictionary<string, DBConfig> s_configs = [];

    [ProcessWide("Set when a server's process starts")]
    private static string s_defaultDatabase = DefaultName;

    public static void Initialize(string type, string source) => Initialize(DefaultName, [new DBConfig(DefaultName, type, source)]);

    /// <summary>Sets all configurations anew; of several with one name the last counts.</summary>
    public static void Initialize(string defaultDatabase, IEnumerable<DBConfig> configs)
    {
        s_configs.Clear();
        s_defaultDatabase = defaultDatabase;
        foreach (DBConfig config in configs)
            AddDbConfig(config);
    }

    public static void AddDbConfig(DBConfig config) => s_configs[config.Name] = config;

    /// <summary>Makes another kind of database known.</summary>
    public static void AddImplementation(string type, Func<string, IDB> create) => s_implementations[type] = create;

    /// <summary>A new object for a configured database, the default one when no name is given.</summary>
    public static IDB Get(string? name = null)
    {
        name ??= s_defaultDatabase;
        return s_configs.TryGetValue(name, out DBConfig? config)
            ? Get(config.Type, config.Source)
            : throw new ArgumentException("Database '" + name + "' not defined");
    }

    public static IDB Get(string type, string source) =>
        s_implementations.TryGetValue(type, out Func<string, IDB>? create)
            ? create(source)
            : throw new ArgumentException("Unknown database type " + type);

    public static IDB Get(int serverId) => Get("mysql" + serverId);
}
