namespace Keel;

/// <summary>Knows the nodes of all templates and scenes by name, to check paths that are only looked up at run time.</summary>
public sealed class NodeNames(Assets assets)
{
    private readonly Lazy<NodePlan[]> _files = new(() =>
        [.. assets.Files.All.Where(static f => f.HasExtension(".tree")).Select(f => Read(assets, f)).OfType<NodePlan>()]
    );

    /// <summary>
    /// Whether there is such a node. Each name lies at any depth below the one before. Code names the rows of lists, so a name that begins
    /// with "+" stands for any of them.
    /// </summary>
    public bool Has(string path) => _files.Value.Any(root => Has(root, path.Split('/')));

    private static NodePlan? Read(Assets assets, ContentFile file)
    {
        var ignored = new List<ContentProblem>();
        TreeFile tree = assets.ReadTree(file, ignored);
        var binder = new TemplateBinder(assets, ignored);
        if (!file.IsScene)
            return binder.BindTemplate(tree);
        var all = new NodePlan("", null);
        binder.BindScene(tree, all).Count();
        return all;
    }

    private static bool Has(NodePlan node, ReadOnlySpan<string> path)
    {
        if (path is [var name, .. var rest] && (name.StartsWith('+') ? node.AsTemplate is not null : node.Name == name))
            path = rest;
        if (path.IsEmpty)
            return true;
        foreach (NodePlan child in node.Children)
            if (Has(child, path))
                return true;
        return false;
    }
}
