using System.Linq;
using System.Text.RegularExpressions;

namespace Orvanta.ProtoGen;

/// <summary>Turns a text form of the schema into the C# expression that fills it.</summary>
/// <remarks>
/// {Name} is a field's value: a list's elements joined by commas, of bytes only their number. {Name|;} joins by another
/// separator, {Name.Count} and {Name.Length} tell a size, {Name.Field} looks into a message.
/// </remarks>
internal static class TextForm
{
    private static readonly Regex s_placeholders = new(@"\{\{|\}\}|\{(?<path>[\w.]+)(?:\|(?<separator>[^}]*))?\}");

    public static string Expression(MessageDeclaration message)
    {
        string text = message.TextForm!.Replace("\"", "\\\"");
        return "$\""
            + s_placeholders.Replace(
                text,
                match =>
                    match.Groups["path"] is { Success: true } path
                        ? "{" + Value(message, path.Value.Split('.'), match.Groups["separator"]) + "}"
                        : match.Value
            )
            + "\"";
    }

    private static string Value(MessageDeclaration message, string[] path, Group separator)
    {
        string access = "_" + path[0];
        Field field = Find(message, path[0]);
        foreach (string name in path.Skip(1))
        {
            access += "?." + name;
            if (name is "Count" or "Length")
                return $"({access} ?? 0)";
            field = Find(field.Target as MessageDeclaration ?? message, name);
        }
        if (field.Repeated)
            return Joined(field, access, separator.Success ? separator.Value : ",");
        if (field.Kind == FieldKind.Bytes)
            return $"({access}?.Length ?? 0)";
        return path.Length > 1 && !field.Kind.IsReference ? $"({access} ?? default)" : access;
    }

    private static string Joined(Field field, string access, string separator)
    {
        if (field.Kind == FieldKind.Bytes)
            access += "?.ConvertAll(item => $\"byte[{item?.Length ?? 0}]\")";
        return $"string.Join(\"{separator}\", {access} ?? [])";
    }

    private static Field Find(MessageDeclaration message, string name) =>
        message.Fields.FirstOrDefault(f => f.Name == name)
        ?? throw new SchemaException(message.Line, $"the text form of '{message.Name}' names '{name}', which is no field");
}
