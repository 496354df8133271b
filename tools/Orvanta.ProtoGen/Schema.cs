using System.Collections.Generic;
using System.Linq;

namespace Orvanta.ProtoGen;

/// <summary>What the schema files declare, as the emitters need it.</summary>
internal abstract class Declaration(string name, string comment, SourceLine line)
{
    public string Name { get; } = name;
    public string Comment { get; } = comment;
    public SourceLine Line { get; } = line;
}

internal sealed class EnumDeclaration(string name, string? owner, string comment, SourceLine line) : Declaration(name, comment, line)
{
    public List<EnumMember> Members { get; } = [];

    /// <summary>The enumeration's name as code writes it: a nested one stands behind its message.</summary>
    public string Path { get; } = owner is null ? name : owner + "." + name;

    /// <summary>The class of its generated checks.</summary>
    public string Wire => Path.Replace(".", "_") + "Wire";
}

internal sealed class EnumMember(string name, int value, string comment, SourceLine line) : Declaration(name, comment, line)
{
    public int Value { get; } = value;
}

internal sealed class MessageDeclaration(string name, string comment, SourceLine line) : Declaration(name, comment, line)
{
    public List<Field> Fields { get; } = [];
    public List<EnumDeclaration> Enums { get; } = [];

    /// <summary>Null when the message shows its class name, or has a text form written by hand.</summary>
    public string? TextForm { get; set; }
}

internal sealed class Field(string type, string name, int number, bool repeated, string? defaultValue, string comment, SourceLine line)
    : Declaration(name, comment, line)
{
    public string Type { get; } = type;
    public int Number { get; } = number;
    public bool Repeated { get; } = repeated;
    public string? Default { get; } = defaultValue;

    /// <summary>Set once all files are read; null for numbers, texts and bytes.</summary>
    public Declaration? Target { get; set; }

    public FieldKind Kind =>
        Target switch
        {
            MessageDeclaration => FieldKind.Message,
            EnumDeclaration => FieldKind.Enum,
            _ => FieldKind.Named[Type],
        };

    public string CSharpType => Target is EnumDeclaration e ? e.Path : Target?.Name ?? Kind.CSharpType;
}

internal sealed class SchemaFile(string path)
{
    public string Path { get; } = path;
    public List<MessageDeclaration> Messages { get; } = [];
    public List<EnumDeclaration> Enums { get; } = [];
    public IEnumerable<EnumDeclaration> AllEnums => Enums.Concat(Messages.SelectMany(m => m.Enums));
}
