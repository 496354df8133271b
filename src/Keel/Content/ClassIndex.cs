using System.Reflection;

namespace Keel;

/// <summary>
/// All subclasses of one class in the program, by name. Two of the same name are distinguished by the front of their full name.
/// </summary>
internal sealed class ClassIndex(Type baseClass, Func<Type, string> fullName)
{
    private readonly Lock _lock = new();
    private readonly HashSet<Assembly> _seen = [];
    private readonly Dictionary<string, List<Type>> _byName = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Null if there is no class of that name, and null with a message if there is more than one.</summary>
    public Type? Find(string name, out string? problem)
    {
        lock (_lock)
        {
            List<Type> found = Match(name);
            if (found.Count == 0 && LookAround())
                found = Match(name);
            problem = found.Count > 1 ? $"'{name}' may be {found[0].FullName} or {found[1].FullName}" : null;
            return found.Count == 1 ? found[0] : null;
        }
    }

    private List<Type> Match(string name)
    {
        if (!_byName.TryGetValue(name[(name.LastIndexOf('.') + 1)..], out List<Type>? sameName))
            return [];
        if (!name.Contains('.'))
            return sameName;
        return sameName.FindAll(t => ("." + fullName(t)).EndsWith("." + name, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Takes in assemblies that were loaded since; false if there are none.</summary>
    private bool LookAround()
    {
        Assembly keel = baseClass.Assembly;
        bool any = false;
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (assembly.IsDynamic || !_seen.Add(assembly))
                continue;
            bool usesKeel = Array.Exists(assembly.GetReferencedAssemblies(), r => r.Name == keel.GetName().Name);
            if (assembly != keel && !usesKeel)
                continue;
            any = true;
            foreach (Type type in assembly.GetTypes())
            {
                if (!type.IsSubclassOf(baseClass) || type.IsGenericTypeDefinition)
                    continue;
                if (!_byName.TryGetValue(type.Name, out List<Type>? sameName))
                    _byName.Add(type.Name, sameName = []);
                sameName.Add(type);
            }
        }
        return any;
    }
}
