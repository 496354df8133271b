using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Turns its node about the middle of the screen towards a danger: up is where the camera looks.</summary>
public sealed class BearingArrow : Component
{
    /// <summary>One arrow covers this many degrees to either side.</summary>
    private const float Width = 24;

    private float _bearing;

    /// <summary>A child that stays upright, or null.</summary>
    public Node? Sign;

    /// <summary>A child that hides while an earlier arrow of the same kind points there, as for a spread of torpedoes. Or null.</summary>
    public Node? Arrow;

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
        _bearing = MathF.Atan2(way.X * right.X + way.Z * right.Z, way.Z * right.X - way.X * right.Z) * Angles.ToDegrees;
        Node.LocalAngles = new Vector3(0, 0, -_bearing);
        Sign?.Rotation = Quaternion.Identity;
        Arrow?.Active = !IsCovered();
    }

    private bool IsCovered()
    {
        IReadOnlyList<Node> arrows = Node.Parent!.Children;
        for (int i = 0; i < arrows.Count && arrows[i] != Node; i++)
            if (
                arrows[i].Name == Node.Name
                && arrows[i].Get<BearingArrow>() is { Arrow.Active: true } other
                && MathF.Abs(Angles.Difference(other._bearing, _bearing)) < Width
            )
                return true;
        return false;
    }
}
