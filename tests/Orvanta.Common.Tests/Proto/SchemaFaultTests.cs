/*
 * Puts one faulty line at a time into a small schema and checks that parsing or linking refuses
 * it, with the expected message and the line it blames.
 */
using Orvanta.ProtoGen;

namespace Orvanta.Common.Tests.Proto;

public class SchemaFaultTests
{
    [Theory]
    [InlineData("int32 B = 1;", 2, "number '1' is used twice")]
    [InlineData("int32 A = 2;", 2, "name 'A' is used twice")]
    [InlineData("Crate B = 2;", 2, "'Crate' is declared nowhere")]
    [InlineData("M B = 2;", 0, "message 'M' contains itself")]
    [InlineData("int32 M = 2;", 2, "cannot have its message's name")]
    [InlineData("int32 B = two;", 2, "expected a number")]
    [InlineData("int32 B = 2 // no end", 2, "expected ';'")]
    [InlineData("int32 B = 2; } message M {", 2, "type 'M' is declared twice")]
    public void Faults_are_refused_with_their_line(string line, int where, string error)
    {
        SchemaException thrown = Assert.Throws<SchemaException>(() =>
            SchemaChecker.Link([SchemaParser.Parse("m.schema", $"message M {{\nint32 A = 1;\n{line}\n}}")])
        );
        Assert.Contains(error, thrown.Message);
        Assert.Equal(where, thrown.Line.Number);
    }
}
