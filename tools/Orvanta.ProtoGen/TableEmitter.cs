/*
 * Writes the part of ProtobufSerializer whose ListTypes method returns one entry for each message
 * and enum of the given files. Messages come first, sorted by name without regard to case, each
 * followed by its nested enums; the top-level enums follow in file order.
 */
using System;
using System.Collections.Generic;
using System.Linq;

namespace Orvanta.ProtoGen;

/// <summary>The table of all types, by which the codec finds one by name or class.</summary>
internal static class TableEmitter
{
    public static string Emit(IReadOnlyList<SchemaFile> files)
    {
        var code = new CodeText();
        code.Line("public sealed partial class ProtobufSerializer").Line("{").Line("private static KnownType[] ListTypes() =>").Line("[");
        foreach (var message in files.SelectMany(f => f.Messages).OrderBy(m => m.Name, StringComparer.OrdinalIgnoreCase))
        {
            code.Line($"    new KnownMessage(typeof({message.Name}), static () => new {message.Name}()),");
            foreach (var nested in message.Enums)
                Add(nested);
        }
        foreach (var declaration in files.SelectMany(f => f.Enums))
            Add(declaration);
        return code.Line("];").Line("}").ToString();

        // The entry holds the Has method itself as a delegate, not the result of a call.
        void Add(EnumDeclaration e) => code.Line($"    new KnownEnum(typeof({e.Path}), {e.Wire}.Has),");
    }
}
