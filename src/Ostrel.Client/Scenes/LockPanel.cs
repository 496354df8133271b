using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>Keeps all touches from the screen while something is under way, but for no more than a second.</summary>
public sealed class LockPanel : Component
{
    private static readonly ProgramValue<LockPanel?> s_newest = new();

    public static void Show() => s_newest.Value = UiRoot.Open<LockPanel>("LockPanel");

    /// <summary>Takes the newest away; older ones go by themselves.</summary>
    public static void Hide()
    {
        if (s_newest.Value is { } newest && newest.Exists())
            newest.Node.Destroy();
    }

    protected override void OnStarted() => Schedule(Node.Destroy, after: 1);
}
