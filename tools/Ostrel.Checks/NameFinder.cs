/*
 * Finds constant strings in one syntax tree that reach a parameter, field, property or method
 * result marked as taking a name. Candidates picks pairs of receiver and value by syntax and by
 * the names in Marks, Alternatives splits a value into the expressions it may yield, and
 * MayBeConstant drops those that cannot matter. Only what is left is bound through the semantic
 * model, which confirms the mark and reads the constant. The cheap steps must therefore let
 * through too much rather than too little: a name dropped there is never looked at again.
 */
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Ostrel.Checks;

/// <summary>A constant string that code passes as a checked name.</summary>
/// <param name="component">For a generic method such as Open&lt;T&gt;, the full name of T; else empty.</param>
/// <param name="taker">The member that takes the name; for a parameter, its method.</param>
internal sealed class NameUse(string kind, string name, ExpressionSyntax syntax, string component, ISymbol taker)
{
    public string Kind { get; } = kind;
    public string Name { get; } = name;
    /// <summary>
    /// The single literal or constant name, not the whole argument, so errors point at the branch
    /// that holds it. NameCheck also tells a literal from a constant by its node type.
    /// </summary>
    public ExpressionSyntax Syntax { get; } = syntax;
    public string Component { get; } = component;
    /// <summary>
    /// NameCheck goes by this member's name to tell observing from announcing.
    /// </summary>
    public ISymbol Taker { get; } = taker;
}

/// <summary>Finds the constant strings that one file passes to marked parameters, or assigns to marked fields and properties.</summary>
internal sealed class NameFinder(SemanticModel model, Marks marks)
{
    /// <summary>
    /// Names of local functions that have an attribute on some parameter. Marks walks the members
    /// of types and namespaces, where local functions do not appear, so they are gathered here for
    /// each file.
    /// </summary>
    private readonly HashSet<string> _localFunctions = [];

    public IEnumerable<NameUse> Find()
    {
        var nodes = model.SyntaxTree.GetRoot().DescendantNodes().ToList();
        // Must run before Candidates, since MayBeMarked reads the set. The attribute is not
        // examined here; KindOf does that after binding.
        _localFunctions.UnionWith(
            nodes
                .OfType<LocalFunctionStatementSyntax>()
                .Where(function => function.ParameterList.Parameters.Any(parameter => parameter.AttributeLists.Any()))
                .Select(function => function.Identifier.ValueText)
        );
        foreach ((SyntaxNode receiver, ExpressionSyntax value) in nodes.SelectMany(Candidates))
        {
            // One value can give several uses: for Open(big ? "A" : "B") both "A" and "B" are
            // checked, each with its own location.
            foreach (ExpressionSyntax leaf in Alternatives(value).Where(MayBeConstant))
            {
                // Each test is needed because the filters went by name alone. An unmarked overload
                // ends at KindOf, and a name that equals a constant's but means something else
                // ends at GetConstantValue.
                if (
                    SymbolOf(receiver) is { } target
                    && Marks.KindOf(target) is { } kind
                    && model.GetConstantValue(leaf).Value is string name
                )
                    yield return new NameUse(
                        kind,
                        name,
                        leaf,
                        ComponentOf(target),
                        target is IParameterSymbol ? target.ContainingSymbol : target
                    );
            }
        }
    }

    /// <summary>The branches of conditional, switch and ?? expressions, and the values of a collection or dictionary.</summary>
    private static IEnumerable<ExpressionSyntax> Alternatives(ExpressionSyntax value) =>
        value switch
        {
            ParenthesizedExpressionSyntax inner => Alternatives(inner.Expression),
            ConditionalExpressionSyntax choice => Alternatives(choice.WhenTrue).Concat(Alternatives(choice.WhenFalse)),
            SwitchExpressionSyntax choice => choice.Arms.SelectMany(arm => Alternatives(arm.Expression)),
            BinaryExpressionSyntax choice when choice.IsKind(SyntaxKind.CoalesceExpression) => Alternatives(choice.Right),
            CollectionExpressionSyntax list => list
                .Elements.OfType<ExpressionElementSyntax>()
                .SelectMany(element => Alternatives(element.Expression)),
            BaseObjectCreationExpressionSyntax { Initializer: { } entries } => entries
                .Expressions.OfType<AssignmentExpressionSyntax>()
                .SelectMany(entry => Alternatives(entry.Right)),
            _ => [value],
        };

