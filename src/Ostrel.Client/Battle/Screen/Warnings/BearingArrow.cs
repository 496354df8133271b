using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Turns its node about the middle of the screen towards a danger: up is where the camera looks.</summary>
public sealed class BearingArrow : Component
{
    /// <summary>A child that stays upright, or null.</summary>
    public Node? Sign;

    /// <summary>Followed while it exists.</summary>
    public Node? Source { get; set; }

    public Vector3 Place { get; set; }

    protected override void OnLateFrame()
    {
        if (GameShip.playerShip is not { } ship || Engine.Graphics.MainCamera is not { } camera)
            return;
        if (Source.Exists())
            Place = Source.Position;
        Vector3 way = Place - ship.Node.Position;
        // The camera's right stays level even when it looks straight down.
        Vector3 right = camera.Node.Right;
        float bearing = MathF.Atan2(way.X * right.X + way.Z * right.Z, way.Z * right.X - way.X * right.Z);
        Node.LocalAngles = new Vector3(0, 0, -bearing * Angles.ToDegrees);
        Sign?.Rotation = Quaternion.Identity;
    }
}
