using System.Reflection;

namespace Orvanta.Common;

public static partial class Util
{
    [ProcessWide("Assemblies are loaded for the whole process")]
    private static Assembly[] _typeModules = [typeof(Util).Assembly, typeof(object).Assembly];

    /// <summary>Lets <see cref="GetType(string)"/> find a module's types, such as a server's service classes.</summary>
    public static void AddTypesOf(Assembly module) => _typeModules = [.. _typeModules, module];

    /// <summary>The type of a full name in the modules known here.</summary>
    public static Type? GetType(string? name) =>
        string.IsNullOrEmpty(name) ? null : _typeModules.Select(module => module.GetType(name)).FirstOrDefault(type => type is not null);

    /// <summary>The type of a full name, or of a short name in the first of the namespaces that has it.</summary>
    public static Type? GetType(string? name, IEnumerable<string> namespaces)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        var type = GetType(name) ?? namespaces.Select(prefix => GetType(prefix + "." + name)).FirstOrDefault(found => found is not null);
        if (type is null)
            Log.Default.ErrorFormat("Failed to get class {0}\n{1}", name, Environment.StackTrace);
        return type;
    }
}
