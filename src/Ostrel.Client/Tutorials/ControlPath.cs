using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>
/// Finds controls by paths of names, each at any depth below the one before. "+" marks a name that code gives to the row of a list, and
/// alone any row. The content build checks the paths.
/// </summary>
public static class ControlPath
{
    /// <summary>The first such control that is on the screen. In a list, one that can be pressed counts before the others.</summary>
    public static Widget? Find(string path)
    {
        IEnumerable<Node> found = Engine.Current.Ui.Screens.Select(static screen => screen.Node);
        foreach (string name in path.Split('/'))
            if (name.TrimStart('+') is { Length: > 0 } own)
                found = found.SelectMany(Shown).Where(node => node.Name == own || node.Name == own + "(Clone)");
        return found
            .Select(static node => node.Get<Widget>())
            .OfType<Widget>()
            .Where(static widget => widget.IsShown)
            .MinBy(static widget => widget.Node.Get<Button>()?.CanPress == false);
    }

    /// <summary>The button that the path names, or the one that holds it: a path can lead to the row that has a red dot.</summary>
    public static Widget? FindButton(string path) => Find(path)?.Node.GetAbove<Button>()?.Node.Get<Widget>();

    private static IEnumerable<Node> Shown(Node node) => node.Exists() && node.Active ? node.Children.SelectMany(Shown).Prepend(node) : [];
}
