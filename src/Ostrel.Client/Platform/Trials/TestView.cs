using Keel;

namespace Ostrel.Client.Platform.Trials;

/// <summary>Listens to a <see cref="ModelManager"/>, to try out the event bus in a running scene.</summary>
public sealed class TestView : Component
{
    protected override void OnCreated()
    {
        NotificationCenter.DefaultCenter.AddObserver(this, ModelManager.HideTopic, static () => { });
        NotificationCenter.DefaultCenter.AddObserver(this, ModelManager.ChangeTopic, static _ => { });
    }

    protected override void OnDestroyed()
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this, ModelManager.HideTopic);
        NotificationCenter.DefaultCenter.RemoveObserver(this, ModelManager.ChangeTopic);
    }
}
