using System.Text.Json.Nodes;

namespace Ostrel.Rules.Catalogue;

internal static class Rows
{
    /// <summary>A column of text; empty for a NULL.</summary>
    public static string Text(this IRow row, string column) => row.GetString(column) ?? "";

    /// <summary>A column that holds a JSON array; empty for anything else.</summary>
    public static JsonArray Elements(this IRow row, string column) =>
        row.Text(column) is { Length: > 0 } text && Json.Parse(text) is JsonArray elements ? elements : [];

    public static List<PlayerItem> Items(this IRow row, string column) => Util.DeserializeItems(row.GetString(column));

    /// <summary>What another table refers to.</summary>
    /// <exception cref="FormatException">There is nothing of that id.</exception>
    public static T Get<T>(this IReadOnlyDictionary<long, T> table, long id) =>
        table.TryGetValue(id, out T? record) ? record : throw new FormatException($"no {typeof(T).Name} has the id {id}");
}
