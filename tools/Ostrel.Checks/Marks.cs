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

    public Marks(Compilation compilation)
    {
        var ours = compilation.SourceModule.ReferencedAssemblySymbols.Where(IsOurs).Append(compilation.Assembly);
        foreach (var assembly in ours)
            Collect(assembly.GlobalNamespace);
    }

    /// <summary>Marked members, and methods with a marked parameter. Constructors and indexers are always bound.</summary>
    public HashSet<string> Members { get; } = [];

    public HashSet<string> Constants { get; } = [];

    public static bool IsOurs(IAssemblySymbol assembly) => assembly.Name.Split('.')[0] is "Ostrel" or "Orvanta" or "Keel";

    /// <summary>What a parameter, field, property or method result names, such as "text"; null when it is not marked.</summary>
    public static string? KindOf(ISymbol symbol)
    {
        foreach (var attribute in symbol.GetAttributes())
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

    private void Collect(INamespaceOrTypeSymbol container)
    {
        foreach (var member in container.GetMembers())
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
                case IFieldSymbol or IPropertySymbol or IMethodSymbol when KindOf(member) != null:
                case IMethodSymbol method when method.Parameters.Any(parameter => IsString(parameter.Type) && KindOf(parameter) != null):
                    Members.Add(member.Name);
                    break;
            }
        }
    }
}
