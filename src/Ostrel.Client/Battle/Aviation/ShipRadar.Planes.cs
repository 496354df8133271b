/*
 * Finds the airborne enemy squadrons that this ship can spot, lights them up and picks the nearest
 * as the target. Each scan rebuilds the list and the target from nothing, so both hold the last
 * result until the next scan.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

public sealed partial class ShipRadar
{
    private readonly List<GamePlane> _scanPlanes = [];

    /// <summary>The nearest spotted enemy squadron: the anti-aircraft guns fire at it.</summary>
    public Node? lockTargetPlane { get; set; }

    public bool IsScanPlanesContainsPlane(GamePlane plane) => _scanPlanes.Contains(plane);

    private void ScanPlanes()
    {
        lockTargetPlane = null;
        _scanPlanes.Clear();
        float range = GameUtil.GetGameLengthByWorldLength(Ship.AirplaneScanRange),
            nearest = float.MaxValue;
        foreach (GamePlane plane in Ship.Battle.GetAllGamePlanes().Values)
        {
            if (!plane.IsAirborne || !plane.Carrier.IsEnemyOf(Ship))
                continue;
            float distance = Vector3.Distance(Node.Position, plane.Node.Position);
            // With a range of 100 and a HideRate of 0.3, a squadron is spotted below 70.
            if (distance >= range * (1 - plane.Data.HideRate))
                continue;
            // This lasts one second, so a squadron stays lit only while it is spotted again in
            // time.
            plane.Lighten = true;
            _scanPlanes.Add(plane);
            if (distance < nearest)
                (nearest, lockTargetPlane) = (distance, plane.Node);
        }
    }
}
