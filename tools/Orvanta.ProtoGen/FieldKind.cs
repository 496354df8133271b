using System.Collections.Generic;

namespace Orvanta.ProtoGen;

/// <summary>A kind of value: its type in C#, its layout on the wire and the codec methods that carry it.</summary>
internal sealed class FieldKind(string csharpType, string wireType, string method, bool isReference = false)
{
    public static readonly FieldKind Message = new("", "Block", "Message", isReference: true);
    public static readonly FieldKind Enum = new("", "Varint", "Int32");
    public static readonly FieldKind Text = new("string", "Block", "Text", isReference: true);
    public static readonly FieldKind Bytes = new("byte[]", "Block", "Bytes", isReference: true);

    /// <summary>The kinds that the schema names by themselves.</summary>
    public static readonly IReadOnlyDictionary<string, FieldKind> Named = new Dictionary<string, FieldKind>
    {
        ["int32"] = new("int", "Varint", "Int32"),
        ["int64"] = new("long", "Varint", "Int64"),
        ["uint64"] = new("ulong", "Varint", "UInt64"),
        ["bool"] = new("bool", "Varint", "Bool"),
        ["double"] = new("double", "Fixed64", "Double"),
        ["float"] = new("float", "Fixed32", "Float"),
        ["string"] = Text,
        ["bytes"] = Bytes,
    };

    public string CSharpType { get; } = csharpType;
    public string WireType { get; } = wireType;
    public string Method { get; } = method;

    /// <summary>Such a field can be absent.</summary>
    public bool IsReference { get; } = isReference;

    public int WireNumber =>
        WireType switch
        {
            "Varint" => 0,
            "Fixed64" => 1,
            "Fixed32" => 5,
            _ => 2,
        };
}
