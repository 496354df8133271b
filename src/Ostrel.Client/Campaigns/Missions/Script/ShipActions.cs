using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>An action on one wave ship of either side.</summary>
internal abstract class WaveShipAction(ActionValue data) : PVEAction
{
    private readonly long _shipId = data["enmyShipId"].Id;

    protected GameShip? Ship => Mission.Fleet.GetEnmyGameShip(_shipId);
}

/// <summary>An action that waits for its ship to be spawned: its trigger may also have started her wave.</summary>
internal abstract class DeferredShipAction(ActionValue data) : WaveShipAction(data)
{
    private bool _isReady;

    public override void StartAction() { }

    public override void Update()
    {
        if (Ship is not { IsLoaded: true } ship)
            return;
        if (!_isReady)
            OnShipReady(ship);
        _isReady = true;
        UpdateShip(ship);
    }

    protected abstract void OnShipReady(GameShip ship);

    /// <summary>In every frame from then on.</summary>
    protected virtual void UpdateShip(GameShip ship) { }
}

/// <summary>Takes a ship from her robot and sails her to a point. It fails if she sinks.</summary>
internal sealed class ActionShipMoveToPoint(ActionValue data) : DeferredShipAction(data)
{
    private const float Arrival = 5;

    private readonly Vector3 _target = data["position"].Point;

    protected override void UpdateShip(GameShip ship)
    {
        // A long ship cannot turn tightly enough to put her middle on the point.
        if (!ship.isSunk && Vector3.Distance(ship.Node.Position, _target) >= MathF.Max(Arrival, ship.ShipLength))
            return;
        ship.Captain.Enabled = !ship.isSunk;
        Controller.FinishAction(this, isSucess: !ship.isSunk);
    }

    protected override void OnShipReady(GameShip ship)
    {
        ship.Captain.Enabled = false;
        ship.Helm.SetNavAgentEnabled(true);
        (ship.Helm.TargetPosition, ship.Helm.Stall) = (_target, AIMoveController.FullAhead);
    }
}

internal sealed class ActionTeleportShip(ActionValue data) : WaveShipAction(data)
{
    private readonly Vector3 _position = data["targetPos"].Point,
        _angles = data["targetRot"].Point;

    public override void StartAction() => Ship?.Node.Need<GameShipRemote>().Place(_position, Angles.ToRotation(_angles));
}

/// <summary>Gives a ship a status that does no damage of its own, such as a stopped engine or a fire for show.</summary>
internal sealed class ActionAddBuffToShip(ActionValue data) : DeferredShipAction(data)
{
    private const int TickMilliseconds = 1000;

    private readonly BuffStatus _kind = data["buffType"].Member<BuffStatus>();
    private readonly float _seconds = data["duration"].Number;

    protected override void OnShipReady(GameShip ship)
    {
        if (ship is not { isSunk: false, ShipData: { } held })
            return;
        BattleManager battle = Mission.Battle;
        long now = battle.Rules.UnixNow;
        BuffStatusInfo status = battle.Rules.Buffs.NewStatus(
            _kind,
            battle.PlayerBattleDatas[battle.LocalPlayerId],
            now + (long)(_seconds * 1000),
            now + TickMilliseconds,
            [TickMilliseconds, 0]
        );
        held.AddBuffStatus(status);
        battle.AddBuffs(ship.playerId, [status]);
    }
}

/// <summary>Ends a status before its time.</summary>
internal sealed class ActionRemoveBuff(ActionValue data) : WaveShipAction(data)
{
    private readonly BuffStatus _kind = data["buffType"].Member<BuffStatus>();

    public override void StartAction()
    {
        if (Ship is { ShipData: { } held } ship && held.HitShipBuffDict.TryGetValue(_kind, out List<BuffStatusInfo>? entries))
            Mission.Battle.RemoveBuffs(ship.playerId, entries);
    }
}

/// <summary>No ship but the player's fires for so many seconds.</summary>
internal class ActionStopAllAiFire(ActionValue data) : PVEAction
{
    private readonly float _seconds = data.Number;
    private double _endAt;

    private double Now => Mission.Engine.Time.Now;

    public override void StartAction() => _endAt = Now + _seconds;

    public override void End() => _endAt = Now;

    /// <summary>Also catches the ships that are spawned meanwhile.</summary>
    public override void Update()
    {
        bool isHeld = Now < _endAt;
        foreach (GameShip ship in Mission.Battle.GetAllShips())
            if (!ship.IsLocalPlayer && !ship.isSunk)
                Hold(ship, isHeld);
        if (!isHeld)
            Release();
    }

    protected virtual void Hold(GameShip ship, bool isHeld) => ship.HoldFire(this, isHeld);

    protected virtual void Release() => Finish();
}

/// <summary>No ship but the player's moves or fires for so many seconds.</summary>
internal sealed class ActionStopAllAiMove(ActionValue data) : ActionStopAllAiFire(data)
{
    public override void StartAction()
    {
        Mission.Battle.StopBehaviorTreeTick();
        base.StartAction();
    }

    protected override void Hold(GameShip ship, bool isHeld)
    {
        base.Hold(ship, isHeld);
        ship.HoldMove(this, isHeld);
        ship.Body.Velocity = new Vector3(0, ship.Body.Velocity.Y, 0);
    }

    protected override void Release()
    {
        Mission.Battle.StartBehaviorTreeTick();
        base.Release();
    }
}
