using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>Turns a pointer's arrow: down to what it stands over, and to the side to which the player must look for what is out of view.</summary>
public sealed class PointerArrow : Component
{
    public HudFollower Follower = null!;
    public Node Turn = null!;

    protected override void OnLateFrame()
    {
        HudPoint point = Follower.Point;
        float degrees =
            point.IsOnScreen() ? 0
            // From above, the view also moves up and down.
            : GameCameraController.Instance is { IsCarrierView: true } ? MathF.Atan2(point.Position.X, -point.Position.Y) * Angles.ToDegrees
            : MathF.CopySign(90, point.Position.X);
        Turn.LocalAngles = new Vector3(0, 0, degrees);
    }
}
