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
    private static readonly Regex Placeholders = new(@"\{\{|\}\}|\{(?<field>\w+)(?:\.(?<part>\w+))?(?:\|(?<separator>[^}]*))?\}");

    public static string Expression(MessageDeclaration message)
    {
        var text = message.TextForm!.Replace("\"", "\\\"");
        return "$\"" + Placeholders.Replace(text, match =>
            match.Groups["field"].Success ? "{" + Value(message, match) + "}" : match.Value) + "\"";
    }

    private static string Value(MessageDeclaration message, Match match)
    {
        var name = match.Groups["field"].Value;
        var field = message.Fields.FirstOrDefault(f => f.Name == name)
            ?? throw new SchemaException(message.Line, $"the text form names '{name}', which is no field");
        var part = match.Groups["part"].Value;
        if (part is "Count" or "Length" || (field.Kind == FieldKind.Bytes && !field.Repeated))
            return $"(_{name}?.{(field.Repeated ? "Count" : "Length")} ?? 0)";
        if (part.Length > 0)
            return $"_{name}?.{part}";
        if (!field.Repeated)
            return "_" + name;
        var separator = match.Groups["separator"] is { Success: true } given ? given.Value : ",";
        var values = field.Kind == FieldKind.Bytes ? $"_{name}?.ConvertAll(item => $\"byte[{{item?.Length ?? 0}}]\")" : "_" + name;
        return $"string.Join(\"{separator}\", {values} ?? [])";
    }
}
