using Keel;

namespace Ostrel.Client.Campaigns;

/// <summary>What a campaign battle adds to the battle screen. It also hides the battle's own displays for as long as anybody asks.</summary>
public sealed class MissionScreen : Component
{
    public PveStarConditionPanel ConditionPanel = null!;
    public PveDialog Dialog = null!;
    public Cinema Cinema = null!;
    public Node Markers = null!;

    private readonly HashSet<object> _hiders = [];

    public StoryTeller Story => field ??= new StoryTeller(Mission.Current!);

    private bool AreDisplaysHidden => _hiders.Count > 0;

    public void HideDisplays(object holder)
    {
        _hiders.Add(holder);
        Apply();
    }

    public void ShowDisplays(object holder)
    {
        _hiders.Remove(holder);
        Apply();
    }

    /// <summary>Ends whatever holds the camera or the time.</summary>
    public void Interrupt()
    {
        Cinema.Stop();
        ConditionPanel.CloseTask();
        Dialog.Drop();
    }

    /// <summary>Fades rather than deactivates, so that the groups come back as the battle has set them meanwhile. Faded keys are dead.</summary>
    private void Apply()
    {
        foreach (Node group in Node.Parent!.Children.Where(group => group != Node).Append(ConditionPanel.Rows).Append(Markers))
            group.Get<Widget>()?.Alpha = AreDisplaysHidden ? 0 : 1;
    }
}
