using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>Keeps all touches from the screen while something is under way, but for no more than a second.</summary>
public sealed class LockPanel : Component
{
    private static LockPanel? s_newest;

    public static void Show() => s_newest = GameUtil.Open<LockPanel>("LockPanel");

    /// <summary>Takes the newest away; older ones go by themselves.</summary>
    public static void Hide()
    {
        if (s_newest.Exists())
            s_newest.Node.Destroy();
    }

    protected override void OnStarted() => Schedule(Node.Destroy, after: 1);
}
