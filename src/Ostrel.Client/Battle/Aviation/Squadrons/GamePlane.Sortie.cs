using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>The sortie: take-off, flight, attack, return, and the time on deck until the squadron is ready again.</remarks>
public abstract partial class GamePlane
{
    protected const float AttackPace = 0.8f;

    private const float ReturnPace = 1.2f,
        LandingDistance = 64;

    private Vector3 _targetPositionTakeOff;
    private double _stateSince,
        _reloadTimestamp = double.NegativeInfinity;

    /// <summary>How long the current state lasts in all; 0 for one that no timer ends.</summary>
    public float StateDuration =>
        (float)(
            State switch
            {
                PlaneState.TakeOff => Data.LaunchTime,
                PlaneState.Landing => Data.LandTime,
                PlaneState.Supplying => Data.SupplyTime,
                PlaneState.ReLoading => Data.Loading,
                _ => 0,
            }
        );

    public float StateTimeLeft => (float)Math.Max(_stateSince + StateDuration - Engine.Time.Now, 0);

    /// <summary>The point that the squadron steers to.</summary>
    public virtual Vector3 GetPlaneTargetPosition() =>
        State switch
        {
            PlaneState.TakeOff => _targetPositionTakeOff,
            PlaneState.Flying => TargetPoint with { Y = FlyHeight },
            PlaneState.Attacking => TargetPoint with { Y = AttackHeight },
            PlaneState.Returning => DeckPoint.Position with
            {
                Y = Vector3.Distance(Body.Position, DeckPoint.Position) > LandingDistance ? FlyHeight : LandingHeight,
            },
            PlaneState.Landing => DeckPoint.Position,
            _ => TargetPosition,
        };

    /// <summary>Where the ship under attack is now, or else the ordered point.</summary>
    protected Vector3 TargetPoint => TargetShip?.Body.Position ?? TargetPosition;

    protected override void OnStep()
    {
        if (IsAirborne)
            UpdatePosition(GetPlaneTargetPosition());
        else
            Waiting();
        if (identity.isMine)
            AdvanceSortie();
    }

    /// <summary>Starts the attack run when it is time.</summary>
    protected virtual void CheckFlyState()
    {
        if (Vector3.Distance(Body.Position, GetPlaneTargetPosition()) < AttackDistance)
            BeginAttack(Body.Position, TargetPoint);
    }

    protected abstract void FireWeapon();

    protected void BeginAttack(Vector3 from, Vector3 towards)
    {
        (Body.Position, Body.Rotation) = (from, Angles.LookAlong(PlaneSteering.Flat(towards - from)));
        ChangeState(PlaneState.Attacking);
    }

    private void AdvanceSortie()
    {
        switch (State)
        {
            case PlaneState.TakeOff when StateTimeLeft == 0:
                ChangeState(PlaneState.Flying);
                break;
            case PlaneState.Flying:
                CheckFlyState();
                CheckTargetLost();
                break;
            case PlaneState.Attacking when HasArrived():
                AmmunitionExhausted = true;
                FireWeapon();
                GoBack();
                break;
            case PlaneState.Returning when HasArrived():
                ChangeState(PlaneState.Landing);
                SendCommand(PlaneCommandId.Land);
                break;
            case PlaneState.Landing when StateTimeLeft == 0:
                ChangeState(Resupply() ? PlaneState.Supplying : PlaneState.ReLoading);
                break;
            case PlaneState.Supplying or PlaneState.ReLoading when StateTimeLeft == 0:
                ChangeState(PlaneState.Ready);
                break;
        }
    }

    private void TakeOff()
    {
        _targetPositionTakeOff = (Carrier.Body.Position + Carrier.Body.Forward * Speed * (float)Data.LaunchTime) with { Y = FlyHeight };
        SendTakeOff();
        Enter(PlaneState.TakeOff);
    }

    private void CheckTargetLost()
    {
        if (TargetShip is not { } ship || ship is { IsSeenByEnemy: true, isSunk: false, InSmoke: false })
            return;
        AimAt(null, ship.Body.Position);
        SendTarget();
        if (Carrier.IsLocalPlayer)
            NotificationCenter.DefaultCenter.Announce(CarrierTopics.OnPlaneLostTarget, this);
    }

    /// <summary>It would pass its target within two steps.</summary>
    private bool HasArrived() => PlaneSteering.Flat(GetPlaneTargetPosition() - Body.Position).Length() < 2 * Engine.Time.StepLength * Speed;

    private void UpdatePosition(Vector3 target)
    {
        float step = Engine.Time.StepLength;
        Vector3 from = Body.Position;
        Body.Rotation = PlaneSteering.Turn(from, Body.Forward, target, Speed, turnSpeed, step);
        float height = Math.Clamp(PlaneSteering.Climb(from, target, Speed, step), LandingHeight, FlyHeight);
        Body.Position = (from + Body.Forward * (Speed * step)) with { Y = height };
        Body.Velocity = (Body.Position - from) / step;
    }

    private void Waiting() => (Body.Position, Body.Rotation, Body.Velocity) = (DeckPoint.Position, DeckPoint.Rotation, Vector3.Zero);

    private void ChangeState(PlaneState state)
    {
        Enter(state);
        SyncPlaneStateToOthers();
    }

    /// <summary>Runs on every client, so that any of them can take the squadron over with its timers.</summary>
    /// <param name="age">The seconds that it has been in that state already.</param>
    private void Enter(PlaneState state, double age = 0)
    {
        if (State == state || State == PlaneState.Destroy)
            return;
        bool wasAirborne = IsAirborne;
        (State, _stateSince) = (state, Engine.Time.Now - age);
        if (state == PlaneState.Ready)
            AmmunitionExhausted = false;
        // A squadron that comes back with its weapons need not be armed again.
        if (state == PlaneState.ReLoading)
            _stateSince = _reloadTimestamp = AmmunitionExhausted ? _stateSince : _reloadTimestamp;
        if (IsAirborne && !wasAirborne)
            Body.Teleport(DeckPoint.Position with { Y = LandingHeight }, Angles.LookAlong(PlaneSteering.Flat(Carrier.Body.Forward)));
        Collider.Enabled = IsAirborne;
        RefreshVisibility();
        StateChanged.Raise(this);
    }

    /// <summary>Cuts what is left of the supply or the reload by the status's percentage, as the server does.</summary>
    private void AddBuffOnPlane(BuffStatusInfo buff)
    {
        if (State is not (PlaneState.Supplying or PlaneState.ReLoading) || buff.Data is not [var percent, ..])
            return;
        float left = StateTimeLeft * (100 - (float)percent) / 100;
        _stateSince = Engine.Time.Now - (StateDuration - left);
        if (State == PlaneState.ReLoading)
            _reloadTimestamp = _stateSince;
        NotificationCenter.DefaultCenter.Announce(CarrierTopics.RefreshPlaneButtonCDTime, PlaneId, left);
    }
}
