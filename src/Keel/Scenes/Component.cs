using System.Runtime.CompilerServices;

namespace Keel;

/// <summary>
/// Behaviour on a node. Override the callbacks you need: only those cost time.
/// </summary>
/// <remarks>
/// Their order: created, shown, started, then each physics step, each frame, late (after all frame callbacks) and the end
/// of the frame; hidden and destroyed. A maker fills a new panel between shown and started.
/// Public fields and properties are set by name from templates; methods are called by name from templates, from the
/// server and by <see cref="Node.Send"/>.
/// </remarks>
public abstract partial class Component
{
    private bool _enabled = true;
    private Node? _node;
    private Action? _atEnd;

    public Node Node => _node ?? throw new InvalidOperationException($"{GetType().Name} is on no node yet");

    public Engine Engine => Node.Engine;

    public bool IsDestroyed { get; private set; }

    /// <summary>A disabled component gets no steps and frames, but can still be called by name.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (_node is not null && !IsDestroyed)
                RefreshShown();
        }
    }

    /// <summary>Enabled, on an active node, and not destroyed.</summary>
    public bool IsShown { get; private set; }

    internal ComponentType Type { get; private set; } = null!;

    internal bool IsCreated { get; private set; }

    internal bool IsStarted { get; private set; }

    /// <summary>Places in the scheduler's lists, one for each phase that the type takes part in.</summary>
    internal PhaseSlots Slots;

    /// <summary>Takes the component off its node; the node stays.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        Engine.Scheduler.Bury(this);
    }

    /// <summary>Runs when the component is destroyed. Whoever subscribes to something unsubscribes here, in the same place.</summary>
    public void AtEnd(Action undo) => _atEnd += undo;

    /// <summary>Once, when the node first comes alive. References set in a template are there.</summary>
    protected virtual void OnCreated() { }

    protected virtual void OnShown() { }

    /// <summary>Once, before the first step or frame.</summary>
    protected virtual void OnStarted() { }

    /// <summary>Every fixed physics step.</summary>
    protected virtual void OnStep() { }

    protected virtual void OnFrame() { }

    /// <summary>After all components had their frame: cameras, name plates and whatever follows something.</summary>
    protected virtual void OnLateFrame() { }

    protected virtual void OnFrameEnd() { }

    /// <summary>Each time the node or the component is switched off, and before the end.</summary>
    protected virtual void OnHidden() { }

    protected virtual void OnDestroyed() { }

    internal void Attach(Node node)
    {
        if (_node is not null)
            throw new InvalidOperationException($"{GetType().Name} is on {_node.Path} already");
        _node = node;
        Type = ComponentType.Of(GetType());
    }

    internal void MarkDestroyed() => IsDestroyed = true;

    internal void Create()
    {
        if (IsCreated || IsDestroyed)
            return;
        if (Type.Single is { } rule && !Engine.Singles.Claim(this, rule))
        {
            Node.Destroy();
            return;
        }
        IsCreated = true;
        Type.Enlist(this);
        Guard(static c => c.OnCreated());
    }

    internal void RefreshShown()
    {
        bool shown = _enabled && IsCreated && !IsDestroyed && Node.ActiveInTree;
        if (IsShown == shown)
            return;
        IsShown = shown;
        if (shown)
        {
            Engine.Scheduler.Enter(this);
            Guard(static c => c.OnShown());
        }
        else
        {
            Engine.Scheduler.Leave(this);
            if (!Node.ActiveInTree)
                StopRoutines();
            Guard(static c => c.OnHidden());
        }
    }

    internal void Start()
    {
        if (IsStarted)
            return;
        IsStarted = true;
        Guard(static c => c.OnStarted());
    }

    internal void Release()
    {
        IsDestroyed = true;
        RefreshShown();
        StopRoutines();
        UnscheduleAll();
        Guard(static c => c.Undo());
        if (!IsCreated)
            return;
        IsCreated = false;
        Type.Dismiss(this);
        Guard(static c => c.OnDestroyed());
        if (Type.Single is not null)
            Engine.Singles.Release(this);
    }

    internal void Step() => OnStep();

    internal void Frame() => OnFrame();

    internal void LateFrame() => OnLateFrame();

    internal void FrameEnd() => OnFrameEnd();

    private void Undo()
    {
        Action? undo = _atEnd;
        _atEnd = null;
        undo?.Invoke();
    }

    /// <summary>A failing callback costs its component that call, nobody else anything.</summary>
    private void Guard(Action<Component> callback, [CallerArgumentExpression(nameof(callback))] string what = "")
    {
        try
        {
            callback(this);
        }
        catch (Exception e)
        {
            Engine.Log.Error($"{this}: {what[(what.IndexOf('.') + 1)..]} failed", e);
        }
    }

    public override string ToString() => _node is null ? GetType().Name : $"{_node.Path}:{GetType().Name}";
}
