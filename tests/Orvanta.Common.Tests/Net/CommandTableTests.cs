/*
 * Checks the path from a command list to a lookup table: CommandList.ToXml turns tab-separated
 * lines into XML and reports bad lines through a callback, and ServiceFile makes from such XML a
 * table that is searched by full name or by number. One test runs the list kept in the repository,
 * the others small samples with deliberate mistakes.
 */
using System.Xml.Linq;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

public class CommandTableTests
{
    [Fact]
    public void The_command_list_has_no_errors()
    {
        var errors = new List<string>();
        string path = Path.Combine(Repository.Root, "content", "tables", "commands.tsv");
        var table = new ServiceFile("commands", CommandList.ToXml(File.ReadLines(path), (line, error) => errors.Add($"{line}: {error}")));
        Assert.Empty(errors);
        Assert.Equal(typeof(PlayerAuthResponse), table["Player.Auth"].OutputType);
        // The player waits behind the loading indicator for a body: every command of the client has one.
        Assert.DoesNotContain(table.Commands, command => !command.IsPush && command.OutputType is null);
    }

    [Fact]
    public void Time_outs_and_types_come_from_the_nearest_place_that_gives_them()
    {
        // Ids are hexadecimal, the service's byte before the command's: 0A and FF give 0AFF. A
        // second command FF and a second service 0A are left out, so the first use of an id
        // stands. For B.One the timeout of -1 counts as not given and the root's 5000 applies,
        // whereas the 0 of service A is a real value.
        var table = new ServiceFile(
            "test",
            XElement.Parse(
                """
                <any namespaces="System|Orvanta.Common.proto" timeout="5000">
                  <service id="0A" name="A" timeout="0">
                    <command id="FF" name="One" input="" output="Option"/>
                    <command id="1" name="Two" input="Int32" output="Missing" timeout="7"/>
                    <command id="FF" name="Again" input="" output=""/>
                  </service>
                  <service id="0A" name="Twice"><command id="2" name="X" input="" output=""/></service>
                  <service id="B" name="B"><command id="1" name="One" input="" output="" timeout="-1"/></service>
                </any>
                """
            )
        );
        // False sorts before true, so A.One comes first and the rest keep the table's order.
        Assert.Equal(
            [("[0AFF]A.One", 0L), ("[0A01]A.Two", 7L), ("[0B01]B.One", 5000L)],
            table.Commands.Select(command => (command.FullInfo, command.Timeout)).OrderBy(c => c.FullInfo != "[0AFF]A.One")
        );
        Assert.Equal((BodyType.None, typeof(Option)), (table["A.One"].InputBodyType, table["A.One"].OutputType));
        // The type Missing is not found, which leaves the command without an output body instead
        // of failing the load.
        Assert.Equal((typeof(int), BodyType.None), (table[0x0A01].InputType, table[0x0A01].OutputBodyType));
        Assert.Contains("unknown command with name a.One in file test", Assert.Throws<ArgumentException>(() => table["a.One"]).Message);
        Assert.Contains("0X0A02", Assert.Throws<ArgumentException>(() => table[0x0A02]).Message);
    }

    [Theory]
    [InlineData("0101\tA.One\tclient\tNoSuchType\t\t\t", "no type NoSuchType")]
    [InlineData("0101\tA.One\tclient\n0101\tA.Two\tclient\t\t", "0101 is taken")]
    [InlineData("0101\tA.One\tclient\t\t\t\t\n0201\tA.Two\tclient\t\t\t\t", "begin with 01")]
    [InlineData("0101\tA.One", "cells")]
    public void A_wrong_line_is_told_with_its_number(string text, string error)
    {
        string[] lines = text.Split('\n');
        var errors = new List<(int Line, string Text)>();
        CommandList.ToXml(lines, (line, message) => errors.Add((line, message)));
        // Each sample has its one bad line last, so the number of lines is also the one-based
        // number expected.
        Assert.Equal(lines.Length, Assert.Single(errors).Line);
        Assert.Contains(error, errors[0].Text);
    }
}
