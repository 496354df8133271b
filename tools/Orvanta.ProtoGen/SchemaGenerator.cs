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
    private static readonly DiagnosticDescriptor Fault = new(
        "PROTO001", "Schema error", "{0}", "Schema", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var files = context.AdditionalTextsProvider
            .Where(file => file.Path.EndsWith(".schema", StringComparison.Ordinal))
            .Collect();
        context.RegisterSourceOutput(files, (output, texts) =>
        {
            try
            {
                var schema = texts.OrderBy(t => t.Path, StringComparer.Ordinal)
                    .Select(t => SchemaParser.Parse(t.Path, t.GetText(output.CancellationToken)!.ToString())).ToList();
                SchemaChecker.Link(schema);
                foreach (var file in schema)
                    Add(output, Path.GetFileNameWithoutExtension(file.Path), Emit(file));
                Add(output, "KnownTypes", TableEmitter.Emit(schema));
            }
            catch (SchemaException e)
            {
                output.ReportDiagnostic(Diagnostic.Create(Fault, e.Line.Location, e.Message));
            }
        });
    }

    private static string Emit(SchemaFile file)
    {
        var code = new CodeText();
        foreach (var declaration in file.Enums)
            EnumEmitter.Declare(code, declaration);
        foreach (var declaration in file.AllEnums)
            EnumEmitter.Check(code, declaration);
        foreach (var message in file.Messages)
            MessageEmitter.Emit(code, message);
        return code.ToString();
    }

    private static void Add(SourceProductionContext output, string name, string code) =>
        output.AddSource(name + ".g.cs", SourceText.From(code, Encoding.UTF8));
}
