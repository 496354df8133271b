using System.Numerics;

namespace Keel;

/// <summary>Which point of a widget lies on its node.</summary>
public enum Pivot
{
    Center,
    Left,
    Right,
    Top,
    Bottom,
    TopLeft,
    TopRight,
    BottomLeft,
    BottomRight,
}

public static class PivotExtensions
{
    /// <summary>The point as parts of width and height, from the bottom left.</summary>
    public static Vector2 Part(this Pivot pivot) =>
        pivot switch
        {
            Pivot.Left => new(0, 0.5f),
            Pivot.Right => new(1, 0.5f),
            Pivot.Top => new(0.5f, 1),
            Pivot.Bottom => new(0.5f, 0),
            Pivot.TopLeft => new(0, 1),
            Pivot.TopRight => new(1, 1),
            Pivot.BottomLeft => new(0, 0),
            Pivot.BottomRight => new(1, 0),
            _ => new(0.5f, 0.5f),
        };
}
