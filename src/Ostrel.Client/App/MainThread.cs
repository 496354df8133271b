using Keel;

namespace Ostrel.Client.App;

/// <summary>
/// Runs the shared library's work on the main thread once a frame: what other threads queued, then the timers that
/// are due, then the next blocking job. Every scene may carry one; the first stays for good.
/// </summary>
[Single]
public sealed class MainThread : Component
{
    protected override void OnCreated()
    {
        Node.KeepAcrossScenes();
        NotificationCenter.DefaultCenter.IsDestroyed = static observer =>
            observer is Component { IsDestroyed: true } or Node { IsDestroyed: true };
    }

    protected override void OnFrame()
    {
        ThreadHelper.Instance.Pump();
        Timeout.Lasting.Check();
        Timeout.Instance.Check();
        ThreadWorkQueue.Instance.Pump();
    }
}
