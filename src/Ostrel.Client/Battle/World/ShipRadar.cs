using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Scans for enemies five times a second, by radar above the water and by sonar in it. Every client runs every ship's radar, so all agree
/// on who is spotted without any messages. Only a dived submarine hears a ship that smoke hides, or no smoke would help at the distances at
/// which ships fight.
/// </summary>
public sealed partial class ShipRadar : ShipComponent
{
    private const double ScanPeriod = 0.2;

    private uint _land;

    /// <summary>
    /// A dived submarine within reach of this destroyer's depth charges. A change is sent as <c>OnDepthTargetChanged</c>.
    /// </summary>
    public GameShip? DepthTarget
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            Node.Send("OnDepthTargetChanged", value);
        }
    }

    /// <summary>After each scan: whoever picks targets does it now.</summary>
    public Signal Scanned { get; } = new();

    /// <summary>Land hides none of mast, bow and stern from that point, or not all of them.</summary>
    public bool CanSee(Vector3 from, GameShip ship) =>
        IsClear(from, ship.MastPosition) || IsClear(from, ship.HeadPosition) || IsClear(from, ship.TailPosition);

    public void Scan()
    {
        if (Ship.isSunk)
            return;
        Vector3 here = Node.Position,
            mast = Ship.MastPosition;
        float radar = Ship.IsDeep ? 0 : GameUtil.GetGameLengthByWorldLength(Ship.radarScanRange);
        float sonar = GameUtil.GetGameLengthByWorldLength(Ship.sonarScanRange);
        float chargeReach = Ship.ShipType == GameShip.GameShipType.Destroyer ? Ship.depthExplosionRadius * 3 : 0;
        GameShip? depthTarget = null;
        foreach (GameShip other in Ship.Battle.GetAllShips())
        {
            if (!other.IsAlive() || !other.IsEnemyOf(Ship))
                continue;
            Vector3 there = other.Node.Position;
            float distance = Vector3.Distance(here, there);
            if (
                !other.IsDeep && distance <= radar * (1 - other.hideRate) && CanSee(mast, other)
                || distance <= sonar * (1 - other.silenceRate) && (Ship.IsDeep || !other.IsHiddenBySmoke) && IsClear(here, there)
            )
                other.Spot();
            if (other is { Lighten: true, IsDeep: true } && ((there - here) with { Y = 0 }).Length() <= chargeReach)
                depthTarget = other;
        }
        DepthTarget = depthTarget;
        ScanPlanes();
        Scanned.Raise();
    }

    protected override void OnCreated() => _land = Engine.Layers.Mask("Terrain", "rock");

    /// <summary>Ships scan at different moments, so that no frame carries all their rays.</summary>
    protected override void OnStarted() =>
        Schedule(Scan, after: Ship.Battle.GetAllShips().IndexOf(Ship) % 10 * ScanPeriod / 10, every: ScanPeriod);

    private bool IsClear(Vector3 from, Vector3 to) => !Engine.Physics.Linecast(from, to, out _, _land);
}
