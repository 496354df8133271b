using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Keel;

/// <summary>
/// Ties one side of a widget to a place on another object, the widget above it unless one is named.
/// </summary>
/// <remarks>
/// Written "20" it keeps that distance inwards from the same side; "50%-10" is a part of the other's width or height,
/// from left or bottom, and an offset to the right or up; "Tabs:100%+12" names the object, a neighbour or one further up.
/// </remarks>
public readonly record struct Anchor : IParsable<Anchor>
{
    private readonly bool _isInset;

    private Anchor(float relative, float offset, bool isInset, Node? target, string? targetPath)
    {
        Relative = relative;
        Offset = offset;
        _isInset = isInset;
        Target = target;
        TargetPath = targetPath;
    }

    /// <summary>0 is the left or bottom side of the other object, 1 its right or top.</summary>
    public float Relative { get; }

    public float Offset { get; }

    public Node? Target { get; }

    public string? TargetPath { get; }

    public static Anchor At(float relative, float offset = 0, Node? target = null) => new(relative, offset, false, target, null);

    /// <summary>A distance inwards from the same side.</summary>
    public static Anchor Inset(float distance, Node? target = null) => new(0, distance, true, target, null);

    public static implicit operator Anchor(float inset) => Inset(inset);

    internal float Place(float low, float high, bool isHighSide)
    {
        if (_isInset)
            return isHighSide ? high - Offset : low + Offset;
        return low + (high - low) * Relative + Offset;
    }

    public static Anchor Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out Anchor anchor)
            ? anchor
            : throw new FormatException($"\"{s}\" is no anchor: write 20, 50%-10 or Name:100%+12");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out Anchor result)
    {
        result = default;
        if (s is null)
            return false;
        int colon = s.LastIndexOf(':');
        string? path = colon < 0 ? null : s[..colon];
        ReadOnlySpan<char> place = s.AsSpan(colon + 1);
        int percent = place.IndexOf('%');
        float relative = 0,
            offset = 0;
        if (percent >= 0 && !TryNumber(place[..percent], out relative))
            return false;
        ReadOnlySpan<char> rest = place[(percent + 1)..];
        if ((percent < 0 || !rest.IsEmpty) && !TryNumber(rest, out offset))
            return false;
        result = new Anchor(relative / 100, offset, percent < 0, null, path);
        return true;
    }

    private static bool TryNumber(ReadOnlySpan<char> text, out float value) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
