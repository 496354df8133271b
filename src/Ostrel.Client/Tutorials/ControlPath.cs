using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>
/// Finds controls by paths of names, each at any depth below the one before. "+" marks a name that code gives to the row of a list, and
/// alone any row. The content build checks the paths.
/// </summary>
public static class ControlPath
{
    /// <summary>The first such control that is on the screen.</summary>
    public static Widget? Find(string path)
    {
        IEnumerable<Node> found = Engine.Current.Ui.Screens.Select(static screen => screen.Node);
        foreach (string name in path.Split('/'))
            if (name.TrimStart('+') is { Length: > 0 } own)
                found = found.SelectMany(Shown).Where(node => node.Name == own || node.Name == own + "(Clone)");
        return found.Select(static node => node.Get<Widget>()).FirstOrDefault(static widget => widget is { IsShown: true });
    }

    private static IEnumerable<Node> Shown(Node node) => node.Exists() && node.Active ? node.Children.SelectMany(Shown).Prepend(node) : [];
}
