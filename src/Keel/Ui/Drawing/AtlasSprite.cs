using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Keel;

/// <summary>One picture of an atlas: a frame, or a vector drawing with its own colours and texts put in.</summary>
public sealed partial class AtlasSprite
{
    private readonly ContentFile? _drawing;
    private readonly Dictionary<string, string> _values = [];
    private readonly Dictionary<string, ContentFile> _inner = [];
    private Vector2 _size;
    private string? _svg;

    internal AtlasSprite(string name, string atlas, FrameStyle frame)
    {
        Name = name;
        Atlas = atlas;
        Frame = frame;
        _size = new Vector2(100);
    }

    internal AtlasSprite(
        string name,
        string atlas,
        ContentFile drawing,
        Dictionary<string, string> values,
        Dictionary<string, ContentFile> inner
    )
    {
        Name = name;
        Atlas = atlas;
        _drawing = drawing;
        _values = values;
        _inner = inner;
        IsPhoto = !drawing.HasExtension(".svg");
        if (values.TryGetValue("shape", out string? shape) && ValueReader.ReadPlain(typeof(Vector2), shape) is Vector2 size)
            _size = size;
        if (values.TryGetValue("slice", out string? slice) && ValueReader.ReadPlain(typeof(Vector4), slice) is Vector4 sides)
            Slice = sides;
    }

    public string Name { get; }

    public string Atlas { get; }

    /// <summary>Set for frames, which are drawn for each size; all others are drawings.</summary>
    public FrameStyle? Frame { get; }

    /// <summary>Made of pixels instead of lines. Its <c>shape=</c> has its size.</summary>
    public bool IsPhoto { get; }

    /// <summary>How much of each side keeps its shape when a drawing is stretched: left, bottom, right, top; 0 is all of it.</summary>
    public Vector4 Slice { get; }

    /// <summary>The picture's own size in units.</summary>
    public Vector2 Size => _size == default && !IsPhoto ? _size = ReadSize() : _size;

    internal byte[] Photo => _drawing!.ReadBytes();

    /// <summary>The drawing with its values in place.</summary>
    internal string Svg => _svg ??= PutIn(_drawing!.ReadText());

    private string PutIn(string text) =>
        Placeholder()
            .Replace(
                text,
                m =>
                {
                    string name = m.Groups[1].Value;
                    if (!_inner.TryGetValue(name, out ContentFile? inner))
                        return _values.GetValueOrDefault(name, m.Groups[3].Value);
                    Match drawing = Drawing().Match(inner.ReadText());
                    return $"<g{NoStyle().Replace(drawing.Groups[1].Value, "")}>{PutIn(drawing.Groups[2].Value)}</g>";
                }
            );

    private Vector2 ReadSize()
    {
        Match box = ViewBox().Match(Svg);
        if (!box.Success)
            return new Vector2(64);
        var size = new Vector2(Number(box.Groups[1].ValueSpan), Number(box.Groups[2].ValueSpan));
        return _values.TryGetValue("size", out string? wanted) ? size * (Number(wanted) / Math.Max(size.X, size.Y)) : size;

        static float Number(ReadOnlySpan<char> text) => float.Parse(text, CultureInfo.InvariantCulture);
    }

    [GeneratedRegex(@"\{([a-zA-Z]\w*)(:([^{}]*))?\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex("<svg([^>]*)>(.*)</svg>", RegexOptions.Singleline)]
    private static partial Regex Drawing();

    /// <summary>What belongs to a whole picture and not to a part of one.</summary>
    [GeneratedRegex("""\s(xmlns|viewBox|width|height)=["'][^"']*["']""")]
    private static partial Regex NoStyle();

    [GeneratedRegex("""viewBox="\S+ \S+ ([\d.]+) ([\d.]+)""")]
    private static partial Regex ViewBox();
}
