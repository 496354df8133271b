using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Listens to a <see cref="ModelManager"/>, to try out the event bus in a running scene.</summary>
public sealed class TestView : Component
{
    protected override void OnCreated()
    {
        this.Observe(ModelManager.HideTopic, static () => { });
        this.Observe(ModelManager.ChangeTopic, static _ => { });
    }
}
