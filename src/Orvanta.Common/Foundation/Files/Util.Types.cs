namespace Orvanta.Common;

public static partial class Util
{
    /// <summary>The type of a full name, of this library or of .NET's core.</summary>
    public static Type? GetType(string? name) =>
        string.IsNullOrEmpty(name) ? null : typeof(Util).Assembly.GetType(name) ?? typeof(object).Assembly.GetType(name);

    /// <summary>The type of a full name, or of a short name in the first of the namespaces that has it.</summary>
    public static Type? GetType(string? name, IEnumerable<string> namespaces)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        Type? type = GetType(name) ?? namespaces.Select(prefix => GetType(prefix + "." + name)).FirstOrDefault(found => found is not null);
        if (type is null)
            Log.Default.ErrorFormat("Failed to get class {0}\n{1}", name, Environment.StackTrace);
        return type;
    }
}
