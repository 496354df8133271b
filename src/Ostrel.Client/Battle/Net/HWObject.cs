using Hawser;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The network identity of a ship, squadron or projectile: an id that is the same on every client, the owning player, and remote
/// calls. Components register their handlers with <c>On</c> when they are created.
/// </summary>
public sealed class HWObject : Component
{
    public const uint IdMask = 0xFFFFFF;
    public const long NoOwner = -1;

    /// <summary>Seconds to wait for the relay's confirmation before the object is destroyed anyway.</summary>
    private const double DestroyTimeout = 5;

    private readonly Dictionary<CallKey, Action<object?[]>> _calls = [];
    private HWManager? _registry;

    /// <summary>0 until one is assigned.</summary>
    public uint uid { get; private set; }

    public long ownerID { get; set; } = NoOwner;

    public bool isMine => ownerID == NoOwner ? HWManager.isThisMyObject : ownerID == HWManager.playerID;

    public bool hasBeenDestroyed { get; private set; }

    /// <summary>Pooled objects clear this: destroying their identity only raises <see cref="Released"/>.</summary>
    public bool destroyLocalObject { get; set; } = true;

    public Signal Released { get; } = new();

    public static HWObject? Find(uint uid) => HWManager.Instance.Find(uid);

    /// <summary>Takes an id and registers under it; a pooled object begins a new life this way.</summary>
    public void Assign(uint id)
    {
        Unregister();
        Unschedule(DestroyLocally);
        hasBeenDestroyed = false;
        uid = id & IdMask;
        if (uid != 0)
            (_registry = HWManager.Instance).Register(this);
    }

    public void SetOwner(long playerId) => ownerID = playerId;

    public void Unregister() => _registry?.Unregister(this);

    public void On(CallKey call, Action handler) => Listen(call, 0, _ => handler());

    public void On<A>(CallKey call, Action<A> handler) => Listen(call, 1, v => handler((A)v[0]!));

    public void On<A, B>(CallKey call, Action<A, B> handler) => Listen(call, 2, v => handler((A)v[0]!, (B)v[1]!));

    public void On<A, B, C, D>(CallKey call, Action<A, B, C, D> handler) =>
        Listen(call, 4, v => handler((A)v[0]!, (B)v[1]!, (C)v[2]!, (D)v[3]!));

    /// <summary>A call to all is executed here when the relay echoes it, in the order in which everybody else sees it.</summary>
    public void Send(CallKey call, Target target, params object?[] arguments) => Route(call, target, arguments, echo: true, batched: false);

    /// <summary>A call to all is executed here at once.</summary>
    public void SendQuickly(CallKey call, Target target, params object?[] arguments) =>
        Route(call, target, arguments, echo: false, batched: false);

    /// <summary>As <see cref="SendQuickly"/>, but it leaves with the rest of the frame's traffic.</summary>
    public void SendBatched(CallKey call, Target target, params object?[] arguments) =>
        Route(call, target, arguments, echo: false, batched: true);

    public void SendToPlayer(CallKey call, long playerId, params object?[] arguments)
    {
        if (hasBeenDestroyed)
            return;
        if (HWManager.Link is { } link)
            link.ForwardToPlayer(uid, call, playerId, arguments);
        else if (playerId == HWManager.playerID)
            Execute(call, arguments);
    }

    /// <summary>Runs the handlers of a call. The arguments come from a peer: wrong ones cost only this call.</summary>
    public void Execute(CallKey call, object?[] arguments)
    {
        if (!_calls.TryGetValue(call, out Action<object?[]>? handlers))
            return;
        try
        {
            handlers(arguments);
        }
        catch (Exception e)
        {
            string received = string.Join(", ", arguments.Select(static argument => argument?.GetType().Name ?? "<null>"));
            HWManager.Instance.LogPeerError($"[Hawser] Failed to call {call} on HWO #{uid}: {e}\n  Received args: {received}");
        }
    }

    /// <summary>Destroys the object on every client.</summary>
    public void DestroySelf(bool batched = false)
    {
        if (hasBeenDestroyed)
            return;
        hasBeenDestroyed = true;
        if (HWManager.Link is not { } link)
        {
            DestroyLocally();
            return;
        }
        link.RequestDestroy(uid, batched);
        Schedule(DestroyLocally, after: DestroyTimeout);
    }

    internal void DestroyLocally()
    {
        hasBeenDestroyed = true;
        Unschedule(DestroyLocally);
        Unregister();
        Released.Raise();
        if (destroyLocalObject)
            Node.Destroy();
    }

    protected override void OnDestroyed() => Unregister();

    private void Listen(CallKey call, int count, Action<object?[]> handler) =>
        _calls[call] =
            _calls.GetValueOrDefault(call)
            + (arguments => handler(arguments.Length == count ? arguments : throw new ArgumentException($"Expected {count} arguments")));

    private void Route(CallKey call, Target target, object?[] arguments, bool echo, bool batched)
    {
        if (hasBeenDestroyed)
            return;
        IRelayLink? link = HWManager.Link;
        bool toAll = target is Target.All or Target.AllSaved;
        if (target == Target.Host && HWManager.isHosting || link is null && (toAll || target == Target.Broadcast))
        {
            Execute(call, arguments);
            return;
        }
        if (link is not { IsInChannel: true })
            return;
        if (toAll && !echo)
        {
            link.Forward(uid, call, target == Target.All ? Target.Others : Target.OthersSaved, arguments, batched);
            Execute(call, arguments);
        }
        else
            link.Forward(uid, call, target, arguments, batched);
    }
}

/// <summary>A component of a networked object, on its root or below it.</summary>
public abstract class HWBehaviour : Component
{
    public HWObject identity => field ??= Node.GetAbove<HWObject>() ?? throw new InvalidOperationException($"HWObject not found! {Node}");

    public virtual void DestroySelf() => identity.DestroySelf();
}
