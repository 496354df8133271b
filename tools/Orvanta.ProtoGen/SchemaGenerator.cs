/*
 * Turns the project's .schema files into C# sources during the build. Initialize gathers these
 * files into one collection, so a change in one runs the whole output step again. That step parses
 * them in path order, lets SchemaChecker.Link work on the full list, and then has Emit write one
 * source for each file. A SchemaException from any of these stages ends the run and becomes a
 * single PROTO001 error at the schema line it carries.
 */
using System;
using System.IO;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Orvanta.ProtoGen;

/// <summary>Makes the message classes from the schema files of the project, anew only when one of these changes.</summary>
[Generator]
public sealed class SchemaGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor s_fault = new(
        "PROTO001",
        "Schema error",
        "{0}",
        "Schema",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        IncrementalValueProvider<System.Collections.Immutable.ImmutableArray<AdditionalText>> files = context
            .AdditionalTextsProvider.Where(file => file.Path.EndsWith(".schema", StringComparison.Ordinal))
            .Collect();
        context.RegisterSourceOutput(
            files,
            (output, texts) =>
            {
                try
                {
                    // Sorting by ordinal path keeps the order the same however the project lists
                    // its files. ToList makes the parsing finish here, so Link and the loop below
                    // share the same SchemaFile objects.
                    var schema = texts
                        .OrderBy(t => t.Path, StringComparer.Ordinal)
                        .Select(t => SchemaParser.Parse(t.Path, t.GetText(output.CancellationToken)!.ToString()))
                        .ToList();
                    SchemaChecker.Link(schema);
                    foreach (SchemaFile file in schema)
                        output.AddSource(Path.GetFileNameWithoutExtension(file.Path) + ".g.cs", SourceText.From(Emit(file), Encoding.UTF8));
                }
                catch (SchemaException e)
                {
                    // Both SourceLine and LinePosition count from 0, so the number passes over
                    // unchanged.
                    var position = new LinePosition(e.Line.Number, 0);
                    var location = Location.Create(e.Line.Path, default, new LinePositionSpan(position, position));
                    output.ReportDiagnostic(Diagnostic.Create(s_fault, location, e.Message));
                }
            }
        );
    }

    private static string Emit(SchemaFile file)
    {
        var code = new CodeText();
        foreach (EnumDeclaration declaration in file.Enums)
            EnumEmitter.Declare(code, declaration);
        foreach (EnumDeclaration declaration in file.AllEnums)
            EnumEmitter.Check(code, declaration);
        foreach (MessageDeclaration message in file.Messages)
            MessageEmitter.Emit(code, message);
        return code.ToString();
    }
}
