/*
 * Builds test messages by reflection, so that new types and fields are filled without changes
 * here. Fill sets the private fields of a message through Value and List, which call Fill again
 * for nested messages, with the depth passed along to end the recursion. The values all come from
 * one random generator, so the order of the draws is part of what a seed means.
 */
using System.Collections;
using System.Reflection;
using System.Text;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Proto;

/// <summary>Fills messages with valid values of every kind, the same for the same seed.</summary>
internal sealed class RandomMessages(int seed)
{
    private const int Deepest = 4;
    /// <summary>
    /// Holds an empty text, characters of several bytes, and one text whose length of 300 needs two
    /// bytes.
    /// </summary>
    private static readonly string[] s_texts = ["", "a", "CN", "战舰世界", "🚢 ahoy", new('x', 300)];

    private readonly Random _random = new(seed);

    public WireMessage Fill(WireMessage message, int depth = 0)
    {
        foreach (FieldInfo field in FieldsOf(message.GetType()))
        {
            // A generic type is taken to be a list; one time in three it is left as the
            // constructor made it.
            if (!field.FieldType.IsGenericType)
                field.SetValue(message, Value(field.FieldType, depth));
            else if (_random.Next(3) > 0)
                field.SetValue(message, List(field.FieldType, depth));
        }
        return message;
    }

    /// <summary>The fields that travel; other state of a class has names of other forms.</summary>
    public static IEnumerable<FieldInfo> FieldsOf(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic).Where(field => field.Name[0] == '_' && field.DeclaringType == type);

    private IList List(Type type, int depth)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        Type element = type.GetGenericArguments()[0];
        // At the deepest level lists stay empty; elsewhere they get up to four elements, none of
        // them null, because the codec can't write a missing element.
        for (int left = depth < Deepest ? _random.Next(5) : 0; left > 0; left--)
            list.Add(Value(element, depth, canBeAbsent: false));
        return list;
    }

    private object? Value(Type type, int depth, bool canBeAbsent = true)
    {
        // From the deepest level on, references are null, which ends types that contain
        // themselves.
        if (canBeAbsent && !type.IsValueType && (_random.Next(3) == 0 || depth >= Deepest))
            return null;
        // Must come before the type codes, since an enumeration reports the code of its underlying
        // number and would get undeclared values.
        if (type.IsEnum)
            return Pick(Enum.GetValues(type).Cast<object>().ToArray());
        if (type.IsSubclassOf(typeof(WireMessage)))
            return Fill((WireMessage)Activator.CreateInstance(type)!, depth + 1);
        // The random shift spreads the sizes, so that short and long encodings both occur: a shift
        // of 56 leaves -128 to 127.
        long bits = _random.NextInt64(long.MinValue, long.MaxValue) >> _random.Next(64);
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => bits % 2 == 0,
            TypeCode.Int32 => (int)bits,
            TypeCode.Int64 => bits,
            TypeCode.UInt64 => (ulong)bits,
            TypeCode.Single => (float)_random.NextDouble() - 0.5f,
            TypeCode.Double => bits * 0.25,
            TypeCode.String => Pick(s_texts),
            _ => Encoding.UTF8.GetBytes(Pick(s_texts)),
        };
    }

    private T Pick<T>(T[] values) => values[_random.Next(values.Length)];
}
