/*
 * Direction and the two tubes are set from outside, and each late frame draws from whatever they
 * hold then. The direction picks the front or back tube; if it is Unknown, or the tube is missing
 * or has no target, nothing is added between Begin and End. The lead is computed by TorpedoRange,
 * as for gun ships.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>At the end of a submarine that faces the aim point: the sector of her tubes, the torpedo's lane, and the lead on the lock.</summary>
public sealed class SSTorpedoRange : Component
{
    private const float SectorRadius = 10,
        LaneStart = 0.5f,
        LaneDegrees = 3;

    private WaterShapes _shapes = null!;
    private LSTurret? _front,
        _back;

    public SSFaceDirection Direction { get; set; } = SSFaceDirection.Unknown;

    public void SetTorpedoTurret(LSTurret? front, LSTurret? back) => (_front, _back) = (front, back);

    protected override void OnCreated() => _shapes = Node.GetOrAdd<WaterShapes>();

    protected override void OnLateFrame()
    {
        // The OutRange values still pick a tube, so the player sees the sector and how far the aim
        // lies outside it.
        LSTurret? tube = Direction switch
        {
            SSFaceDirection.Front or SSFaceDirection.FrontOutRange => _front,
            SSFaceDirection.Back or SSFaceDirection.BackOutRange => _back,
            _ => null,
        };
        _shapes.Begin();
        if (tube.Exists() && tube.GetTarget() is { } aim)
            Draw(tube, aim.Position);
        _shapes.End();
    }

    private void Draw(LSTurret tube, Vector3 aim)
    {
        GameShip boat = tube.Ship;
        // The sea is opaque from above, so the marks stay on it until the camera goes under.
        Node.Position =
            Engine.Graphics.MainCamera?.Node.Position.Y > 0 ? tube.Node.Position with { Y = WaterShapes.Lift } : tube.Node.Position;
        // The sector is centred on the tube node's forward, while the lane follows the aim point.
        // Both start at this node, which must be moved to the tube first.
        float rest = Angles.YawOf(tube.Node.Forward),
            yaw = Angles.YawOf(aim - Node.Position),
            range = GameUtil.GetGameLengthByWorldLength(boat.torpedoRange);
        _shapes.Sector(
            Vector3.Zero,
            rest - SSFireController.FiringAngle,
            rest + SSFireController.FiringAngle,
            SectorRadius,
            MarkColors.Sector
        );
        if (boat.Radar.lockTarget is { } target)
            _shapes.Lane(TorpedoRange.LeadYaw(Node.Position, target, tube.ProjectileSpeed), LaneDegrees, LaneStart, range, MarkColors.Lead);
        // The direction alone decides between lane and ray; the angle is not checked again here.
        // Whoever sets Direction must keep it in step with the aim.
        if (Direction is SSFaceDirection.Front or SSFaceDirection.Back)
            _shapes.Lane(yaw, LaneDegrees, LaneStart, range, MarkColors.Ready.WithAlpha(0.85f));
        else
            _shapes.Ray(yaw, LaneStart, range, MarkColors.OutOfSector);
    }
}
