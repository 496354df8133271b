/*
 * Checks that MainThread runs queued actions and timers of the shared library from the engine's
 * frames, and that notifications skip components that were destroyed.
 */
using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public sealed class MainThreadTests : IDisposable
{
    private readonly TestEngine _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void The_engine_drives_the_shared_library_once_a_frame()
    {
        Timeout.Instance = new Timeout(new EngineClock(_host.Engine));
        var done = new List<string>();
        new Node("main thread").Add<MainThread>();
        // A later scene brings its own component while the first still exists. Even so, each
        // action must appear once in the list.
        new Node("main thread of a later scene").Add<MainThread>();
        Util.SafeInvoke(() => done.Add("queued"));
        Timeout.Instance.Add(500, () => done.Add("timer"));

        // 0.4 seconds fall short of the timer's 500 ms, and the 0.2 that follow bring the total to
        // 0.6, which is past it.
        _host.Engine.Play(0.4);
        Assert.Equal(["queued"], done);
        _host.Engine.Play(0.2);
        Assert.Equal(["queued", "timer"], done);
    }

    [Fact]
    public void A_destroyed_component_hears_no_more_notifications()
    {
        new Node("main thread").Add<MainThread>();
        Listener listener = new Node("listener").Add<Listener>();
        NotificationCenter.DefaultCenter.AddObserver(listener, "refreshMail", () => listener.Heard++);

        NotificationCenter.DefaultCenter.PostNotification("refreshMail");
        listener.Node.Destroy();
        // Posting to the destroyed listener is logged, so the line has to be announced before the
        // post. The count stays at the 1 from the first post.
        _host.Logged.Expect("observer has been destroyed");
        NotificationCenter.DefaultCenter.PostNotification("refreshMail");
        Assert.Equal(1, listener.Heard);
    }

    private sealed class Listener : Component
    {
        public int Heard;
    }
}
