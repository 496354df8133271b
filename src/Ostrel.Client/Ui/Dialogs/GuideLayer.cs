using Keel;

namespace Ostrel.Client.Ui;

/// <summary>The layer above all screens on which the guides draw. Dialogs open there while it is shown.</summary>
public static class GuideLayer
{
    public const string Root = "_GameGuideManager";

    private static readonly LoginValue<Node?> s_step = new();

    /// <summary>The step of a guide that is on the screen, or null.</summary>
    public static Node? Step
    {
        get => s_step.Value;
        set => s_step.Value = value;
    }

    public static bool IsShown => Step.Exists();
}
