/*
 * Checks when components are called during the life of a node, and how routines, timed calls and
 * calls by name depend on that life. Probes write their callbacks into the log that also takes the
 * engine's own messages, so a test can compare the order of both. Time passes only when a test
 * calls Frame, Play or PlayUntil, which makes the counts of steps and frames predictable. Tests
 * clear the log between phases to look at one phase alone.
 */
using System.Numerics;

namespace Keel.Tests.Scenes;

public sealed class LifeCycleTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly List<string> _log = [];

    /// <summary>
    /// Only the first line of a message is kept, so a logged exception comes without its stack
    /// trace.
    /// </summary>
    public LifeCycleTests() => _engine.Log.Write = (_, text) => _log.Add(text.Split('\n')[0]);

    public void Dispose() => _engine.Dispose();

    private sealed class Probe : Component
    {
        public List<string> Log = [];
        public string? FailIn;

        protected override void OnCreated() => Note("created");

        protected override void OnShown() => Note("shown");

        protected override void OnStarted() => Note("started");

        protected override void OnStep() => Note("step");

        protected override void OnFrame() => Note("frame");

        protected override void OnLateFrame() => Note("late");

        protected override void OnFrameEnd() => Note("end");

        protected override void OnHidden() => Note("hidden");

        protected override void OnDestroyed() => Note("destroyed");

        private int Answer(int x) => x + 1;

        /// <summary>
        /// The entry is written before the exception is thrown, so a callback that fails still
        /// shows in the log.
        /// </summary>
        private void Note(string what)
        {
            Log.Add($"{Node.Name} {what}");
            if (FailIn == what)
                throw new InvalidOperationException(what);
        }
    }

    private Node Make(string name, Node? parent, bool active = true)
    {
        var node = new Node(name, parent, active);
        node.Add<Probe>(p => p.Log = _log);
        return node;
    }

    [Fact]
    public void A_tree_comes_alive_together_and_runs_in_order()
    {
        Node root = Make("a", null, active: false);
        Make("b", root);
        Assert.Empty(_log);

        // Waking goes through the tree in stages: both nodes are created before either is shown,
        // so OnShown can count on the whole tree. The child was active itself and waited only for
        // its parent.
        root.Active = true;
        Assert.Equal(["a created", "b created", "a shown", "b shown"], _log);

        _log.Clear();
        _engine.Play(0.02, 0.02);
        Assert.Equal(["a started", "b started", "a step", "b step", "a frame", "b frame", "a late", "b late", "a end", "b end"], _log);

        _log.Clear();
        // Destroy makes the node count as gone at once, but its callbacks wait for the end of the
        // frame.
        root.Destroy();
        Assert.False(root.Exists());
        Assert.Empty(_log);
        _engine.EndFrame();
        Assert.Equal(["a hidden", "b hidden", "a destroyed", "b destroyed"], _log);
    }

    [Fact]
    public void A_failing_callback_is_logged_and_stops_nobody_else()
    {
        // The failing node is made first, so b gets its frame only if the exception from a is
        // caught in between.
        Make("a", null).Get<Probe>()!.FailIn = "frame";
        Make("b", null);
        _engine.Frame(0.001);
        Assert.Contains("b frame", _log);
        Assert.Contains(_log, l => l.StartsWith("a:Probe failed: System.InvalidOperationException"));
    }

    [Fact]
    public void Calls_by_name_reach_live_receivers_and_bring_their_answers()
    {
        Make("a", null);
        Make("b", null, active: false);
        object? answer = null;
        // The private method Answer is found by its name and returns 4 + 1 = 5. The result of
        // Broadcast is the number of receivers: b is inactive and does not count, c later makes it
        // 2, and an unknown name gives 0 without an exception.
        Assert.Equal(1, _engine.Receivers.Broadcast("Answer", 4, a => answer = a));
        Assert.Equal(5, answer);
        Make("c", null);
        Assert.Equal(2, _engine.Receivers.Broadcast("Answer", 4));
        Assert.Equal(0, _engine.Receivers.Broadcast("NoSuchMethod"));
    }

    [Fact]
    public void Routines_wait_and_end_with_their_node()
    {
        Node node = Make("a", null);
        Probe owner = node.Get<Probe>()!;
        var steps = new List<string>();
        IEnumerable<Wait> Work()
        {
            steps.Add("begun");
            yield return Wait.Seconds(1);
            steps.Add("second");
            yield return Wait.Until(() => node.Tag == "go");
            steps.Add("gone");
        }
        // Run carries the routine to its first yield before it returns, so "begun" is there
        // without any time passing.
        Routine first = owner.Run(Work());
        Assert.Equal(["begun"], steps);
        _engine.Play(0.9);
        Assert.Single(steps);
        // 0.9 + 0.2 = 1.1 seconds passes the wait of 1. The routine then waits for a tag that is
        // never set, so only the deactivation below can end it.
        _engine.Play(0.2);
        Assert.Equal(2, steps.Count);

        Routine second = owner.Run(Work());
        node.Active = false;
        Assert.True(first.IsDone && second.IsDone);
    }

    private sealed class Stepper : Component
    {
        public List<string> Log = [];

        protected override void OnStep()
        {
            // Steps writes its first entry while Run is still executing, so the next step finds
            // the log filled and starts no second routine.
            if (Log.Count == 0)
                Run(Steps());
        }

        private IEnumerable<Wait> Steps()
        {
            Log.Add($"{Engine.Time.StepCount} {Engine.Time.Delta}");
            yield return Wait.Step;
            Log.Add($"{Engine.Time.StepCount} {Engine.Time.Delta}");
            yield return Wait.Frame;
            Log.Add($"{Engine.Time.FrameCount} {Engine.Time.Delta}");
        }
    }

    [Fact]
    public void A_wait_ends_in_the_next_step_or_frame_and_steps_have_their_own_length()
    {
        Stepper stepper = new Node("a").Add<Stepper>();
        _engine.Frame(0.05);
        _engine.Frame(0.05);
        // A frame of 0.05 has room for two steps of 0.02. Delta is therefore 0.02 when the routine
        // resumes in a step and 0.05 when it resumes in a frame.
        Assert.Equal(["1 0.02", "2 0.02", "2 0.05"], stepper.Log);
    }

    [Fact]
    public void Playing_waits_for_other_threads()
    {
        using var asked = new ManualResetEventSlim();
        Task<int> answer = Task.Run(() =>
        {
            asked.Wait();
            return 5;
        });
        // The task can finish only after this call has run in game time, and then needs real time
        // on its own thread. PlayUntil has to give it that time before its 60 seconds are used up.
        new Node("a").Add<Probe>().Schedule(asked.Set, after: 0.01);
        Assert.True(_engine.PlayUntil(() => answer.IsCompleted, seconds: 60));
        Assert.False(_engine.PlayUntil(() => false, seconds: 0.01));
    }

    [Fact]
    public void Timed_calls_repeat_while_inactive_and_end_with_their_node()
    {
        Node node = Make("a", null);
        Probe owner = node.Get<Probe>()!;
        int calls = 0;
        void Count() => calls++;
        // Calls fall at 1, 1.5 and 2 seconds, three within 2.01. Playing slightly past 2 keeps
        // rounding from deciding about the last.
        owner.Schedule(Count, 1, every: 0.5);
        node.Active = false;
        _engine.Play(2.01);
        Assert.Equal(3, calls);
        node.Destroy();
        _engine.Play(2);
        Assert.Equal(3, calls);
    }

    [Fact]
    public void A_new_parent_keeps_the_world_pose_if_asked()
    {
        var parent = new Node("parent")
        {
            LocalPosition = new Vector3(10, 0, 0),
            LocalAngles = new Vector3(0, 90, 0),
            LocalScale = new Vector3(2),
        };
        var child = new Node("child") { Position = new Vector3(12, 0, 0) };
        // The child is 2 along x from the parent, whose forward axis points along x after the
        // turn. Divided by the scale of 2, that is 1 on the local z axis.
        child.SetParent(parent);
        Assert.True(Vector3.Distance(new Vector3(12, 0, 0), child.Position) < 1e-4);
        Assert.True(Vector3.Distance(new Vector3(0, 0, 1), child.LocalPosition) < 1e-4);
        Assert.True(Vector3.Distance(Vector3.UnitX, parent.Forward) < 1e-4);
    }
}
