using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Hub;

/// <summary>A tug on her round through the bay: an oval around the place where her node was put.</summary>
public sealed class HarbourRound : Component
{
    /// <summary>Half the oval's width and length.</summary>
    public Vector2 Oval = new(10, 30);

    /// <summary>Units a second; below 0 she goes against the clock.</summary>
    public float Speed = 0.55f;

    /// <summary>Where on the oval she is, in degrees.</summary>
    public float Angle;

    private Vector3 _middle;

    protected override void OnCreated()
    {
        _middle = Node.LocalPosition;
        var shape = new ShapeBuilder(Detail.Near);
        new SeaMarks(shape).Tug(Vector3.Zero, 0);
        MeshView view = Node.Add<MeshView>();
        (view.Mesh, view.Material) = (shape.ToMesh("Tug", ShipScale.UnitsPerMetre), ShipSkin.Plain);
        Steer(0);
        Node.Add<Wake>(static wake => (wake.Length, wake.Beam) = (2.6f, 0.7f));
    }

    protected override void OnFrame() => Steer(Engine.Time.Delta);

    private void Steer(float seconds)
    {
        (float sin, float cos) = MathF.SinCos(Angle * Angles.ToRadians);
        var ahead = new Vector3(cos * Oval.X, 0, -sin * Oval.Y);
        Angle = (Angle + Speed * seconds / ahead.Length() * Angles.ToDegrees) % 360;
        Node.LocalPosition = _middle + new Vector3(sin * Oval.X, 0, cos * Oval.Y);
        Node.LocalRotation = Angles.LookAlong(ahead * Speed);
    }
}
