using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Orvanta.Common;

/// <summary>The names and values that a caller hands in as a map by text or as a record made on the spot.</summary>
internal static class NamedValues
{
    [ProcessWide("A cache of reflection results")]
    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> s_members = new();

    /// <returns>Null when the object is neither.</returns>
    public static IEnumerable<KeyValuePair<string, object?>>? Of(object values) =>
        values switch
        {
            IDictionary map => Entries(map),
            _ when Util.IsAnonymousType(values.GetType()) => s_members
                .GetOrAdd(values.GetType(), static type => type.GetProperties())
                .Select(member => KeyValuePair.Create(member.Name, member.GetValue(values))),
            _ => null,
        };

    private static IEnumerable<KeyValuePair<string, object?>> Entries(IDictionary map)
    {
        foreach (DictionaryEntry entry in map)
            yield return new((string)entry.Key, entry.Value);
    }
}
