namespace Keel;

/// <summary>Turns text into glyphs of fonts. All lengths are parts of the font size, so that a layout holds at every size.</summary>
public interface ITextShaper
{
    /// <summary>Shapes one line. <paramref name="font"/> is a name of the style: "text", "bold", "title".</summary>
    ShapedText Shape(string line, string font);
}

/// <summary>One glyph of a shaped line; <paramref name="Char"/> is the place of its first letter in the text.</summary>
public readonly record struct ShapedGlyph(int Face, ushort Glyph, int Char, float Advance, float OffsetX = 0, float OffsetY = 0);

public sealed class ShapedText(ShapedGlyph[] glyphs)
{
    public ShapedGlyph[] Glyphs { get; } = glyphs;

    public float Width { get; } = glyphs.Sum(static g => g.Advance);
}

/// <summary>Measures without any font: close enough for tests of everything but the text itself.</summary>
public sealed class PlainTextShaper : ITextShaper
{
    private const float Wide = 1,
        Narrow = 0.56f;

    public ShapedText Shape(string line, string font)
    {
        var glyphs = new List<ShapedGlyph>(line.Length);
        for (int i = 0; i < line.Length; i++)
        {
            if (char.IsLowSurrogate(line[i]))
                continue;
            glyphs.Add(new ShapedGlyph(0, line[i], i, TextBreaks.IsWide(line[i]) ? Wide : Narrow));
        }
        return new ShapedText([.. glyphs]);
    }
}
