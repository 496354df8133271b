/*
 * Walks the namespaces and types of the compiled project and reports an error for static fields,
 * properties and events whose content can change; it generates no source. Initialize reads the
 * build switch and reports what MutableStatics finds. That walk asks CanChange about fields and
 * UnlessExempt about attributes. CanChange and HoldsState call each other down through the field
 * types, sharing one list of visited types per static field.
 */
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Ostrel.Checks;

/// <summary>Refuses static state in the projects that set RefuseMutableStatics: two games in one process would share it.</summary>
[Generator]
public sealed class StaticCheck : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor s_mutableStatic = new(
        "OST002",
        "No mutable statics",
        "{0} is a mutable static. Keep state in the game's Scope, a ProgramValue, a LoginValue or a component, and declare a lookup table as IReadOnlyList, "
            + "IReadOnlyDictionary or IReadOnlySet. What really belongs to the process is marked [ProcessWide(\"why\")].",
        "State",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // A missing property counts as off, and so does any spelling but lower-case "true".
        IncrementalValueProvider<bool> isOn = context.AnalyzerConfigOptionsProvider.Select(
            (options, _) => options.GlobalOptions.TryGetValue("build_property.RefuseMutableStatics", out string? value) && value == "true"
        );
        // An implementation output runs in real builds but not while an editor analyses the code,
        // so walking the whole compilation doesn't slow down typing.
        context.RegisterImplementationSourceOutput(
            context.CompilationProvider.Combine(isOn),
            (output, input) =>
            {
                if (!input.Right)
                    return;
                foreach (ISymbol member in MutableStatics(input.Left.Assembly.GlobalNamespace))
                    output.ReportDiagnostic(
                        Diagnostic.Create(s_mutableStatic, member.Locations[0], $"{member.ContainingType.Name}.{member.Name}")
                    );
            }
        );
    }

    /// <summary>
    /// An auto-property is found through its hidden backing field; AssociatedSymbol leads back to
    /// the property, whose name and attributes count. An event is taken only if the compiler wrote
    /// its accessors; with handwritten ones, the field behind it is judged instead.
    /// </summary>
    private static IEnumerable<ISymbol> MutableStatics(INamespaceOrTypeSymbol container) =>
        container
            .GetMembers()
            .SelectMany(member =>
                member switch
                {
                    INamespaceOrTypeSymbol inner => MutableStatics(inner),
                    IFieldSymbol { IsStatic: true } field when CanChange(field, []) => UnlessExempt(field.AssociatedSymbol ?? field),
                    IEventSymbol { IsStatic: true, AddMethod.IsImplicitlyDeclared: true } => UnlessExempt(member),
                    _ => [],
                }
            );

    private static IEnumerable<ISymbol> UnlessExempt(ISymbol member) =>
        member.GetAttributes().Any(attribute => attribute.AttributeClass?.Name is "ProcessWideAttribute" or "ThreadStaticAttribute")
            ? []
            : [member];

    /// <summary>
    /// A plain static int can change and a readonly int can't, but a readonly List&lt;int&gt; can,
    /// since its content stays open.
    /// </summary>
    private static bool CanChange(IFieldSymbol field, List<ITypeSymbol> seen) =>
        !field.IsConst && (!field.IsReadOnly || (field.Type.IsReferenceType && HoldsState(field.Type, seen)));

    /// <summary>Arrays pass as lookup tables. Of a class in another assembly only the public members can be seen.</summary>
    private static bool HoldsState(ITypeSymbol type, List<ITypeSymbol> seen)
    {
        if (type is not INamedTypeSymbol || seen.Contains(type, SymbolEqualityComparer.Default))
            return false;
        // These keep their value in the game's scope.
        if (type.Name is "ProgramValue" or "LoginValue" or "FromTables")
            return false;
        // Noted before the descent, so that a class with a field of its own type doesn't recurse
        // forever.
        seen.Add(type);
        if (!Marks.IsOurs(type.ContainingAssembly))
            return IsMutableLibraryType(type);
        // A setter without source comes from a referenced assembly, where the private field behind
        // it may be invisible; for properties in source the backing field decides.
        return (type.BaseType is { } parent && HoldsState(parent, seen))
            || type.GetMembers()
                .Any(member =>
                    !member.IsStatic
                    && member switch
                    {
                        IFieldSymbol field => CanChange(field, seen),
                        IPropertySymbol property => property.SetMethod is { IsInitOnly: false, DeclaringSyntaxReferences.IsEmpty: true },
                        _ => member is IEventSymbol,
                    }
                );
    }

    /// <summary>
    /// List&lt;int&gt; counts as mutable, IReadOnlyList&lt;int&gt; and EqualityComparer&lt;int&gt;
    /// don't.
    /// </summary>
    private static bool IsMutableLibraryType(ITypeSymbol type) =>
        type.ContainingNamespace.ToDisplayString() switch
        {
            "System.Collections.Generic" => type.TypeKind == TypeKind.Class
                ? !type.Name.EndsWith("Comparer")
                : type.Name is "IList" or "IDictionary" or "ISet" or "ICollection",
            "System.Collections.Concurrent" => true,
            _ => type.Name is "StringBuilder" or "Random",
        };
}
