using System.Numerics;

namespace Ostrel.Client.Battle;

/// <remarks>The edge of the map: no ship leaves it, and the player's own is slowed to a stop there.</remarks>
public sealed partial class ShipPhysics
{
    private const float EdgeWidth = 0.01f;

    private Vector2 _mapSize;
    private bool _isBraking,
        _wasAtEdge;
    private float _speedAtEdge,
        _brakedSpeed;

    public Vector3 KeepOnMap(Vector3 point) =>
        _mapSize == Vector2.Zero ? point : new(Math.Clamp(point.X, 0, _mapSize.X), point.Y, Math.Clamp(point.Z, 0, _mapSize.Y));

    /// <summary>The ship is moving out of the map.</summary>
    public bool IsOnBorderLine() => _body.Velocity.Length() >= 0.01f && LeadsOffMap(_body.Velocity);

    public bool IsPhysicsOnBorder() => LeadsOffMap(new Vector3(1, 0, 1)) || LeadsOffMap(new Vector3(-1, 0, -1));

    /// <summary>She is at the edge, and the ordered gear would take her out: the engine does not run.</summary>
    public bool IsHeadingOffMap() => LeadsOffMap(Stall < 0 ? -_body.Forward : _body.Forward);

    private bool LeadsOffMap(Vector3 direction)
    {
        if (_mapSize == Vector2.Zero || BattleManager.Mode == BattleManager.BattleMode.BATTLE_TUTORIAL)
            return false;
        Vector3 at = _body.Position;
        return Leaves(at.X, direction.X, _mapSize.X) || Leaves(at.Z, direction.Z, _mapSize.Y);

        static bool Leaves(float at, float heading, float size) => heading < 0 ? at < EdgeWidth : heading > 0 && at > size - EdgeWidth;
    }

    private void BrakeAtBorder()
    {
        bool isLeaving = IsOnBorderLine();
        if (isLeaving && !_isBraking)
            _speedAtEdge = _brakedSpeed = _body.Velocity.Length();
        else if (isLeaving)
        {
            float perSecond = Ship.ShipType == GameShip.GameShipType.Battleship ? 0.1f : 0.2f;
            _brakedSpeed -= _speedAtEdge * Engine.Time.StepLength * perSecond;
            _body.Velocity = _brakedSpeed < 0.01f ? Vector3.Zero : Vector3.Normalize(_body.Velocity) * _brakedSpeed;
        }
        _isBraking = isLeaving;

        if (IsPhysicsOnBorder() == _wasAtEdge)
            return;
        _wasAtEdge = !_wasAtEdge;
        GameUtil.Infor(_wasAtEdge ? "onBorderLineWarning" : "leaveBorderLineTips");
    }
}
