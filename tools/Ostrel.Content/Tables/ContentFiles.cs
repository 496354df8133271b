namespace Ostrel.Content.Tables;

/// <summary>The files of a content folder in an order that is the same everywhere.</summary>
public static class ContentFiles
{
    public static IOrderedEnumerable<string> In(string root, string folder, string pattern) =>
        Directory.GetFiles(Path.Combine(root, "content", folder), pattern).Order(StringComparer.Ordinal);
}
