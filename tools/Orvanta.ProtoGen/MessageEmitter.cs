/*
 * Writes the C# class for one schema message. Emit calls its helpers in turn, and each appends to
 * the same CodeText, so the order of the calls is the order of the generated members. The
 * generated writer, reader and copy work on the backing fields, an underscore before the schema
 * name, which EmitProperty must declare just as the others spell them. Field targets must be
 * resolved beforehand, since kinds and C# types derive from them.
 */
using System.Linq;

namespace Orvanta.ProtoGen;

internal static class MessageEmitter
{
    public static void Emit(CodeText code, MessageDeclaration message)
    {
        string? refusal = Refusal(message);
        code.Summary(message.Comment)
            .Line($"public sealed partial class {message.Name} : WireMessage{(refusal is null ? "" : ", IRefusable")}")
            .Line("{");
        if (refusal is not null)
            code.Line($"string? IRefusable.Refusal => {refusal};").Line();
        foreach (EnumDeclaration declaration in message.Enums)
            EnumEmitter.Declare(code, declaration);
        foreach (Field field in message.Fields)
            EmitProperty(code, field);
        if (message.TextForm is not null)
            code.Line($"public override string ToString() => {TextForm.Expression(message)};").Line();
        EmitWriter(code, message);
        EmitReader(code, message);
        EmitCopy(code, message);
        code.Line("}").Line();
    }

    /// <summary>The expression for the reason of a refusal; null for a message that cannot refuse.</summary>
    private static string? Refusal(MessageDeclaration message) =>
        message.Fields.Find(field => field.Name == "Error" && !field.Repeated) switch
        {
            { Type: "string" } when message.Fields.Any(field => field is { Name: "Success", Type: "bool" }) =>
                "Success ? null : Error ?? \"\"",
            { Target: EnumDeclaration errors } when errors.Members.Find(member => member.Name is "None" or "ErrorNone") is { } none =>
                $"Error == {errors.Path}.{none.Name} ? null : Error.ToString()",
            _ => null,
        };

    private static void EmitProperty(CodeText code, Field field)
    {
        string type = field.CSharpType;
        if (field.Repeated)
        {
            // The getter creates the list on first access; until then the backing field can be
            // null, which the generated writer checks.
            code.Line($"private global::System.Collections.Generic.List<{type}>? _{field.Name};")
                .Summary(field.Comment)
                .Line($"public global::System.Collections.Generic.List<{type}> {Identifier(field.Name)} => _{field.Name} ??= [];")
                .Line();
            return;
        }
        // Texts, bytes and messages without a default can be absent and so become nullable;
        // numbers, flags and enums keep the plain type.
        if (field.Kind.IsReference && field.Default is null)
            type += "?";
        string start = field.Default is null ? "" : " = " + Literal(field);
        code.Line($"private {type} _{field.Name}{start};")
            .Summary(field.Comment)
            .Line($"public {type} {Identifier(field.Name)} {{ get => _{field.Name}; set => _{field.Name} = value; }}")
            .Line();
    }

    private static void EmitWriter(CodeText code, MessageDeclaration message)
    {
        code.Line("internal override void WriteFields(MessageWriter writer)").Line("{");
        // Fields go out by ascending number, whatever their order in the schema.
        foreach (Field field in message.Fields.OrderBy(f => f.Number))
        {
            // The tag joins field number and wire type: a string as field 3 gives 3 << 3 | 2 = 26,
            // an int32 as field 1 gives 8.
            int tag = field.Number << 3 | field.Kind.WireNumber;
            if (field.Repeated)
            {
                code.Line($"if (_{field.Name} != null)")
                    .Line("{")
                    .Line($"foreach (var value in _{field.Name})")
                    .Line($"    writer.{field.Kind.Method}{(field.Kind.IsReference ? "Element" : "")}({tag}, {WireValue(field, "value")});")
                    .Line("}");
                continue;
            }
            // A field equal to its default is left out, which works because the reading side
            // starts from the same initial value. Without a default the writer method is called
            // unconditionally.
            if (field.Default is not null)
                code.Line($"if (_{field.Name} != {Literal(field)})");
            code.Line(
                $"{(field.Default is not null ? "    " : "")}writer.{field.Kind.Method}({tag}, {WireValue(field, "_" + field.Name)});"
            );
        }
        code.Line("WriteUnknown(writer);").Line("}").Line();
    }

    private static void EmitReader(CodeText code, MessageDeclaration message)
    {
        code.Line("internal override void ReadFields(ref MessageReader reader)")
            .Line("{")
            .Line("while (reader.Next())")
            .Line("{")
            .Line("switch (reader.Field)")
            .Line("{");
        foreach (Field field in message.Fields)
        {
            code.Line($"case {field.Number}:");
            if (field.Repeated)
            {
                // The case bodies share the scope of one switch, so the field number keeps the
                // names of the local lists apart.
                code.Line($"    var list{field.Number} = reader.List(ref _{field.Name}, WireType.{field.Kind.WireType});")
                    .Line("    while (reader.More())")
                    .Line($"        list{field.Number}.Add({ReadValue(field)});");
            }
            else if (field.Kind == FieldKind.Message)
                code.Line($"    reader.Message(_{field.Name} ??= new());");
            else if (field.Kind == FieldKind.Bytes)
                code.Line($"    _{field.Name} = reader.Bytes(_{field.Name});");
            else
                code.Line($"    _{field.Name} = {ReadValue(field)};");
            code.Line("    break;");
        }
        code.Line("default:").Line("    KeepUnknown(ref reader);").Line("    break;").Line("}").Line("}").Line("}");
    }

    private static void EmitCopy(CodeText code, MessageDeclaration message)
    {
        code.Line().Line("public override void Become(WireMessage other)").Line("{").Line("base.Become(other);");
        // Plain assignment copies references: afterwards both objects share their lists, nested
        // messages and byte arrays.
        foreach (Field field in message.Fields)
            code.Line($"_{field.Name} = (({message.Name})other)._{field.Name};");
        code.Line("}");
    }

    private static string WireValue(Field field, string value) =>
        field.Target is EnumDeclaration e ? $"{e.Wire}.Number({value}, writer)" : value;

    /// <summary>
    /// Enum numbers pass the generated check. A message arrives here only as an element of a list,
    /// hence the new object; EmitReader reads a single one into the object already held.
    /// </summary>
    private static string ReadValue(Field field) =>
        field.Target switch
        {
            EnumDeclaration e => $"{e.Wire}.Member(reader.Int32())",
            MessageDeclaration m => $"reader.Message(new {m.Name}())",
            _ => $"reader.{field.Kind.Method}()",
        };

    /// <summary>
    /// The default is pasted as it stands, so it must already be valid C#. Only float needs a
    /// suffix: 0.5 would be a double, 0.5f is not.
    /// </summary>
    private static string Literal(Field field) => field.Type == "float" ? field.Default + "f" : field.Default!;

    /// <summary>
    /// C# keywords begin with a lower-case letter, and the @ lets such a name, say event, stand as
    /// an identifier.
    /// </summary>
    private static string Identifier(string name) => char.IsLower(name[0]) ? "@" + name : name;
}
