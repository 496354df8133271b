namespace Keel;

/// <summary>
/// Binds every template and scene as the game does, and reports all errors at once: unknown classes, fields, paths,
/// assets and names. Atlases and behaviour trees are read as well.
/// </summary>
public static class ContentCheck
{
    public static IReadOnlyList<ContentProblem> Run(Assets assets)
    {
        var problems = new List<ContentProblem>();
        StyleSheet.Read(assets.Files.Find("style", ".txt"), problems);
        assets.Engine.Ui.Sprites.Check(problems);
        foreach (ContentFile file in assets.Files.All)
        {
            if (file.HasExtension(BehaviorReader.Extension))
                BehaviorReader.Read(assets, file, problems);
            if (!file.HasExtension(".tree"))
                continue;
            TreeFile tree = assets.ReadTree(file, problems);
            var binder = new TemplateBinder(assets, problems);
            if (file.IsScene)
                binder.BindScene(tree, new NodePlan("", null)).Count();
            else
                binder.BindTemplate(tree);
        }
        // A template's own faults come up again wherever it is used.
        return [.. problems.Distinct().OrderBy(p => p.File, StringComparer.Ordinal).ThenBy(p => p.Line)];
    }
}
