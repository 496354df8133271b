/*
 * Checks who is called when a notification is posted, and what is logged about it. Observers
 * register under a topic, PostNotification calls them in turn, and the handlers write to _calls,
 * so that one list shows both who was called and in which order. LinesOf wraps a post to catch its
 * log lines.
 */
namespace Orvanta.Common.Tests.Foundation;

public class NotificationCenterTests
{
    private readonly NotificationCenter _center = new();
    private readonly List<string> _calls = [];

    [Fact]
    public void CallsEachObserverOnceWithItsFirstHandler()
    {
        object a = new(),
            b = new();
        _center.AddObserver(a, "mail", args => _calls.Add("a" + args[0]));
        // An observer has one handler for each topic, so this registration changes nothing.
        _center.AddObserver(a, "mail", () => _calls.Add("second registration"));
        _center.AddObserver(b, "mail", () => _calls.Add("b"));

        // The line is about b, whose handler takes no arguments although 7 is posted; it is called
        // all the same.
        Assert.Equal(
            ["handler 'Orvanta.Common.NotificationHandler0' receive useless paramter. notfication: mail"],
            LinesOf(() => _center.PostNotification("mail", 7))
        );
        Assert.Equal(["a7", "b"], _calls);

        _center.RemoveObserver(a, "mail");
        _center.RemoveObserver(b, "mail");
        Assert.Equal(["Opps! Receive notification 'mail', but observer count is 0"], LinesOf(() => _center.PostNotification("mail")));
    }

    [Fact]
    public void HandlersMayChangeTheObserversOfTheirOwnTopic()
    {
        object a = new(),
            b = new(),
            c = new();
        // The handler changes the list that is being gone through. A removal counts at once, so b
        // is not called although it was there when the post began; an addition counts from the
        // next post, so c is heard only then.
        _center.AddObserver(
            a,
            "x",
            () =>
            {
                _calls.Add("a");
                _center.RemoveObserver(a, "x");
                _center.RemoveObserver(b, "x");
                _center.AddObserver(c, "x", () => _calls.Add("c"));
            }
        );
        _center.AddObserver(b, "x", () => _calls.Add("b"));

        _center.PostNotification("x");
        Assert.Equal(["a"], _calls);
        _center.PostNotification("x");
        Assert.Equal(["a", "c"], _calls);
    }

    [Fact]
    public void SkipsFailingAndDestroyedObservers()
    {
        object gone = new();
        _center.IsDestroyed = observer => observer == gone;
        _center.AddObserver(gone, "x", () => _calls.Add("gone"));
        _center.AddObserver(new object(), "x", () => throw new InvalidOperationException("broken"));
        _center.AddObserver(new object(), "x", () => _calls.Add("alive"));

        List<string> lines = LinesOf(() => _center.PostNotification("x"));
        Assert.Equal(["alive"], _calls);
        Assert.Equal("Opps! Receive notification 'x', but observer has been destroyed ", lines[0]);
        Assert.Contains("broken", lines[1]);
        // The first post logged both the destroyed and the failing observer; now only one line is
        // left.
        Assert.Single(LinesOf(() => _center.PostNotification("x")));
    }

    [Fact]
    public void PostingAllocatesNothing()
    {
        int count = 0;
        _center.AddObserver(this, "frame", () => count++);
        // Posted once before measuring, so that allocations of the first use don't count. With 5
        // runs of 1000 that makes 5001.
        _center.PostNotification("frame");

        Assert.Equal(0, Allocations.Least(runs: 5, PostThousand));
        Assert.Equal(5001, count);

        void PostThousand()
        {
            for (int i = 0; i < 1000; i++)
                _center.PostNotification("frame");
        }
    }

    /// <summary>
    /// The redirection ends with the using block, even if the action throws, so no later line gets
    /// into the list.
    /// </summary>
    private static List<string> LinesOf(Action action)
    {
        var lines = new List<string>();
        using (Log.RedirectTo((_, line) => lines.Add(line)))
            action();
        return lines;
    }
}
