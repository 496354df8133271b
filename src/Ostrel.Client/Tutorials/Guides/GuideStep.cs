using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>One control that a guide asks for. The steps of a guide are neighbours; the first one has what the guide needs to start.</summary>
public sealed class GuideStep : Component
{
    /// <summary>Each name lies at any depth below the one before; "+" marks a name that code gives to the row of a list, and alone any row.</summary>
    [NameOf("control")]
    public string ObjectPaths = "";

    /// <summary>What the player is told.</summary>
    [NameOf("text")]
    public string Text = "";

    /// <summary>Reached with this step; empty for none.</summary>
    [NameOf("save point")]
    public string SavePoint = "";

    /// <summary>The rank from which on the guide is offered.</summary>
    public int RankLevel = 1;

    public GuideStep? NextStep => Node.Parent!.Children.ElementAtOrDefault(Node.Index + 1)?.Get<GuideStep>();

    public bool IsSavePointFinish => SavePoint.Length > 0 && GameGuideManager.IsSavePointFinish(SavePoint);

    /// <summary>This step and all that follow.</summary>
    public IEnumerable<GuideStep> Chain
    {
        get
        {
            for (GuideStep? step = this; step is not null; step = step.NextStep)
                yield return step;
        }
    }

    /// <summary>The control, if it is on the screen.</summary>
    public Widget? FindControl()
    {
        IEnumerable<Node> found = Engine.Ui.Screens.Select(static screen => screen.Node);
        foreach (string name in ObjectPaths.Split('/'))
        {
            if (name.TrimStart('+') is { Length: > 0 } own)
                found = found.SelectMany(Shown).Where(node => node.Name == own || node.Name == own + "(Clone)");
        }
        return found.Select(static node => node.Get<Widget>()).FirstOrDefault(static widget => widget is { IsShown: true });
    }

    private static IEnumerable<Node> Shown(Node node) => node.Exists() && node.Active ? node.Children.SelectMany(Shown).Prepend(node) : [];
}

/// <summary>Beside the first step of a guide: says whether this is the moment for it. Without one it always is.</summary>
public abstract class GuideStepStartCondition : Component
{
    public abstract bool CheckCondition();
}
