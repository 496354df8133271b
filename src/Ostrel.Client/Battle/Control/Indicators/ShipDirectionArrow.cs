/*
 * Draws a curved row of chevrons on the water from the own ship's bow or stern while the pad is
 * touched. Each late frame reads the touch, times how long one side has been held, and has Draw
 * refill the WaterShapes mesh between Begin and End. Once the touch ends, a single empty pass
 * clears the mesh, and later frames return early.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Five arrows at the bow or the stern while the pad is touched. The far ones dim the longer it is held to one side.</summary>
public sealed class ShipDirectionArrow : Component
{
    private const int Arrows = 5;
    private const float TurnPerArrow = 15;

    public Color AheadColor = Color.White,
        AsternColor = Color.White;

    private WaterShapes _shapes = null!;
    private int _side;
    private float _heldFor;
    private bool _isDrawn;

    protected override void OnStarted() => _shapes = Node.Need<WaterShapes>();

    protected override void OnLateFrame()
    {
        Vector2 push = GameJoystick.Touch;
        int side = Helm.Direction(push.X);
        (_heldFor, _side) = (side != 0 && side == _side ? _heldFor + Engine.Time.Delta : 0, side);
        GameShip? ship = push == default ? null : JoystickController.Own?.Ship;
        if (ship is null && !_isDrawn)
            return;
        _isDrawn = ship is not null;
        _shapes.Begin();
        if (ship is not null)
            Draw(ship, isAhead: push.Y > 0);
        _shapes.End();
    }

    private void Draw(GameShip ship, bool isAhead)
    {
        Vector3 end = isAhead ? ship.HeadPosition : ship.TailPosition;
        Node.Position = WaterShapes.LevelOf(end);
        float spacing = ship.ShipLength / 10,
            yaw = Angles.YawOf(end - ship.Node.Position);
        Vector3 at = Vector3.Zero;
        for (int i = 0; i < Arrows; i++, yaw += _side * TurnPerArrow)
        {
            at += WaterShapes.Along(yaw) * spacing;
            // The far end dims first: arrow 4 after one second on a side, arrow 0 after five.
            float alpha = _heldFor > Arrows - i ? 0.5f : 0.8f;
            _shapes.Chevron(at, yaw, spacing * (0.7f + 0.03f * i), (isAhead ? AheadColor : AsternColor).WithAlpha(alpha));
        }
    }
}
