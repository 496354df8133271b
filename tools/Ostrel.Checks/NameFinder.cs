using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Ostrel.Checks;

/// <summary>A constant string that code passes as a checked name.</summary>
/// <param name="component">For a generic method such as Open&lt;T&gt;, the full name of T; else empty.</param>
internal sealed class NameUse(string kind, string name, ExpressionSyntax syntax, string component)
{
    public string Kind { get; } = kind;
    public string Name { get; } = name;
    public ExpressionSyntax Syntax { get; } = syntax;
    public string Component { get; } = component;
}

/// <summary>Finds the constant strings that one file passes to marked parameters, or assigns to marked fields and properties.</summary>
internal sealed class NameFinder(SemanticModel model, Marks marks)
{
    public IEnumerable<NameUse> Find()
    {
        foreach (var node in model.SyntaxTree.GetRoot().DescendantNodes())
        {
            var value = node switch
            {
                ArgumentSyntax { Parent: BaseArgumentListSyntax list } argument when MayBeMarked(list.Parent) => argument.Expression,
                AssignmentExpressionSyntax assignment when marks.Members.Contains(SimpleName(assignment.Left)) => assignment.Right,
                _ => null,
            };
            if (value == null)
                continue;
            foreach (var leaf in Alternatives(value).Where(MayBeConstant))
            {
                if (Target(node) is { } target && Marks.KindOf(target) is { } kind && model.GetConstantValue(leaf).Value is string name)
                    yield return new NameUse(kind, name, leaf, ComponentOf(target));
            }
        }
    }

    /// <summary>The branches of conditional, switch and ?? expressions.</summary>
    private static IEnumerable<ExpressionSyntax> Alternatives(ExpressionSyntax value) =>
        value switch
        {
            ParenthesizedExpressionSyntax inner => Alternatives(inner.Expression),
            ConditionalExpressionSyntax choice => Alternatives(choice.WhenTrue).Concat(Alternatives(choice.WhenFalse)),
            SwitchExpressionSyntax choice => choice.Arms.SelectMany(arm => Alternatives(arm.Expression)),
            BinaryExpressionSyntax choice when choice.IsKind(SyntaxKind.CoalesceExpression) => Alternatives(choice.Right),
            _ => [value],
        };

    private static string SimpleName(ExpressionSyntax expression) =>
        expression switch
        {
            SimpleNameSyntax name => name.Identifier.ValueText,
            MemberAccessExpressionSyntax access => access.Name.Identifier.ValueText,
            MemberBindingExpressionSyntax binding => binding.Name.Identifier.ValueText,
            _ => "",
        };

    private static string ComponentOf(ISymbol target) =>
        target.ContainingSymbol is IMethodSymbol { TypeArguments.Length: 1 } method && method.TypeArguments[0] is INamedTypeSymbol type
            ? type.ToDisplayString()
            : "";

    private bool MayBeMarked(SyntaxNode? call) =>
        call is not InvocationExpressionSyntax invocation || marks.Members.Contains(SimpleName(invocation.Expression));

    private bool MayBeConstant(ExpressionSyntax leaf) =>
        leaf.IsKind(SyntaxKind.StringLiteralExpression) || marks.Constants.Contains(SimpleName(leaf));

    private ISymbol? Target(SyntaxNode node) =>
        node is AssignmentExpressionSyntax assignment
            ? model.GetSymbolInfo(assignment.Left).Symbol
            : (model.GetOperation(node) as IArgumentOperation)?.Parameter;
}
