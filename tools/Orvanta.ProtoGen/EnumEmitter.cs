/*
 * Writes the C# for one schema enumeration in two pieces: Declare emits the enum itself, Check a
 * companion class that tests and converts its numbers. The generated Number and Member both go
 * through Has, whose pattern comes from Ranges, so writing and reading refuse the same undeclared
 * values.
 */
using System.Collections.Generic;
using System.Linq;

namespace Orvanta.ProtoGen;

internal static class EnumEmitter
{
    public static void Declare(CodeText code, EnumDeclaration declaration)
    {
        code.Summary(declaration.Comment).Line("public enum " + declaration.Name).Line("{");
        foreach (EnumMember member in declaration.Members)
            code.Summary(member.Comment).Line($"{member.Name} = {member.Value},");
        code.Line("}").Line();
    }

    /// <summary>Only declared members may travel, in either direction.</summary>
    public static void Check(CodeText code, EnumDeclaration declaration)
    {
        string name = "\"Orvanta.Common.proto." + declaration.Path + "\"";
        code.Line($"internal static class {declaration.Wire}")
            .Line("{")
            .Line($"public static bool Has(int value) => value is {string.Join(" or ", Ranges(declaration))};")
            .Line()
            .Line($"public static int Number({declaration.Path} value, MessageWriter writer) =>")
            .Line($"    Has((int)value) ? (int)value : throw writer.NoSuchMember({name}, (int)value);")
            .Line()
            .Line($"public static {declaration.Path} Member(int value) =>")
            .Line($"    Has(value) ? ({declaration.Path})value : throw MessageReader.NoSuchMember({name}, value);")
            .Line("}")
            .Line();
    }

    /// <summary>
    /// Folds the sorted values into runs to keep the pattern short: 0, 1, 2 and 5 give (&gt;= 0 and
    /// &lt;= 2) or 5. Distinct is needed because two members may share a value, and a repeat would
    /// break a run.
    /// </summary>
    private static IEnumerable<string> Ranges(EnumDeclaration declaration)
    {
        var values = declaration.Members.Select(m => m.Value).Distinct().OrderBy(v => v).ToList();
        for (int first = 0; first < values.Count; )
        {
            int last = first;
            while (last + 1 < values.Count && values[last + 1] == values[last] + 1)
                last++;
            yield return first == last ? values[first].ToString() : $"(>= {values[first]} and <= {values[last]})";
            first = last + 1;
        }
    }
}
