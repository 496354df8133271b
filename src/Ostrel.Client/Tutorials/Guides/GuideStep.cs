using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Tutorials;

/// <summary>One control that a guide asks for. The steps of a guide are neighbours; the first one has what the guide needs to start.</summary>
public sealed class GuideStep : Component
{
    /// <summary>A <see cref="ControlPath"/>.</summary>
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

    /// <summary>Whoever has risen further has found it by himself, or put it off often enough.</summary>
    public int LastRank = 12;

    /// <summary>The step is repeated until the port shows, however many menus the player has opened on the way.</summary>
    public bool UntilPort;

    /// <summary>The words stand beside the control, as what is above it matters too, such as a price.</summary>
    public bool AtSide;

    /// <summary>The guide is offered after another errand too: the player should not sail without it.</summary>
    public bool IsUrgent;

    public GuideStep? NextStep => Node.Parent!.Children.ElementAtOrDefault(Node.Index + 1)?.Get<GuideStep>();

    /// <summary>This step and all that follow.</summary>
    public IEnumerable<GuideStep> Chain
    {
        get
        {
            for (GuideStep? step = this; step is not null; step = step.NextStep)
                yield return step;
        }
    }
}

/// <summary>Beside the first step of a guide: says whether this is the moment for it. Without one it always is.</summary>
public abstract class GuideStepStartCondition : Component
{
    /// <summary>The current ship; null while she is away or damaged, as the hub's buttons don't lead to her menus then.</summary>
    protected static PlayerShip? ShipInPort =>
        MainSceneData.Instance.CurrentPlayerShip is { } own && own.Lock() == ShipLock.None ? own : null;

    public abstract bool CheckCondition();
}
