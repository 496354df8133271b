using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Orvanta.Common.proto;

namespace Orvanta.Common.Net.Service;

/// <summary>Checks a request's body against its method's limits.</summary>
internal sealed class RequestCheck(RequestLimitsAttribute limits)
{
    private readonly ConcurrentDictionary<Type, FieldInfo[]> _fields = new();

    public bool Allows(object? value) =>
        value switch
        {
            string text => text.Length <= limits.Text,
            byte[] bytes => bytes.Length <= limits.Bytes,
            IList list => list.Count <= limits.List && list.Cast<object>().All(Allows),
            WireMessage message => _fields.GetOrAdd(message.GetType(), FieldsOf).All(field => Allows(field.GetValue(message))),
            _ => true,
        };

    /// <summary>Fields rather than properties: some properties of messages are computed, and parse what they are given.</summary>
    private static FieldInfo[] FieldsOf(Type message) =>
        Array.FindAll(message.GetFields(BindingFlags.NonPublic | BindingFlags.Instance), field => !field.FieldType.IsValueType);
}
