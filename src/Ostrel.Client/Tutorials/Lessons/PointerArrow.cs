using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>Turns a pointer's arrow: down to what it stands over, and to the side to which the player must look for what is out of view.</summary>
public sealed class PointerArrow : Component
{
    /// <summary>Between the top of a ship's title and the middle of the arrow, which swings.</summary>
    private const float AboveTitle = 56;

    /// <summary>Kept free for the teacher's words.</summary>
    private const float TopRoom = 280;

    public HudFollower Follower = null!;
    public Node Turn = null!;

    protected override void OnLateFrame()
    {
        // Small windows print titles larger.
        if (Follower.Target?.Get<ShipHud>()?.Title is { IsVisible: true } title)
        {
            Follower.WorldOffset = title.Follow.WorldOffset;
            Follower.ScreenOffset = title.Follow.ScreenOffset + Vector2.UnitY * (title.SizeOf(title.Allowed).Y + AboveTitle);
        }
        HudPoint point = Follower.Point;
        Turn.LocalPosition = Vector3.UnitY * MathF.Min(point.HalfScreen.Y - TopRoom - Node.Position.Y, 0);
        float degrees =
            point.IsOnScreen() ? 0
            // From above, the view also moves up and down.
            : GameCameraController.Instance is { IsCarrierView: true } ? MathF.Atan2(point.Position.X, -point.Position.Y) * Angles.ToDegrees
            : MathF.CopySign(90, point.Position.X);
        Turn.LocalAngles = new Vector3(0, 0, degrees);
    }
}
