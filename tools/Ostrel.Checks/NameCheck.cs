/*
 * Checks the constant names that code passes to marked members, over the whole compilation. Marks
 * first gathers which members and constants matter, then a NameFinder for each syntax tree returns
 * the uses. Check splits these by kind: topics and calls by name are judged at once and may give
 * errors, while other kinds go as comment lines into Names.g.cs. A topic can be judged only after
 * all uses are known, because its observer may stand in any file.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Ostrel.Checks;

/// <summary>
/// Refuses string literals as topics, and topics and calls by name that reach nobody. Lists the texts, templates, items and
/// sprites that the code names. The content build checks that list, so that a change of content does not recompile the code.
/// </summary>
[Generator]
public sealed class NameCheck : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor s_literalTopic = new(
        "OST001",
        "Topics are constants",
        "Declare the topic \"{0}\" as a constant beside its owner, or use the constant that exists",
        "Names",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    private static readonly DiagnosticDescriptor s_unheardTopic = new(
        "OST005",
        "Topics are observed",
        "Nobody observes the topic \"{0}\"",
        "Names",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    private static readonly DiagnosticDescriptor s_unheardCall = new(
        "OST006",
        "Calls by name have a receiver",
        "No component has a method \"{0}\" with at most one parameter",
        "Names",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterImplementationSourceOutput(context.CompilationProvider, Check);

    private static void Check(SourceProductionContext output, Compilation compilation)
    {
        // Must be complete before the parallel query starts, since the finders on all threads read
        // this one object.
        var marks = new Marks(compilation);
        var uses = compilation
            .SyntaxTrees.AsParallel()
            .AsOrdered()
            .WithCancellation(output.CancellationToken)
            .SelectMany(tree => new NameFinder(compilation.GetSemanticModel(tree), marks).Find())
            .ToList();
        // Compares the constant's value, not its symbol, so two constants with the same text count
        // as one topic.
        var observed = new HashSet<string>(uses.Where(use => use.Taker.Name is "Observe" or "AddObserver").Select(use => use.Name));
        var list = new StringBuilder();
        foreach (NameUse use in uses.Where(use => use.Name.Length > 0))
        {
            Location location = use.Syntax.GetLocation();
            if (use.Kind == Marks.Topic)
            {
                // A literal gets OST001 alone. The search for an observer applies to named
                // constants, and only where the taker is one of the announcing methods.
                if (use.Syntax is LiteralExpressionSyntax)
                    output.ReportDiagnostic(Diagnostic.Create(s_literalTopic, location, use.Name));
                else if (use.Taker.Name is "Announce" or "Post" or "PostNotification" && !observed.Contains(use.Name) && IsOwn(use.Syntax))
                    output.ReportDiagnostic(Diagnostic.Create(s_unheardTopic, location, use.Name));
            }
            else if (use.Kind == Marks.Method)
            {
                if (!marks.Receivers.Contains(use.Name))
                    output.ReportDiagnostic(Diagnostic.Create(s_unheardCall, location, use.Name));
            }
            else
            {
                FileLinePositionSpan place = location.GetLineSpan();
                // A line feed in a name would end the comment and leave the rest as code, and a
                // tab would shift the columns. A name "a\nb" is therefore listed as "a b".
                string name = string.Concat(use.Name.Select(letter => char.IsControl(letter) ? ' ' : letter));
                // The columns are kind, name, component, path and line. Roslyn counts lines from
                // 0, hence the + 1.
                list.Append($"//\t{use.Kind}\t{name}\t{use.Component}\t{place.Path}\t{place.StartLinePosition.Line + 1}\n");
            }
        }
        output.AddSource("Names.g.cs", list.ToString());

        // What another project declares may be observed there.
        bool IsOwn(SyntaxNode constant) =>
            SymbolEqualityComparer.Default.Equals(
                compilation.GetSemanticModel(constant.SyntaxTree).GetSymbolInfo(constant).Symbol?.ContainingAssembly,
                compilation.Assembly
            );
    }
}
