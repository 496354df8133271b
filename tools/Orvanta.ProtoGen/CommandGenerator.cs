/*
 * Runs inside the compiler as an incremental generator: for an additional file whose path ends in
 * commands.tsv, Initialize registers an output that parses the table with Read and turns its rows
 * into C# with Emit. Read yields each row with the field type already spelled out by Generic and
 * BodyType, so Emit only has to group the rows by service and write text. Rows that do not fit are
 * passed over without a diagnostic.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Orvanta.ProtoGen;

/// <summary>Makes the class Commands from the command table: a nested class for each service, a typed field for each command.</summary>
[Generator]
public sealed class CommandGenerator : IIncrementalGenerator
{
    private const int Columns = 7;
    private const string Services = "global::Orvanta.Common.Net.Service.";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        IncrementalValuesProvider<AdditionalText> tables = context.AdditionalTextsProvider.Where(file =>
            file.Path.EndsWith("commands.tsv", StringComparison.Ordinal)
        );
        context.RegisterSourceOutput(
            tables,
            (output, table) =>
                output.AddSource(
                    "Commands.g.cs",
                    SourceText.From(Emit(table.Path, table.GetText(output.CancellationToken)!), Encoding.UTF8)
                )
        );
    }

    private static string Emit(string path, SourceText table)
    {
        var code = new CodeText("Orvanta.Common");
        code.Summary("The commands of content/tables/commands.tsv.").Line("public static class Commands").Line("{");
        // GroupBy keeps the services in order of first appearance and gathers their rows even when
        // scattered, so each nested class is declared once.
        foreach (
            IGrouping<string, (int Line, string Service, string Name, string Type, string Note)> service in Read(table)
                .GroupBy(command => command.Service)
        )
        {
            code.Line($"public static class {service.Key}").Line("{");
            foreach ((int Line, string Service, string Name, string Type, string Note) command in service)
            {
                // The compiler then reports an unknown type or a repeated name at its line in the table.
                code.Summary(command.Note)
                    .Line($"#line {command.Line} \"{path}\"")
                    .Line($"public static readonly {command.Type} {command.Name} = new(\"{command.Service}.{command.Name}\");")
                    .Line("#line default");
            }
            code.Line("}").Line();
        }
        return code.Line("}").ToString();
    }

    /// <summary>Skips malformed lines: the content build reports them.</summary>
    private static IEnumerable<(int Line, string Service, string Name, string Type, string Note)> Read(SourceText table)
    {
        foreach (TextLine line in table.Lines)
        {
            string[] cells = line.ToString().Split('\t');
            // The dotted name in the second cell and the side in the third are the least a row
            // needs; a line starting with # is skipped.
            if (cells.Length is < 3 or > Columns || cells[0].StartsWith("#", StringComparison.Ordinal))
                continue;
            // Empty cells at the end can be left out.
            cells = [.. cells, .. Enumerable.Repeat("", Columns - cells.Length)];
            string[] name = cells[1].Split('.');
            if (name.Length != 2)
                continue;
            // A server row has one body, any other row up to two: with Int32 in cell 3 and cell 4
            // empty, the result is a ServiceCall with System.Int32 as its only type argument.
            string type = cells[2] == "server" ? Generic("ServicePush", cells[3]) : Generic("ServiceCall", cells[3], cells[4]);
            // Roslyn counts lines from 0, the #line directive from 1.
            yield return (line.LineNumber + 1, name[0], name[1], type, cells[6]);
        }
    }

    private static string Generic(string name, params string[] bodies)
    {
        // Empty bodies drop out; with none left the type is written without angle brackets.
        string arguments = string.Join(", ", bodies.Where(body => body.Length > 0).Select(BodyType));
        return Services + name + (arguments.Length > 0 ? $"<{arguments}>" : "");
    }

    private static string BodyType(string name) =>
        name is "Int16" or "Int32" or "Int64" or "String" or "Boolean" ? "global::System." + name : "global::Orvanta.Common.proto." + name;
}