    /// <summary>
    /// Gives the last part of a name: "Title" for Texts.Title, and "Open" for the call in
    /// menu?.Open("x"), which is a member binding. Type arguments are left off. Other expressions
    /// give an empty name, which fails the lookups.
    /// </summary>
    private static string SimpleName(ExpressionSyntax expression) =>
        expression switch
        {
            SimpleNameSyntax name => name.Identifier.ValueText,
            MemberAccessExpressionSyntax access => access.Name.Identifier.ValueText,
            MemberBindingExpressionSyntax binding => binding.Name.Identifier.ValueText,
            _ => "",
        };

    /// <summary>
    /// For a call Open&lt;ShopMenu&gt;("x") the target is the parameter, its container is the
    /// constructed method, and the result is the full name of ShopMenu. A type argument that is
    /// itself a type parameter gives an empty text, as do other counts of type arguments.
    /// </summary>
    private static string ComponentOf(ISymbol target) =>
        target.ContainingSymbol is IMethodSymbol { TypeArguments.Length: 1 } method && method.TypeArguments[0] is INamedTypeSymbol type
            ? type.ToDisplayString()
            : "";

    /// <summary>The values that a node gives to something that may be marked, judged by names alone.</summary>
    private IEnumerable<(SyntaxNode Receiver, ExpressionSyntax Value)> Candidates(SyntaxNode node) =>
        node switch
        {
            ArgumentSyntax { Parent: BaseArgumentListSyntax list } argument when MayBeMarked(list.Parent) => [(node, argument.Expression)],
            AttributeArgumentSyntax { NameEquals.Name: var member, Expression: var value } when IsMarked(member.Identifier) =>
            [
                (member, value),
            ],
            AssignmentExpressionSyntax assignment => Assigned(assignment.Left, assignment.Right),
            VariableDeclaratorSyntax { Initializer: { } start } field when IsMarked(field.Identifier) => [(node, start.Value)],
            PropertyDeclarationSyntax { Initializer: { } start } property when IsMarked(property.Identifier) => [(node, start.Value)],
            PropertyDeclarationSyntax { ExpressionBody: { } body } property when IsMarked(property.Identifier) => [(node, body.Expression)],
            MethodDeclarationSyntax { ExpressionBody: { } body } method when IsMarked(method.Identifier) => [(node, body.Expression)],
            _ => [],
        };

    private IEnumerable<(SyntaxNode Receiver, ExpressionSyntax Value)> Assigned(ExpressionSyntax left, ExpressionSyntax right)
    {
        // Pairs the sides by position and goes into nested tuples, so (a.Title, b.Title) = ("X",
        // "Y") is treated as two assignments.
        if (left is TupleExpressionSyntax targets && right is TupleExpressionSyntax values)
            return targets
                .Arguments.Zip(values.Arguments, (target, value) => Assigned(target.Expression, value.Expression))
                .SelectMany(pairs => pairs);
        return marks.Members.Contains(SimpleName(left)) ? [(left, right)] : [];
    }

    private bool IsMarked(SyntaxToken name) => marks.Members.Contains(name.ValueText);

    /// <summary>
    /// An invocation is kept if its method name is known. Other argument lists, such as those of
    /// constructors and indexers, show no member name to look up, so they are let through for
    /// binding to decide.
    /// </summary>
    private bool MayBeMarked(SyntaxNode? call) =>
        call is not InvocationExpressionSyntax { Expression: var method }
        || marks.Members.Contains(SimpleName(method))
        || _localFunctions.Contains(SimpleName(method));

    /// <summary>
    /// Besides string literals, only names of constants collected by Marks pass. A concatenation is
    /// neither, so it is not bound even if its parts are constant.
    /// </summary>
    private bool MayBeConstant(ExpressionSyntax leaf) =>
        leaf.IsKind(SyntaxKind.StringLiteralExpression) || marks.Constants.Contains(SimpleName(leaf));

    /// <summary>
    /// The kind of node decides how to bind. An assignment target or a named attribute argument is
    /// an expression that refers to a symbol. An argument goes through its operation, which finds
    /// the right parameter even when arguments are named or reordered. What remains are
    /// declarations, which declare their symbol themselves.
    /// </summary>
    private ISymbol? SymbolOf(SyntaxNode receiver) =>
        receiver switch
        {
            ExpressionSyntax => model.GetSymbolInfo(receiver).Symbol,
            ArgumentSyntax => (model.GetOperation(receiver) as IArgumentOperation)?.Parameter,
            _ => model.GetDeclaredSymbol(receiver),
        };
}
