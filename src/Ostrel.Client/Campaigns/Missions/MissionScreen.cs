using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>What a campaign battle adds to the battle screen. It also hides the battle's own displays for as long as anybody asks.</summary>
public sealed class MissionScreen : Component
{
    /// <summary>By then the result covers the screen, unless the server could not be told.</summary>
    private const double LeaveDelay = 4;

    public PveStarConditionPanel ConditionPanel = null!;
    public PveDialog Dialog = null!;
    public Cinema Cinema = null!;
    public Node Markers = null!,
        Leave = null!;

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

    public void ShowEnd()
    {
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        HideDisplays(this);
        Schedule(() => Leave.Active = true, after: LeaveDelay);
    }

    private void OnLeave() => BattleManager.Current.Leave();

    /// <summary>Fades rather than deactivates, so that the groups come back as the battle has set them meanwhile. Faded keys are dead.</summary>
    private void Apply()
    {
        foreach (Node group in Node.Parent!.Children.Where(group => group != Node).Append(ConditionPanel.Rows).Append(Markers))
            group.Get<Widget>()?.Alpha = AreDisplaysHidden ? 0 : 1;
    }
}
