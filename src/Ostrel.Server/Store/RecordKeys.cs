/*
 * Maps saved classes to their keys and back, from attributes in the server's own assembly. The
 * store finds and writes rows by KeyOf, while SaveCheck uses KindOf to choose how to decode a row.
 * The constructor fills both maps together and refuses a pair that would make them disagree.
 */
using System.Reflection;

namespace Ostrel.Server.Store;

/// <summary>Which class is saved under which key.</summary>
public sealed class RecordKeys
{
    private readonly Dictionary<Type, string> _keys = [];
    private readonly Dictionary<string, Type> _kinds = [];

    /// <exception cref="InvalidOperationException">Two classes share a key, or one class has two.</exception>
    public RecordKeys(IEnumerable<(Type Kind, string Key)> declared)
    {
        foreach ((Type kind, string key) in declared)
        {
            if (!_kinds.TryAdd(key, kind))
                throw new InvalidOperationException($"{_kinds[key]} and {kind} are both saved as \"{key}\"");
            // A class listed under "a" and then "b" passes the first check and fails here.
            if (!_keys.TryAdd(kind, key))
                throw new InvalidOperationException($"{kind} is saved as both \"{_keys[kind]}\" and \"{key}\"");
        }
    }

    /// <summary>The keys that the server's own code declares.</summary>
    public static RecordKeys Declared { get; } = new(DeclaredIn(typeof(RecordKeys).Assembly));

    /// <exception cref="InvalidOperationException">The class has no key.</exception>
    public string KeyOf(Type kind) =>
        _keys.GetValueOrDefault(kind)
        ?? throw new InvalidOperationException($"{kind} cannot be saved: give it a key with [SavedAs] or [assembly: MessageSavedAs]");

    /// <summary>
    /// An unknown key gives null, and SaveCheck skips such a row.
    /// </summary>
    public Type? KindOf(string key) => _kinds.GetValueOrDefault(key);

    private static IEnumerable<(Type, string)> DeclaredIn(Assembly assembly)
    {
        foreach (Type type in assembly.GetTypes())
            if (type.GetCustomAttribute<SavedAsAttribute>() is { } saved)
                yield return (type, saved.Key);
        // Messages are declared on the assembly, as WorldChat does for TextMessages.
        foreach (MessageSavedAsAttribute saved in assembly.GetCustomAttributes<MessageSavedAsAttribute>())
            yield return (saved.Message, saved.Key);
    }
}
