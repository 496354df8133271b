using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>While depth charges are chosen, arrows point from the own ship to the enemy submarines within reach of her sonar.</summary>
public sealed class RDCSubmarineMoveTips : Component
{
    /// <summary>A boat nearer than this on the screen is in plain view.</summary>
    private const float NearOnScreen = 600;

    public List<Node> ArrowList = [];

    /// <summary>How far the arrows lie from the middle.</summary>
    public float R = 500;

    /// <summary>The sweep on the ship's dial.</summary>
    public Node Sweep = null!;

    private bool _isDepthChargeMode;

    public void OnAttackModeChanged(DDControlPanel.AttackMode mode) => _isDepthChargeMode = mode == DDControlPanel.AttackMode.B_Depthcharge;

    protected override void OnCreated() => this.Observe(DDControlPanel.On_AttackModeChange, OnAttackModeChanged);

    protected override void OnLateFrame()
    {
        Sweep.Active = _isDepthChargeMode;
        int used = _isDepthChargeMode && GameShip.playerShip is { } own ? PointAtSubmarines(own) : 0;
        for (int i = 0; i < ArrowList.Count; i++)
            ArrowList[i].Active = i < used;
    }

    /// <summary>Returns how many arrows it has placed.</summary>
    private int PointAtSubmarines(GameShip own)
    {
        float reach = GameUtil.GetGameLengthByWorldLength(own.sonarScanRange);
        Vector2 here = HudPoint.Of(own.Node.Position).Position;
        int used = 0;
        foreach (GameShip other in own.Battle.GetAllShips())
        {
            bool isHeard =
                other.ShipType == GameShip.GameShipType.Submarine
                && other.IsAlive()
                && other.IsEnemyOf(own)
                && Vector3.Distance(other.Node.Position, own.Node.Position) <= reach;
            if (!isHeard || used == ArrowList.Count)
                continue;
            Vector2 way = HudPoint.Of(other.Node.Position).Position - here;
            if (way.Length() < NearOnScreen)
                continue;
            Node arrow = ArrowList[used++];
            arrow.LocalPosition = new Vector3(Vector2.Normalize(way) * R, 0);
            arrow.LocalAngles = new Vector3(0, 0, -MathF.Atan2(way.X, way.Y) * Angles.ToDegrees);
        }
        return used;
    }
}

/// <summary>A radar sweep. All of them turn in step.</summary>
public sealed class Indicator : Component
{
    private const double DegreesPerSecond = 300;

    public Node Radar = null!;

    protected override void OnFrame() => Radar.LocalAngles = new Vector3(0, 0, -(float)(Engine.Time.Now * DegreesPerSecond % 360));
}
