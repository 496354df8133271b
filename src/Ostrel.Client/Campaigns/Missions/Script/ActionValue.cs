/*
 * Wraps a JSON node together with its name, so that a wrong value in a script is reported by the
 * name of its member. The indexer steps into an object, and the other members convert the node or
 * throw. A missing member raises no error until it is read, which lets Optional turn it into a
 * default.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Client.Campaigns;

/// <summary>A value in a script's record. Reading it as what it is not throws a <see cref="FormatException"/> that names it.</summary>
internal readonly struct ActionValue(JsonNode? node, string name)
{
    /// <summary>
    /// Null for a member that is missing or null. A value of the wrong kind is still there and
    /// throws when it is read.
    /// </summary>
    public ActionValue? Optional => node is null ? null : this;

    public string Text => node?.GetValueKind() == JsonValueKind.String ? node.ToString() : throw IsNot("a text");

    /// <summary>A number, or a text that holds one.</summary>
    public float Number => (float)Real;

    /// <summary>
    /// Cut to a whole number from the double, since a float would turn 16777217 into 16777216.
    /// </summary>
    public long Id => (long)Real;

    public Vector3 Point => Numbers() is [float x, float y, float z] ? new(x, y, z) : throw IsNot("x, y, z");

    /// <summary>A place on the water.</summary>
    public Vector3 Place => Numbers() is [float x, float z] ? new(x, 0, z) : throw IsNot("x, z");

    /// <summary>
    /// Text and number look alike after ToString, so 1.5 is read with or without quotes. The
    /// culture is fixed, so the point is the decimal sign on any machine.
    /// </summary>
    private double Real =>
        node is JsonValue && double.TryParse(node.ToString(), CultureInfo.InvariantCulture, out double value) && double.IsFinite(value)
            ? value
            : throw IsNot("a number");

    public ActionValue this[string key] => node is JsonObject members ? new(members[key], key) : throw IsNot("an object");

    /// <summary>
    /// The names are compared first because Enum.Parse would also accept digits such as "3". Case
    /// matters.
    /// </summary>
    public T Member<T>()
        where T : struct, Enum => Enum.GetNames<T>().Contains(Text) ? Enum.Parse<T>(Text) : throw IsNot($"a known {typeof(T).Name}");

    public T[] List<T>(Func<ActionValue, T> read, int atLeast = 0)
    {
        // A lambda in a struct can't capture the parameters of its primary constructor, hence the
        // copy.
        string own = name;
        return node is JsonArray items && items.Count >= atLeast
            ? [.. items.Select(item => read(new ActionValue(item, own)))]
            : throw IsNot(atLeast > 0 ? $"a list of {atLeast} or more" : "a list");
    }

    public T[] OptionalList<T>(Func<ActionValue, T> read) => node is null ? [] : List(read);

    public float[] Numbers(int atLeast = 0) => List(static item => item.Number, atLeast);

    private FormatException IsNot(string what) => new($"{name} is not {what}");
}
