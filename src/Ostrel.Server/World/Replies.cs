using System.Collections.Concurrent;
using System.Reflection;
using Orvanta.Common.proto;

namespace Ostrel.Server.World;

/// <summary>Makes replies that say no, and replies without content, of any kind that the command table names.</summary>
public static class Replies
{
    /// <summary>The error where an enumeration has no member for the reason.</summary>
    private static readonly string[] s_failures = ["Failed", nameof(CommonErrorCode.SystemError)];

    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> s_enumProperties = new();

    /// <summary>A valid reply that holds nothing: no entries, no success.</summary>
    public static object? Empty(Type? type)
    {
        if (type is null)
            return null;
        if (type == typeof(string))
            return "";
        if (!type.IsAssignableTo(typeof(WireMessage)))
            return Activator.CreateInstance(type);
        object reply = Activator.CreateInstance(type)!;
        foreach (PropertyInfo property in s_enumProperties.GetOrAdd(type, FindEnums))
        {
            if (!Enum.IsDefined(property.PropertyType, property.GetValue(reply)!))
                property.SetValue(reply, Enum.GetValues(property.PropertyType).GetValue(0));
        }
        return reply;
    }

    /// <summary>A reply that says why something was not done; an empty one where the reply has no field for it.</summary>
    public static object? Refusing(Type? type, string reason)
    {
        object? reply = Empty(type);
        if (type?.GetProperty("Error") is not { } error)
            return reply;
        if (error.PropertyType == typeof(string))
            error.SetValue(reply, reason);
        else if (error.PropertyType.IsEnum)
            error.SetValue(reply, Member(error.PropertyType, reason));
        return reply;
    }

    public static T Refusing<T>(string reason) => (T)Refusing(typeof(T), reason)!;

    private static object Member(Type errors, string reason) =>
        Enum.TryParse(errors, reason, out object? member)
            ? member!
            : Enum.Parse(errors, s_failures.FirstOrDefault(name => Enum.IsDefined(errors, name)) ?? Enum.GetNames(errors)[^1]);

    private static PropertyInfo[] FindEnums(Type type) =>
        [.. type.GetProperties().Where(property => property.PropertyType.IsEnum && property.CanWrite)];
}
