namespace Ostrel.Client.Hub;

/// <summary>A feature, and the rank that opens it.</summary>
/// <param name="Name">Key of the name's text.</param>
public sealed record UnlockItem(long Level, string keyName, string Name)
{
    private static readonly FromTables<List<UnlockItem>> s_all = new(() =>
        [
            .. GameTables
                .Rows("SelectFeatures")
                .Select(row => new UnlockItem(row.GetInt("rank_id"), row.GetString("keyname")!, row.GetString("name") ?? "")),
        ]
    );

    /// <summary>What a rank opens, or null.</summary>
    public static UnlockItem? At(long level) => s_all.Value.Find(feature => feature.Level == level);

    /// <summary>The sprite of a feature.</summary>
    public static string IconOf(string keyName) => $"Feature_{keyName}";
}
