using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A squadron in the air spots enemy ships and squadrons around it. Like the ships' radars it runs on every client.</summary>
public sealed class GamePlaneRadar : Component
{
    private const float Submerged = -0.5f;

    private GamePlane _plane = null!;
    private float _scanRange;

    protected override void OnCreated()
    {
        _plane = Node.Need<GamePlane>();
        _scanRange = GameUtil.GetGameLengthByWorldLength((float)_plane.Data.DetectDistance);
    }

    protected override void OnFrame()
    {
        if (!_plane.IsAirborne)
            return;
        GameShip carrier = _plane.Carrier;
        foreach (GameShip ship in carrier.Battle.GetAllShips())
            if (ship.IsAlive() && ship.IsEnemyOf(carrier) && ship.Node.Position.Y >= Submerged && Reaches(ship.Node, ship.hideRate))
                ship.Spot(carrier.playerId);
        foreach (GamePlane other in carrier.Battle.GetAllGamePlanes().Values)
            if (other.IsAirborne && other.Carrier.IsEnemyOf(carrier) && Reaches(other.Node, (float)other.Data.HideRate))
                other.Lighten = true;
    }

    private bool Reaches(Node other, float hideRate) => Vector3.Distance(Node.Position, other.Position) < _scanRange * (1 - hideRate);
}
