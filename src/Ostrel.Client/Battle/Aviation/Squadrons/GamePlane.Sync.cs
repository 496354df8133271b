/*
 * Keeps the copies of a squadron in step with its owner. The owner sends through Tell, which stays
 * silent on a copy, and each handler registered in ListenToOwner checks Accepts, which refuses on
 * the owner. Targets, states and positions travel as separate calls; between them a copy flies on
 * by its own steps. Received states go through SyncPlaneState into Enter, so timers, visibility
 * and signals work as they do for the owner.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;

namespace Ostrel.Client.Battle;

/// <remarks>What the owner sends to the other clients, and how their copies follow.</remarks>
public abstract partial class GamePlane
{
    private const byte StateCall = 67,
        TargetPositionCall = 68,
        TargetShipCall = 69,
        TakeOffCall = 70,
        PositionCall = 71,
        SortieCall = 74;
    private const double PositionPeriod = 3;

    /// <summary>A report that claims to be older comes from a wrong clock.</summary>
    private const float OldestReport = 2;

    /// <summary>A report moved this copy by that much at once.</summary>
    public Signal<Vector3> Corrected { get; } = new();

    /// <summary>Calls come from a peer: they count only for a copy, and only with real numbers.</summary>
    protected bool Accepts(Vector3 value = default) => !identity.isMine && float.IsFinite(value.LengthSquared());

    /// <summary>Also whoever comes later.</summary>
    protected void Tell(byte call, params object?[] arguments)
    {
        if (identity.isMine)
            identity.Send(call, Target.OthersSaved, arguments);
    }

    private void ListenToOwner()
    {
        identity.On<int>(StateCall, SyncPlaneState);
        identity.On<int, float, bool, long>(SortieCall, SyncSortie);
        identity.On<Vector3>(TargetPositionCall, SyncPlaneTargetPosition);
        identity.On<long>(TargetShipCall, SyncPlaneTargetShip);
        identity.On<Vector3>(TakeOffCall, SyncPlaneTakeOffPosition);
        identity.On<int, Vector3, Quaternion, long>(PositionCall, SyncPlanePosition);
        // Each client schedules this, though only the owner's call sends anything; a client that
        // takes the squadron over thus goes on reporting without further setup.
        if (BattleManager.Mode == BattleManager.BattleMode.PVP)
            Schedule(RepeatSyncPosition, after: PositionPeriod, every: PositionPeriod);
    }

    private void SyncPlaneStateToOthers()
    {
        // The sortie call must go first, as it carries the state's age. After it the plain state
        // call finds the state already set and is ignored; in the other order the state would
        // start at age 0 and the real age would be dropped.
        Tell(SortieCall, (int)State, (float)(Engine.Time.Now - _stateSince), AmmunitionExhausted, OnlineManager.ServerNowTimestamp);
        Tell(StateCall, (int)State);
        RepeatSyncPosition();
    }

    private void SendTarget()
    {
        if (TargetShip is { } ship)
            Tell(TargetShipCall, ship.playerId);
        else
            Tell(TargetPositionCall, TargetPosition);
    }

    /// <summary>
    /// This call also brings the copies into TakeOff, because the owner enters that state without
    /// sending it as a state call.
    /// </summary>
    private void SendTakeOff() => Tell(TakeOffCall, _targetPositionTakeOff);

    private void RepeatSyncPosition()
    {
        if (IsAirborne)
            Tell(PositionCall, (int)State, Body.Position, Body.Rotation, OnlineManager.ServerNowTimestamp);
    }

    private void OnNetworkPlayerJoin(Player player)
    {
        SendTarget();
        SyncPlaneStateToOthers();
    }

    /// <summary>Who has missed the earlier states could not tell how long the squadron still needs.</summary>
    private void SyncSortie(int value, float seconds, bool isExhausted, long timestamp)
    {
        if (!Accepts())
            return;
        // Set before the state, because Enter reads it on ReLoading to choose between a new reload
        // and the earlier one.
        AmmunitionExhausted = isExhausted;
        // A state 3 seconds old, sent 500 ms ago, is entered at age 3.5. Clocks that disagree
        // could make the sum negative, so it stops at 0.
        SyncPlaneState(value, Math.Max(seconds + (OnlineManager.ServerNowTimestamp - timestamp) / 1000.0, 0));
    }

    private void SyncPlaneState(int value) => SyncPlaneState(value, age: 0);

    private void SyncPlaneState(int value, double age)
    {
        var state = (PlaneState)value;
        if (!Accepts() || !Enum.IsDefined(state) || state == State || State == PlaneState.Destroy)
            return;
        // Copies do not fire by themselves, so leaving the attack is what marks their weapons as
        // spent. It has to be read before Enter replaces the state; Enter clears the mark again on
        // Ready.
        AmmunitionExhausted |= State == PlaneState.Attacking;
        // The copy refills its own data here, before Enter raises StateChanged, so that listeners
        // already find the new plane count.
        if (state is PlaneState.Supplying or PlaneState.ReLoading)
            Resupply();
        Enter(state, age);
    }

    private void SyncPlaneTargetPosition(Vector3 position)
    {
        if (Accepts(position))
            AimAt(null, position);
    }

    private void SyncPlaneTargetShip(long playerId)
    {
        if (!Accepts())
            return;
        GameShip? ship = Battle.GetGameShip(playerId);
        // If the ship is not found, the copy keeps its last target point and flies on without a
        // ship.
        AimAt(ship, ship?.Body.Position ?? TargetPosition);
    }

    private void SyncPlaneTakeOffPosition(Vector3 position)
    {
        if (!Accepts(position))
            return;
        _targetPositionTakeOff = position;
        Enter(PlaneState.TakeOff);
    }

    private void SyncPlanePosition(int state, Vector3 position, Quaternion rotation, long timestamp)
    {
        // Rotations with a length of about 0.1 to 10 pass and are normalized below; zero and NaN
        // fail the range test.
        if (!Accepts(position) || rotation.LengthSquared() is not (> 0.01f and < 100))
            return;
        // The state comes first because Speed and IsAirborne depend on it. Entering the air also
        // teleports the body to the deck, and as the old position is read after that, this jump is
        // not part of the correction.
        SyncPlaneState(state);
        if (!IsAirborne)
            return;
        Vector3 before = Body.Position;
        Body.Rotation = Quaternion.Normalize(rotation);
        Body.Velocity = Body.Forward * Speed;
        // A report 500 ms old at speed 10 puts the copy 5 units ahead of the sent position, along
        // the sent heading.
        float age = Math.Clamp((OnlineManager.ServerNowTimestamp - timestamp) / 1000f, 0, OldestReport);
        Body.Teleport(position + Body.Velocity * age, Body.Rotation);
        Corrected.Raise(Body.Position - before);
    }
}
