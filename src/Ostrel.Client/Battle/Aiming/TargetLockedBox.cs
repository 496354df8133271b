/*
 * Frames the ship that the player's radar has locked. Each late frame takes the lock, projects the
 * ship's ends and a point above her onto the HUD, and places four corner sprites around the
 * result. A new target sets the opening to its full width; it then shrinks frame by frame, which
 * draws the corners in and fades them up together.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Four corners around the locked ship, from bow to stern and up to her masts. They close in on her when the lock is new.</summary>
public sealed class TargetLockedBox : Component
{
    private const float MIN_LENGTH = 72,
        Gap = 14,
        OpeningWidth = 60,
        ClosePerSecond = 14;

    /// <summary>Ordered by <see cref="PositionType"/>.</summary>
    public List<Sprite> SpriteList = [];

    private GameShip? _target;
    private float _opening;

    public enum PositionType
    {
        LeftUp = 0,
        RightUp = 1,
        LeftDown = 2,
        RightDown = 3,
    }

    public void SetLocked(GameShip? target)
    {
        // The same target leaves the opening alone, so this can run each frame without restarting
        // the animation.
        if (target != _target)
            (_target, _opening) = (target, OpeningWidth);
    }

    protected override void OnLateFrame()
    {
        SetLocked(GameShip.playerShip is { ShipType: not GameShip.GameShipType.Carrier } own ? own.Radar.lockTarget : null);
        Rect? frame = _target is null ? null : FrameAround(_target);
        // With 60 units of opening the box is invisible, with 15 its alpha is 0.75. Without a
        // frame the method ends below, and the opening waits unchanged.
        Node.Need<Widget>().Alpha = frame is null ? 0 : 1 - _opening / OpeningWidth;
        if (frame?.Grow(_opening) is not { Min: var min, Max: var max })
            return;
        _opening *= 1 - Smoothing.Part(ClosePerSecond, Engine.Time.RealDelta);
        Place(PositionType.LeftUp, min.X, max.Y);
        Place(PositionType.RightUp, max.X, max.Y);
        Place(PositionType.LeftDown, min.X, min.Y);
        Place(PositionType.RightDown, max.X, min.Y);
    }

    /// <summary>Null while an end of her is behind the camera.</summary>
    private static Rect? FrameAround(GameShip ship)
    {
        HudPoint bow = HudPoint.Of(ship.HeadPosition),
            stern = HudPoint.Of(ship.TailPosition),
            top = HudPoint.Of(ship.Node.Position + Vector3.UnitY * (ship.ShipLength * 0.16f));
        if (!bow.IsInFront || !stern.IsInFront)
            return null;
        // Half the span plus the gap, but at least 36: a ship 40 wide gives 20 + 14 = 34, raised
        // to 36, so the box is 72 wide.
        Vector2 min = Vector2.Min(Vector2.Min(bow.Position, stern.Position), top.Position),
            max = Vector2.Max(Vector2.Max(bow.Position, stern.Position), top.Position),
            half = Vector2.Max((max - min) / 2 + new Vector2(Gap), new Vector2(MIN_LENGTH / 2));
        return new Rect((min + max) / 2 - half, (min + max) / 2 + half);
    }

    private void Place(PositionType corner, float x, float y) => SpriteList[(int)corner].Node.Position = new Vector3(x, y, 0);
}
