using Keel;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public sealed class MainThreadTests : IDisposable
{
    private readonly Engine _engine = new();

    public void Dispose()
    {
        _engine.Dispose();
        Timeout.Instance = new Timeout(TimeProvider.System);
    }

    [Fact]
    public void The_engine_drives_the_shared_library_once_a_frame()
    {
        var time = new FakeTimeProvider();
        Timeout.Instance = new Timeout(time);
        var done = new List<string>();
        new Node("main thread").Add<MainThread>();
        new Node("main thread of a later scene").Add<MainThread>();
        Util.SafeInvoke(() => done.Add("queued"));
        Timeout.Instance.Add(20, () => done.Add("timer"));

        _engine.Play(0.01);
        Assert.Equal(["queued"], done);
        time.Advance(TimeSpan.FromMilliseconds(20));
        _engine.Play(0.01);
        Assert.Equal(["queued", "timer"], done);
    }

    [Fact]
    public void A_destroyed_component_hears_no_more_notifications()
    {
        new Node("main thread").Add<MainThread>();
        var listener = new Node("listener").Add<Listener>();
        NotificationCenter.DefaultCenter.AddObserver(listener, "refreshMail", () => listener.Heard++);

        NotificationCenter.DefaultCenter.PostNotification("refreshMail");
        listener.Node.Destroy();
        NotificationCenter.DefaultCenter.PostNotification("refreshMail");
        Assert.Equal(1, listener.Heard);
    }

    private sealed class Listener : Component
    {
        public int Heard;
    }
}
