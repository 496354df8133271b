/*
 * Drives components through four phases and defers the release of destroyed nodes and components.
 * Enter puts a component into the list of each phase its type asks for and queues it for its
 * start; Leave takes it out of those lists. Step and Frame first start what is queued, then run
 * their list, while LateFrame and FrameEnd only run theirs. Bury collects the dead until BuryDead
 * releases them, components before nodes, and then runs the actions left with AfterBurial. It also
 * lends out reusable lists.
 */
using System.Runtime.CompilerServices;

namespace Keel;

/// <summary>A component's places in the lists of the four phases; -1 is none.</summary>
[InlineArray(4)]
internal struct PhaseSlots
{
    /// <summary>
    /// The runtime repeats this one field four times, so Slots[2] belongs to the list built with
    /// PhaseList(2).
    /// </summary>
    private int _first;
}

/// <summary>Runs the callbacks of all live components in order, and releases what was destroyed when the frame ends.</summary>
internal sealed class Scheduler
{
    private readonly Engine _engine;
    private readonly PhaseList _steps = new(0),
        _frames = new(1),
        _late = new(2),
        _ends = new(3);
    private readonly Queue<Component> _toStart = new();
    private readonly List<Node> _deadNodes = [];
    private readonly List<Component> _deadComponents = [];
    private readonly List<Action> _afterBurial = [];
    private readonly PriorityQueue<Node, double> _destroyLater = new();
    private readonly Stack<List<Node>> _nodeLists = new();
    private readonly Stack<List<Component>> _componentLists = new();

    public Scheduler(Engine engine) => _engine = engine;

    public void Enter(Component c)
    {
        Phases phases = c.Type.Phases;
        if ((phases & Phases.Step) != 0)
            _steps.Add(c);
        if ((phases & Phases.Frame) != 0)
            _frames.Add(c);
        if ((phases & Phases.Late) != 0)
            _late.Add(c);
        if ((phases & Phases.End) != 0)
            _ends.Add(c);
        if (!c.IsStarted)
            _toStart.Enqueue(c);
    }

    /// <summary>
    /// Must see the same phases as Enter did, because Remove relies on the slot that Add wrote.
    /// </summary>
    public void Leave(Component c)
    {
        Phases phases = c.Type.Phases;
        if ((phases & Phases.Step) != 0)
            _steps.Remove(c);
        if ((phases & Phases.Frame) != 0)
            _frames.Remove(c);
        if ((phases & Phases.Late) != 0)
            _late.Remove(c);
        if ((phases & Phases.End) != 0)
            _ends.Remove(c);
    }

    /// <summary>Starts what has come alive since; what a starting component adds starts as well.</summary>
    public void StartNew()
    {
        // One that is hidden or destroyed by its turn drops out, and only another Enter queues it
        // again.
        while (_toStart.TryDequeue(out Component? c))
            if (c is { IsShown: true, IsDestroyed: false })
                c.Start();
    }

    public void Step()
    {
        // Has to come before the run, which passes over components that are not started.
        StartNew();
        _steps.Run(_engine, static c => c.Step());
    }

    public void Frame()
    {
        StartNew();
        _frames.Run(_engine, static c => c.Frame());
    }

    public void LateFrame() => _late.Run(_engine, static c => c.LateFrame());

    public void FrameEnd() => _ends.Run(_engine, static c => c.FrameEnd());

    /// <summary>
    /// The priority is an absolute game time: at 10 with 2.5 seconds it is 12.5.
    /// </summary>
    public void DestroyLater(Node node, float seconds) => _destroyLater.Enqueue(node, _engine.Time.Now + seconds);

    public void Bury(Node node) => _deadNodes.Add(node);

    public void Bury(Component component) => _deadComponents.Add(component);

    public void BuryNow(Node node)
    {
        // Otherwise BuryDead would release the node a second time.
        _deadNodes.Remove(node);
        node.Release();
    }

    /// <summary>Releases all that was destroyed, also what its last callbacks destroy.</summary>
    public void BuryDead()
    {
        // The earliest time is on top, so the first one still ahead ends the loop: with 2, 3 and 5
        // queued at time 3, two go.
        while (_destroyLater.TryPeek(out Node? node, out double at) && at <= _engine.Time.Now)
        {
            _destroyLater.Dequeue();
            node.Destroy();
        }
        // Count is read anew on each pass, so a component buried by a Release here is still
        // reached; foreach would throw.
        for (int i = 0; i < _deadComponents.Count; i++)
        {
            Component c = _deadComponents[i];
            c.Release();
            c.Node.Remove(c);
        }
        _deadComponents.Clear();
        for (int i = 0; i < _deadNodes.Count; i++)
            _deadNodes[i].Release();
        _deadNodes.Clear();
        for (int i = 0; i < _afterBurial.Count; i++)
            _afterBurial[i]();
        _afterBurial.Clear();
    }

    /// <summary>Runs once, when all that is destroyed by now has had its last callbacks.</summary>
    public void AfterBurial(Action operation) => _afterBurial.Add(operation);

    /// <summary>
    /// A stack allows nested use: a broadcast made by a receiver of another gets its own list.
    /// </summary>
    public List<Node> RentNodes() => _nodeLists.TryPop(out List<Node>? list) ? list : [];

    public void ReturnNodes(List<Node> list)
    {
        list.Clear();
        _nodeLists.Push(list);
    }

    public List<Component> RentComponents() => _componentLists.TryPop(out List<Component>? list) ? list : [];

    public void ReturnComponents(List<Component> list)
    {
        list.Clear();
        _componentLists.Push(list);
    }

    /// <summary>
    /// Components in the order they came. One that leaves makes a hole, so that the list can change while it runs; holes
    /// are closed after a run. Newcomers wait for the next run.
    /// </summary>
    private sealed class PhaseList(int phase)
    {
        private readonly List<Component?> _items = [];
        private int _holes;

        public void Add(Component c)
        {
            c.Slots[phase] = _items.Count;
            _items.Add(c);
        }

        public void Remove(Component c)
        {
            // Removing the entry would shift later ones and make their slots wrong.
            _items[c.Slots[phase]] = null;
            _holes++;
        }

        public void Run(Engine engine, Action<Component> callback)
        {
            // Fixed up front, so components added by a callback are left out.
            int count = _items.Count;
            for (int i = 0; i < count; i++)
            {
                Component? c = _items[i];
                if (c is null || c.IsDestroyed || !c.IsStarted)
                    continue;
                try
                {
                    callback(c);
                }
                catch (Exception e)
                {
                    engine.Log.Error($"{c} failed", e);
                }
            }
            if (_holes > 0)
                Close();
        }

        private void Close()
        {
            // Moves entries down in order: [A, null, C, null, E] becomes A, C, E with slots 0, 1,
            // 2, and the last two places are cut off.
            int to = 0;
            for (int i = 0; i < _items.Count; i++)
            {
                if (_items[i] is not { } c)
                    continue;
                c.Slots[phase] = to;
                _items[to++] = c;
            }
            _items.RemoveRange(to, _items.Count - to);
            _holes = 0;
        }
    }
}
