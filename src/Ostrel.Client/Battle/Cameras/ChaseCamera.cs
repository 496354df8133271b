/*
 * Places its node each late frame from the player ship's position, heading and length.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps its node behind and above the player's ship.</summary>
public sealed class ChaseCamera : Component
{
    protected override void OnLateFrame()
    {
        if (GameShip.playerShip is not { } ship)
            return;
        // The fixed Y replaces the ship's own, so her heave stays out.
        Vector3 pivot = ship.Node.Position with { Y = 0.2f * ship.ShipLength + 2 };
        Node.Position = pivot - ship.Node.Forward * (0.8f * ship.ShipLength + 2);
        Node.LookAt(pivot + ship.Node.Forward * 40 - Vector3.UnitY * 6);
    }
}
