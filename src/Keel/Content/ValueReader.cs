/*
 * Read chooses a way by the field's type, in a fixed order: references, lists, templates, assets
 * and last plain values. ReadList calls Read again for each item, so a list can hold whatever a
 * single field can. References are looked up among NodePlans and the result points to a plan, not
 * to a live node. ReadPlain needs neither assets nor plans and only returns null for text that
 * doesn't fit; Read puts the failure into words.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Keel;

/// <summary>Turns the text of a setting into a value of the field's type.</summary>
internal sealed class ValueReader(Assets assets)
{
    /// <summary>
    /// Keeps the reading of numbers independent of the machine's language: "1.5" has a point
    /// everywhere.
    /// </summary>
    private static readonly CultureInfo s_culture = CultureInfo.InvariantCulture;

    /// <summary>The value, or null with a message that begins with what the text is not.</summary>
    public IPlannedValue? Read(Type type, string raw, NodePlan at, NodePlan top, out string? problem)
    {
        problem = null;
        // A float? field is read just like a float.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(Node) || typeof(Component).IsAssignableFrom(type))
            return ReadReference(type, raw, at, top, out problem);
        // Must come before the test for interfaces: IReadOnlyList<T> and its kin are interfaces
        // too and would be taken for references to a component.
        if (ElementOf(type) is { } element)
            return ReadList(type, element, raw, at, top, out problem);
        // Other interfaces stand for a component that implements them.
        if (type.IsInterface)
            return ReadReference(type, raw, at, top, out problem);

        string text = TreeReader.Unquote(raw);
        // A template in the node plans wins over an asset of the same name. If the path leads to
        // no node, or to one that is no template, the search goes on below.
        if (type == typeof(Template) && at.Resolve(text, top)?.AsTemplate is { } inner)
            return new Constant(inner);
        if (assets.CanGet(type))
        {
            if (assets.TryGet(type, text, out problem) is { } asset)
                return new Constant(asset);
            // Keeps the message of TryGet if it gave one, as that knows the cause better.
            problem ??= $"there is no {type.Name} '{text}'";
            return null;
        }
        object? value = ReadPlain(type, text);
        if (value is null)
            problem = $"'{text}' is no {Describe(type)}";
        return value is null ? null : new Constant(value);
    }

    /// <summary>Numbers, switches, texts, vectors and other plain values; null if the text doesn't fit.</summary>
    public static object? ReadPlain(Type type, string text)
    {
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return ReadSwitch(text);
        // Enum.TryParse joins flags at commas, so "A|B" is turned into "A,B" first.
        if (type.IsEnum)
            return Enum.TryParse(type, text.Replace('|', ','), ignoreCase: true, out object? member) ? member : null;
        if (type == typeof(Color))
            return Color.TryParse(text, out Color color) ? color : null;
        if (type == typeof(Vector2))
            return ReadNumbers(text, 2) is { } v ? new Vector2(v[0], v[1]) : null;
        if (type == typeof(Vector3))
            return ReadNumbers(text, 3) is { } v ? new Vector3(v[0], v[1], v[2]) : null;
        if (type == typeof(Vector4))
            return ReadNumbers(text, 4) is { } v ? new Vector4(v[0], v[1], v[2], v[3]) : null;
        // Written as three angles, with the short forms of a Vector3: "0,90" means the angles 0,
        // 90, 0.
        if (type == typeof(Quaternion))
            return ReadPlain(typeof(Vector3), text) is Vector3 angles ? Angles.ToRotation(angles) : null;
        return ReadParsable(type, text);
    }

    private static object? ReadSwitch(string text) =>
        text.ToLowerInvariant() switch
        {
            "on" or "true" or "yes" => true,
            "off" or "false" or "no" => false,
            _ => null,
        };

    /// <summary>One number stands for all parts, and missing last parts are 0.</summary>
    private static float[]? ReadNumbers(string text, int count)
    {
        string[] parts = text.Split(',');
        // For three numbers, "2" gives 2, 2, 2 and "1,2" gives 1, 2, 0, but "1,2,3,4" is refused.
        // An empty part, as in "1,,3", fails in the loop.
        if (parts.Length > count)
            return null;
        float[] numbers = new float[count];
        for (int i = 0; i < parts.Length; i++)
            if (!float.TryParse(parts[i], NumberStyles.Float, s_culture, out numbers[i]))
                return null;
        if (parts.Length == 1)
            Array.Fill(numbers, numbers[0]);
        return numbers;
    }

    private static object? ReadParsable(Type type, string text)
    {
        // MakeGenericMethod throws for a type that breaks the constraint of Parse, so other types
        // have to leave here.
        if (!Array.Exists(type.GetInterfaces(), i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IParsable<>)))
            return null;
        // TryParse is a static member of the type, which is known only at run time. Closing the
        // generic Parse over that type by reflection is what makes the call possible.
        MethodInfo parse = typeof(ValueReader).GetMethod(nameof(Parse), BindingFlags.Static | BindingFlags.NonPublic)!;
        return parse.MakeGenericMethod(type).Invoke(null, [text]);
    }

    private static object? Parse<T>(string text)
        where T : IParsable<T> => T.TryParse(text, s_culture, out T? value) ? value : null;

    private static IPlannedValue? ReadReference(Type type, string raw, NodePlan at, NodePlan top, out string? problem)
    {
        string path = TreeReader.Unquote(raw);
        problem = null;
        if (at.Resolve(path, top) is not { } node)
        {
            problem = $"there is no node '{path}' near here";
            return null;
        }
        // Refused whatever the type, before any component is looked for: a reference has to lead
        // to a node that isn't a template.
        if (node.AsTemplate is not null)
        {
            problem = $"'{path}' is a template: only a field of the type Template can name it";
            return null;
        }
        if (type == typeof(Node))
            return new NodeReference(node);
        // If several components fit, the first in the node's list is taken.
        ComponentPlan? component = node.Components.Find(c => type.IsAssignableFrom(c.Class.Type));
        if (component is not null)
            return new ComponentReference(component);
        problem = $"'{path}' has no {type.Name}";
        return null;
    }

    private IPlannedValue? ReadList(Type type, Type element, string raw, NodePlan at, NodePlan top, out string? problem)
    {
        problem = null;
        // Vectors have commas inside, so their lists are parted by semicolons: "1,2;3,4" is two
        // Vector2.
        char separator = element == typeof(Vector2) || element == typeof(Vector3) || element == typeof(Vector4) ? ';' : ',';
        var items = new List<IPlannedValue>();
        foreach (string item in Split(raw, separator))
        {
            // The first bad item fails the whole list, and its message becomes that of the list.
            if (Read(element, item, at, top, out problem) is not { } value)
                return null;
            items.Add(value);
        }
        return new PlannedList(element, type.IsArray, [.. items]);
    }

    private static Type? ElementOf(Type type)
    {
        // Gives the item type of arrays and of the four generic types below; null sends any other
        // type on through Read as a single value.
        if (type.IsArray)
            return type.GetElementType();
        if (!type.IsGenericType)
            return null;
        Type[] lists = [typeof(List<>), typeof(IReadOnlyList<>), typeof(IList<>), typeof(IEnumerable<>)];
        return lists.Contains(type.GetGenericTypeDefinition()) ? type.GetGenericArguments()[0] : null;
    }

    /// <summary>
    /// Cuts only outside quotes and leaves the quotes in place, because Read unquotes each item
    /// itself: "a,b",c gives "a,b" still quoted, then c. Items aren't trimmed, and an empty text
    /// yields one empty item.
    /// </summary>
    private static IEnumerable<string> Split(string raw, char separator)
    {
        int start = 0;
        bool quoted = false;
        for (int i = 0; i < raw.Length; i++)
        {
            if (raw[i] == '"')
                quoted = !quoted;
            if (quoted || raw[i] != separator)
                continue;
            yield return raw[start..i];
            start = i + 1;
        }
        yield return raw[start..];
    }

    public static string Describe(Type type)
    {
        if (type.IsEnum)
            return $"{type.Name} ({string.Join(", ", Enum.GetNames(type))})";
        // bool is a primitive type as well, so it has to be asked for before IsPrimitive.
        return type == typeof(bool) ? "switch (on, off)"
            : type == typeof(Color) ? "colour (#RRGGBB or #RRGGBBAA)"
            : type.IsPrimitive ? "number of that kind"
            : type.Name;
    }
}
