using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>What a campaign battle adds to the battle screen.</summary>
public sealed class MissionScreen : Component
{
    public PveStarConditionPanel ConditionPanel = null!;
    public PveDialog Dialog = null!;
    public Cinema Cinema = null!;

    public StoryTeller Story => field ??= new StoryTeller(Mission.Current!);

    public ScriptOverlay Overlay => field ??= Node.Need<ScriptOverlay>();

    /// <summary>Ends whatever holds the camera or the time.</summary>
    public void Interrupt()
    {
        Cinema.Stop();
        ConditionPanel.CloseTask();
        Dialog.Drop();
    }
}
