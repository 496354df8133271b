/*
 * Reports uses of code from a higher layer, and namespaces that do not fit their folder, in the
 * Ostrel.Client project. Check maps each syntax tree to its top-level folder, and LayerOf maps the
 * folder to a layer. It then collects the names each layer declares, and binds a name in a file
 * only if a higher layer declares the same one. The bound symbol's own file decides whether OST003
 * is reported, so a mere likeness of names is no error. CheckNamespace compares namespaces by
 * syntax alone.
 */
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Ostrel.Checks;

/// <summary>
/// Guards the client's layers, and its rule of one namespace for each top-level folder. A member belongs to the folder of its
/// file, so the parts of GameUtil are checked one by one.
/// </summary>
[Generator]
public sealed class LayerCheck : IIncrementalGenerator
{
    private const string Client = "Ostrel.Client";
    private const string Front = "GameUtil";

    private static readonly DiagnosticDescriptor s_upwardUse = new(
        "OST003",
        "Layers point downwards",
        "{0} may not use {1} of {2}. Move it down, or let the upper layer observe a topic or override a member of Feature.",
        "Layers",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    private static readonly DiagnosticDescriptor s_wrongNamespace = new(
        "OST004",
        "One namespace for each top-level folder",
        "The namespace of this file is {0}",
        "Layers",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    /// <summary>
    /// The order carries meaning: Check compares layers with &gt; and takes their Max, so a lower
    /// layer must stand before a higher one.
    /// </summary>
    private enum Layer
    {
        Base,
        Feature,
        App,
    }

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterImplementationSourceOutput(context.CompilationProvider, Check);

    /// <summary>
    /// A folder not named here counts as Feature. A new base folder must therefore be added to the
    /// list, or its use by the other base folders is reported.
    /// </summary>
    private static Layer LayerOf(string folder) =>
        folder switch
        {
            "Data" or "Menus" or "Models" or "Online" or "Platform" or "Prompts" or "Scenes" or "Ui" => Layer.Base,
            "App" => Layer.App,
            _ => Layer.Feature,
        };

    private static void Check(SourceProductionContext output, Compilation compilation)
    {
        if (compilation.AssemblyName != Client)
            return;
        var folders = new Dictionary<SyntaxTree, string>();
        foreach (SyntaxTree tree in compilation.SyntaxTrees)
        {
            // Files outside a top-level folder have no layer and are left out, as is build output
            // in "obj". Neither their uses nor their declarations are checked.
            if (FolderOf(tree) is { } folder and not "obj")
                folders[tree] = folder;
        }
        // Binding is slow, so only names that an upper layer declares are bound.
        var declared = folders
            .SelectMany(file => DeclaredNames(file.Key).Select(name => (Name: name, Layer: LayerOf(file.Value))))
            .GroupBy(entry => entry.Name, entry => entry.Layer)
            .ToDictionary(group => group.Key, group => group.Max());

        foreach (KeyValuePair<SyntaxTree, string> file in folders)
        {
            (SyntaxNode root, Layer layer) = (file.Key.GetRoot(), LayerOf(file.Value));
            CheckNamespace(output, root, file.Value);
            SemanticModel model = compilation.GetSemanticModel(file.Key);
            foreach (SimpleNameSyntax name in root.DescendantNodes().OfType<SimpleNameSyntax>())
            {
                if (!declared.TryGetValue(name.Identifier.Text, out Layer highest) || highest <= layer)
                    continue;
                // Symbols from referenced assemblies have no source tree and drop out here. For a
                // type or member with several parts, the first location decides the owner.
                if (
                    model.GetSymbolInfo(name).Symbol is { Kind: not SymbolKind.Namespace } symbol
                    && symbol.Locations.FirstOrDefault()?.SourceTree is { } home
                    && folders.TryGetValue(home, out string? owner)
                    && LayerOf(owner) > layer
                )
                    output.ReportDiagnostic(Diagnostic.Create(s_upwardUse, name.GetLocation(), file.Value, name.Identifier.Text, owner));
            }
        }
    }

    private static void CheckNamespace(SourceProductionContext output, SyntaxNode root, string folder)
    {
        string wanted = IsPartOfFront(root.SyntaxTree) ? Client : $"{Client}.{folder}";
        // Only namespaces directly under the root are compared, in block or file-scoped form; a
        // file without one gets no report. A file in Ui must say Ostrel.Client.Ui, while
        // GameUtil.Shop.cs in the same folder must say Ostrel.Client.
        foreach (BaseNamespaceDeclarationSyntax declaration in root.ChildNodes().OfType<BaseNamespaceDeclarationSyntax>())
        {
            if (declaration.Name.ToString() != wanted)
                output.ReportDiagnostic(Diagnostic.Create(s_wrongNamespace, declaration.Name.GetLocation(), wanted));
        }
    }

    private static bool IsPartOfFront(SyntaxTree tree) => Path.GetFileName(tree.FilePath).StartsWith(Front + ".");

    private static string? FolderOf(SyntaxTree tree)
    {
        // For "/src/Ostrel.Client/Ui/Shop/Panel.cs" the project is at index 2 of 6 parts, and the
        // result is "Ui". For "/src/Ostrel.Client/Program.cs" there are 4 parts, so index 3 is the
        // file itself and the result is null. The last match counts, in case a parent directory
        // has the project's name.
        string[] path = tree.FilePath.Split('/', '\\');
        int project = System.Array.LastIndexOf(path, Client);
        return project >= 0 && project + 2 < path.Length ? path[project + 1] : null;
    }

    /// <summary>What can be reached without naming a type of the file: the types, and the members of static classes.</summary>
    private static IEnumerable<string> DeclaredNames(SyntaxTree tree)
    {
        IEnumerable<BaseTypeDeclarationSyntax> types = tree.GetRoot()
            .DescendantNodes(node => node is not BaseTypeDeclarationSyntax)
            .OfType<BaseTypeDeclarationSyntax>();
        foreach (BaseTypeDeclarationSyntax type in types)
        {
            // The parts of this class lie in several folders, so its own name says nothing about a
            // layer. Its members do, and are still listed below if the part is marked static.
            if (type.Identifier.Text != Front)
                yield return type.Identifier.Text;
            if (!type.Modifiers.Any(modifier => modifier.Text == "static"))
                continue;
            // Bodies are not entered, so local variables add no names that would cause needless
            // binding.
            foreach (SyntaxNode member in type.DescendantNodes(node => node is not (BlockSyntax or ArrowExpressionClauseSyntax)))
            {
                if (member is MethodDeclarationSyntax method)
                    yield return method.Identifier.Text;
                else if (member is PropertyDeclarationSyntax property)
                    yield return property.Identifier.Text;
                else if (member is VariableDeclaratorSyntax variable)
                    yield return variable.Identifier.Text;
            }
        }
    }
}
