namespace Ostrel.Rules.Catalogue;

internal static class Rows
{
    /// <summary>A column of text; empty for a NULL.</summary>
    public static string Text(this IRow row, string column) => row.GetString(column) ?? "";

    /// <summary>What another table refers to.</summary>
    /// <exception cref="FormatException">There is nothing of that id.</exception>
    public static T Get<T>(this IReadOnlyDictionary<long, T> table, long id) =>
        table.TryGetValue(id, out var record) ? record : throw new FormatException($"no {typeof(T).Name} has the id {id}");
}
