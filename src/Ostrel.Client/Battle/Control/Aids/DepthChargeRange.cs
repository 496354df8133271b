/*
 * Draws the circles anew in each late frame, between Begin and End, from where the racks are and
 * point at that moment. Without a ship, or with a sunk one, nothing is added between the two
 * calls.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A circle of the blast radius where each rack's charge enters the water.</summary>
public sealed class DepthChargeRange : Component
{
    private const float ShortestFall = 0.2f;

    private WaterShapes _shapes = null!;

    protected override void OnCreated() => _shapes = Node.GetOrAdd<WaterShapes>();

    protected override void OnLateFrame()
    {
        _shapes.Begin();
        if (GameShip.playerShip is { isSunk: false } ship)
        {
            Node.Position = ship.Node.Position with { Y = WaterShapes.Lift };
            foreach (LSTurret rack in ship.Weapons.DepthChargeRacks)
                _shapes.Sector(
                    (Landing(rack) - Node.Position) with
                    {
                        Y = 0,
                    },
                    0,
                    360,
                    rack.ExplodeRadius,
                    MarkColors.Ready.WithAlpha(0.4f)
                );
        }
        _shapes.End();
    }

    private Vector3 Landing(LSTurret rack)
    {
        // Time to fall from rest, the root of 2h/g: 5 up with a gravity of 10 takes 1 second. A
        // rack below the water counts as height 0, and the shortest fall still carries the circle
        // forward.
        float fall = MathF.Sqrt(2 * MathF.Max(rack.Node.Position.Y, 0) / -Engine.Physics.Gravity.Y);
        return rack.Node.Position + rack.BodyAxis.Forward * (rack.ProjectileSpeed * MathF.Max(fall, ShortestFall));
    }
}
