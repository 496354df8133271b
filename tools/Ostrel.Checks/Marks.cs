using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Ostrel.Checks;

/// <summary>
/// The members that take a checked name, and the string constants, of a project and of our projects below it. Binding code is
/// slow, so only code that mentions these by name is bound.
/// </summary>
internal sealed class Marks
{
    public const string Topic = "topic";

    /// <summary>A method that is called by name.</summary>
    public const string Method = "method";

    public Marks(Compilation compilation)
    {
        IEnumerable<IAssemblySymbol> ours = compilation.SourceModule.ReferencedAssemblySymbols.Where(IsOurs).Append(compilation.Assembly);
        foreach (IAssemblySymbol assembly in ours)
            Collect(assembly.GlobalNamespace);
        IEnumerable<AttributeData> unheard = compilation
            .Assembly.GetAttributes()
            .Where(attribute => attribute.AttributeClass?.Name == "UnheardCallsAttribute");
        Receivers.UnionWith(unheard.SelectMany(attribute => attribute.ConstructorArguments[0].Values).Select(name => (string)name.Value!));
    }

    /// <summary>Marked members, and methods with a marked parameter. Constructors and indexers are always bound.</summary>
    public HashSet<string> Members { get; } = [];

    public HashSet<string> Constants { get; } = [];

    /// <summary>What may be called by name: the methods of components with no or one parameter, and the written exceptions.</summary>
    public HashSet<string> Receivers { get; } = [];

    public static bool IsOurs(IAssemblySymbol assembly) => assembly.Name.Split('.')[0] is "Ostrel" or "Orvanta" or "Keel";

    /// <summary>What a parameter, field, property or method result names, such as "text"; null when it is not marked.</summary>
    public static string? KindOf(ISymbol symbol)
    {
        foreach (AttributeData attribute in symbol.GetAttributes())
        {
            switch (attribute.AttributeClass?.Name)
            {
                case "NameOfAttribute":
                    return attribute.ConstructorArguments.FirstOrDefault().Value as string;
                case "ItemKeyAttribute":
                    return "item";
                case "TopicAttribute":
                    return Topic;
            }
        }
        return null;
    }

    private static bool IsString(ITypeSymbol type) => type.SpecialType == SpecialType.System_String;

    private static bool IsComponent(INamespaceOrTypeSymbol container)
    {
        for (var type = container as INamedTypeSymbol; type is not null; type = type.BaseType)
            if (type is { Name: "Component", ContainingNamespace.Name: "Keel" })
                return true;
        return false;
    }

    private void Collect(INamespaceOrTypeSymbol container)
    {
        if (IsComponent(container))
            Receivers.UnionWith(
                container.GetMembers().OfType<IMethodSymbol>().Where(method => method.Parameters.Length <= 1).Select(method => method.Name)
            );
        foreach (ISymbol member in container.GetMembers())
        {
            switch (member)
            {
                case INamespaceSymbol { Name: "proto" }:
                    break;
                case INamespaceOrTypeSymbol inner:
                    Collect(inner);
                    break;
                case IFieldSymbol { IsConst: true } constant when IsString(constant.Type):
                    Constants.Add(constant.Name);
                    break;
                case IFieldSymbol or IPropertySymbol or IMethodSymbol when KindOf(member) is not null:
                case IMethodSymbol method
                    when method.Parameters.Any(parameter => IsString(parameter.Type) && KindOf(parameter) is not null):
                    Members.Add(member.Name);
                    break;
            }
        }
    }
}
