using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>Leads players through the screens of the port, one control at a time.</summary>
[Single(NewestWins = true)]
public sealed partial class GameGuideManager : Component
{
    /// <summary>The step that is on the screen, or null.</summary>
    public static Node? CurrentStepPrefab
    {
        get => GuideLayer.Step;
        set => GuideLayer.Step = value;
    }

    public static bool IsInGuide => GuideLayer.IsShown;
}
