using System.Numerics;

namespace Keel;

/// <summary>
/// A mini-map: shows the ground from above, north up, in the widget of its node. The <see cref="MapIcon"/>s below it place
/// themselves. Put it on a panel that clips.
/// </summary>
public sealed class MapView : Component
{
    /// <summary>A child that is stretched over <see cref="Bounds"/>, or null.</summary>
    public Widget? Chart { get; set; }

    /// <summary>The ground that the map covers, in x and z. The view never leaves it.</summary>
    public Rect Bounds { get; set; } = new(0, 0, 1, 1);

    /// <summary>At 1 the whole map fits into the widget.</summary>
    public float Zoom { get; set; } = 1;

    /// <summary>Kept in the middle as far as the bounds allow.</summary>
    public Node? Follows { get; set; }

    /// <summary>Canvas units for one unit of the world.</summary>
    public float Scale => Zoom * MathF.Min(Size.X / Bounds.Width, Size.Y / Bounds.Height);

    internal Vector2 Size => Node.Widget?.Size ?? Vector2.One;

    private Vector2 Center
    {
        get
        {
            if (!Follows.Exists())
                return Bounds.Center;
            var play = Vector2.Max((Bounds.Size - Size / Scale) / 2, Vector2.Zero);
            return Vector2.Clamp(new Vector2(Follows.Position.X, Follows.Position.Z), Bounds.Center - play, Bounds.Center + play);
        }
    }

    /// <summary>A point of the world, from the middle of the widget.</summary>
    public Vector2 ToMap(Vector3 world) => (new Vector2(world.X, world.Z) - Center) * Scale;

    protected override void OnLateFrame()
    {
        if (Chart is null)
            return;
        Chart.Size = Bounds.Size * Scale;
        Chart.Node.LocalPosition = new Vector3((Bounds.Center - Center) * Scale, 0);
    }
}
