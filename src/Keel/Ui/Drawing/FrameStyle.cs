using System.Globalization;

namespace Keel;

/// <summary>
/// A panel, button or bar that is drawn for the size it has: lines stay whole pixels, corners round, gradients smooth.
/// Lengths are in units.
/// </summary>
public sealed record FrameStyle
{
    public Color Top { get; private set; } = Color.White;

    public Color Bottom { get; private set; } = Color.White;

    public Color BorderTop { get; private set; } = Color.Clear;

    public Color BorderBottom { get; private set; } = Color.Clear;

    /// <summary>Thickness of the border; it is never thinner than a pixel.</summary>
    public float Line { get; private set; } = 2;

    public float Radius { get; private set; }

    /// <summary>Corners are cut off straight instead of round.</summary>
    public bool IsCut { get; private set; }

    /// <summary>Which corners are shaped: top left, top right, bottom right, bottom left.</summary>
    public (bool TopLeft, bool TopRight, bool BottomRight, bool BottomLeft) Corners { get; private set; } = (true, true, true, true);

    /// <summary>How far the shadow or glow reaches.</summary>
    public float Shadow { get; private set; }

    public Color ShadowColor { get; private set; } = new(0, 0, 0, 0.5f);

    /// <summary>How far the shadow falls down.</summary>
    public float Drop { get; private set; }

    /// <summary>A line of light along the upper edge.</summary>
    public Color Shine { get; private set; } = Color.Clear;

    /// <summary>How far the drawing reaches beyond the widget.</summary>
    public float Reach => Shadow > 0 ? Shadow + MathF.Abs(Drop) : 0;

    /// <summary>Only the width can be stretched when colours run from top to bottom.</summary>
    public bool HasGradient => Top != Bottom || BorderTop != BorderBottom;

    internal static FrameStyle? Read(Dictionary<string, string> values, out string? problem)
    {
        var style = new FrameStyle();
        problem = null;
        foreach ((string name, string value) in values)
        {
            if (style.Set(name.ToLowerInvariant(), value))
                continue;
            problem = $"a frame has no {name}={value}";
            return null;
        }
        return style;
    }

    private bool Set(string name, string value)
    {
        switch (name)
        {
            case "fill":
                return TwoColors(value, (a, b) => (Top, Bottom) = (a, b));
            case "border":
                return TwoColors(value, (a, b) => (BorderTop, BorderBottom) = (a, b));
            case "line":
                return Number(value, n => Line = n);
            case "radius":
                return Number(value, n => Radius = n);
            case "cut":
                IsCut = true;
                return Number(value, n => Radius = n);
            case "corners":
                string[] corners = value.Split(',');
                Corners = (corners.Contains("tl"), corners.Contains("tr"), corners.Contains("br"), corners.Contains("bl"));
                return Array.TrueForAll(corners, static c => c is "tl" or "tr" or "br" or "bl");
            case "shadow":
                return Number(value, n => Shadow = n);
            case "shadowcolor":
                return TwoColors(value, (a, _) => ShadowColor = a);
            case "drop":
                return Number(value, n => Drop = n);
            case "shine":
                return TwoColors(value, (a, _) => Shine = a);
            default:
                return name.Length <= 2;
        }
    }

    private static bool Number(string text, Action<float> set)
    {
        if (!float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number))
            return false;
        set(number);
        return true;
    }

    private static bool TwoColors(string text, Action<Color, Color> set)
    {
        int comma = text.IndexOf(',');
        if (!Color.TryParse(comma < 0 ? text : text.AsSpan(0, comma), out Color first))
            return false;
        Color second = first;
        if (comma >= 0 && !Color.TryParse(text.AsSpan(comma + 1), out second))
            return false;
        set(first, second);
        return true;
    }
}
