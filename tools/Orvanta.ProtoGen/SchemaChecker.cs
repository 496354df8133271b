/*
 * Resolves type names and validates the parsed files as one schema, throwing a SchemaException at
 * the first mistake. Link works in passes whose order matters: it collects the top-level types,
 * then sets each field's Target and checks the members message by message, and only then looks for
 * cycles, which needs the targets of all messages. Code that reads a field's Kind or C# type
 * depends on Link having run.
 */
using System;
using System.Collections.Generic;
using System.Linq;

namespace Orvanta.ProtoGen;

/// <summary>Joins the files to one schema and refuses what would not hold together on the wire.</summary>
internal static class SchemaChecker
{
    public static void Link(IReadOnlyList<SchemaFile> files)
    {
        var types = new Dictionary<string, Declaration>(StringComparer.Ordinal);
        foreach (Declaration type in files.SelectMany(f => f.Messages.Concat<Declaration>(f.Enums)))
        {
            if (types.ContainsKey(type.Name))
                throw new SchemaException(type.Line, $"type '{type.Name}' is declared twice");
            types.Add(type.Name, type);
        }
        foreach (MessageDeclaration message in files.SelectMany(f => f.Messages))
        {
            foreach (Field field in message.Fields)
                Resolve(message, field, types);
            // The check of defaults reads Target, so the message's fields must be resolved first.
            CheckMembers(message);
        }
        var checkedMessages = new HashSet<MessageDeclaration>();
        foreach (MessageDeclaration message in files.SelectMany(f => f.Messages))
            RefuseCycle(message, [], checkedMessages);
        // Only the names must differ; two members may share a value.
        foreach (EnumDeclaration declaration in files.SelectMany(f => f.AllEnums))
            RefuseTwice(declaration.Members, m => m.Name, "name");
    }

    private static void Resolve(MessageDeclaration message, Field field, Dictionary<string, Declaration> types)
    {
        if (FieldKind.Named.ContainsKey(field.Type))
            return;
        // The message's own enums win over top-level types of the same name; a dotted name is
        // tried last.
        field.Target =
            message.Enums.FirstOrDefault(e => e.Name == field.Type)
            ?? (types.TryGetValue(field.Type, out Declaration? type) ? type : NestedElsewhere(field, types));
    }

    private static Declaration NestedElsewhere(Field field, Dictionary<string, Declaration> types)
    {
        string[] parts = field.Type.Split('.');
        return
            parts.Length == 2
            && types.TryGetValue(parts[0], out Declaration? owner)
            && owner is MessageDeclaration message
            && message.Enums.FirstOrDefault(e => e.Name == parts[1]) is { } nested
            ? nested
            : throw new SchemaException(field.Line, $"type '{field.Type}' is declared nowhere");
    }

    private static void CheckMembers(MessageDeclaration message)
    {
        RefuseTwice(message.Fields, f => f.Number, "number");
        // Fields and nested enums become members of the same C# class, so their names are checked
        // together.
        RefuseTwice(message.Fields.Concat<Declaration>(message.Enums), f => f.Name, "name");
        if (message.Fields.FirstOrDefault(f => f.Number < 1) is { } low)
            throw new SchemaException(low.Line, "field numbers begin at 1");
        if (message.Fields.FirstOrDefault(f => f.Default is not null && (f.Repeated || f.Target is not null)) is { } odd)
            throw new SchemaException(odd.Line, "only a single number, flag or text can have a default");
        // C# forbids a member named like its enclosing type.
        if (message.Fields.FirstOrDefault(f => f.Name == message.Name) is { } same)
            throw new SchemaException(same.Line, "a field cannot have its message's name");
    }

    /// <summary>Readers and writers call themselves for each message within: without cycles no bytes can exhaust the stack.</summary>
    private static void RefuseCycle(MessageDeclaration message, HashSet<MessageDeclaration> outer, HashSet<MessageDeclaration> done)
    {
        // The outer set holds the path from the starting message to this one: if A has a field of
        // type B and B one of type A, the second A is refused.
        if (!outer.Add(message))
            throw new SchemaException(message.Line, $"message '{message.Name}' contains itself");
        // The done set is shared by all calls from Link, so the fields of each message are walked
        // only once.
        if (done.Add(message))
        {
            foreach (MessageDeclaration inner in message.Fields.Select(f => f.Target).OfType<MessageDeclaration>())
                RefuseCycle(inner, outer, done);
        }
        // Leaving the path allows siblings of one type: A may have two fields of type B, as only
        // nesting counts.
        outer.Remove(message);
    }

    private static void RefuseTwice<T, TKey>(IEnumerable<T> items, Func<T, TKey> key, string what)
        where T : Declaration
    {
        var seen = new HashSet<TKey>();
        foreach (T item in items)
        {
            if (!seen.Add(key(item)))
                throw new SchemaException(item.Line, $"{what} '{key(item)}' is used twice");
        }
    }
}
