using System.Numerics;

namespace Keel;

/// <summary>A rectangle along the axes. In widget space y goes up, in window pixels it goes down.</summary>
public readonly record struct Rect(Vector2 Min, Vector2 Max)
{
    /// <summary>Holds every point: the clip of what is not clipped.</summary>
    public static readonly Rect Everywhere = new(new Vector2(-1e7f), new Vector2(1e7f));

    public Rect(float left, float bottom, float right, float top)
        : this(new Vector2(left, bottom), new Vector2(right, top)) { }

    public Vector2 Size => Max - Min;

    public float Width => Max.X - Min.X;

    public float Height => Max.Y - Min.Y;

    public Vector2 Center => (Min + Max) / 2;

    public bool IsEmpty => Max.X <= Min.X || Max.Y <= Min.Y;

    public bool Contains(Vector2 p) => p.X >= Min.X && p.X <= Max.X && p.Y >= Min.Y && p.Y <= Max.Y;

    public bool Overlaps(in Rect o) => Min.X < o.Max.X && o.Min.X < Max.X && Min.Y < o.Max.Y && o.Min.Y < Max.Y;

    public bool Covers(in Rect o) => o.Min.X >= Min.X && o.Max.X <= Max.X && o.Min.Y >= Min.Y && o.Max.Y <= Max.Y;

    public Rect Intersect(in Rect o) => new(Vector2.Max(Min, o.Min), Vector2.Min(Max, o.Max));

    public Rect Union(in Rect o) => new(Vector2.Min(Min, o.Min), Vector2.Max(Max, o.Max));

    public Rect Grow(float by) => new(Min - new Vector2(by), Max + new Vector2(by));
}
