using System.Numerics;

namespace Keel;

public enum TextFit
{
    /// <summary>Shrinks until all fits; what is still too long ends with "...".</summary>
    Shrink,

    /// <summary>Keeps its size; what is too long ends with "...".</summary>
    Cut,
}

public readonly record struct TextOptions
{
    public TextOptions() { }

    public string Font { get; init; } = "text";

    public float FontSize { get; init; } = 36;

    /// <summary>A smaller font size counts as this one, and no text is shrunk below it.</summary>
    public float SmallestSize { get; init; }

    /// <summary>Shrinking text may go down to this part of <see cref="SmallestSize"/>.</summary>
    public float Squeeze { get; init; } = 1;

    public TextFit Fit { get; init; }

    /// <summary>Lines are broken at its width. 0 is no limit.</summary>
    public Vector2 Room { get; init; }

    /// <summary>0 is no limit.</summary>
    public int MaxLines { get; init; }

    /// <summary>Height of a line in parts of the font size.</summary>
    public float LineHeight { get; init; } = 1.25f;

    /// <summary>Between letters, in parts of the font size.</summary>
    public float Spacing { get; init; }

    /// <summary>0 left, 0.5 middle, 1 right.</summary>
    public float Align { get; init; }
}

/// <summary>A glyph at its place: x from the text's left side, y from its top down to the baseline.</summary>
public readonly record struct PlacedGlyph(int Face, ushort Glyph, int Char, float X, float Y, float Advance);

/// <summary>Text broken into lines and put in place, in units.</summary>
public sealed class TextLayout
{
    /// <summary>How high capital letters stand over the baseline, and how the line's rest is shared above and below.</summary>
    private const float CapHeight = 0.727f;

    private const float SmallestPart = 0.55f;

    /// <summary>Lines have that much air, in parts of the font size, that the last one can do without.</summary>
    private const float Leeway = 0.05f;

    /// <summary>The same for text that must not be smaller to be readable: its letters may nearly touch the edge.</summary>
    private const float LeewayOfSmallest = 0.25f;

    private const string Dots = "...";

    private readonly List<PlacedGlyph> _glyphs = [];
    private readonly List<Line> _lines = [];

    /// <summary>A line's glyphs, its first letter and its place.</summary>
    private readonly record struct Line(int First, int End, int Start, float Width, float X = 0);

    private readonly record struct Paragraph(int Start, ShapedText Shaped);

    public IReadOnlyList<PlacedGlyph> Glyphs => _glyphs;

    public Vector2 Size { get; private set; }

    /// <summary>Smaller than asked for when the text was shrunk to fit.</summary>
    public float FontSize { get; private set; }

    public int LineCount => _lines.Count;

    public bool IsCut { get; private set; }

    public float LineStep { get; private set; }

    public static TextLayout Make(string text, in TextOptions options, ITextShaper shaper)
    {
        var layout = new TextLayout();
        List<Paragraph> paragraphs = [];
        for (int start = 0; ; )
        {
            int end = text.IndexOf('\n', start);
            paragraphs.Add(new Paragraph(start, shaper.Shape(text[start..(end < 0 ? text.Length : end)], options.Font)));
            if (end < 0)
                break;
            start = end + 1;
        }
        float size = Math.Max(options.FontSize, options.SmallestSize);
        float smallest = options.Fit == TextFit.Shrink ? Math.Max(size * SmallestPart, options.SmallestSize * options.Squeeze) : size;
        while (!layout.Fill(text, paragraphs, options, size, force: size <= smallest, shaper))
            size = Math.Max(smallest, size * 0.96f);
        return layout;
    }

    /// <summary>Where a caret stands before a letter: x, and y down to the middle of its line.</summary>
    public Vector2 CaretAt(int index)
    {
        for (int l = 0; l < _lines.Count; l++)
        {
            Line line = _lines[l];
            float y = (l + 0.5f) * LineStep;
            for (int i = line.First; i < line.End; i++)
                if (_glyphs[i].Char >= index)
                    return new Vector2(_glyphs[i].X, y);
            bool isLast = l == _lines.Count - 1 || index < _lines[l + 1].Start;
            if (isLast)
                return new Vector2(line.End > line.First ? _glyphs[line.End - 1].X + _glyphs[line.End - 1].Advance : line.X, y);
        }
        return default;
    }

    /// <summary>The letter before which a caret stands that is nearest to a point, y down from the text's top.</summary>
    public int IndexAt(Vector2 point, int length)
    {
        if (_lines.Count == 0)
            return 0;
        int l = Math.Clamp((int)(point.Y / LineStep), 0, _lines.Count - 1);
        for (int i = _lines[l].First; i < _lines[l].End; i++)
            if (point.X < _glyphs[i].X + _glyphs[i].Advance / 2)
                return _glyphs[i].Char;
        return l == _lines.Count - 1 ? length : _lines[l + 1].Start - 1;
    }

    /// <summary>The letter under a point, y down from the text's top; -1 beside the text.</summary>
    public int CharAt(Vector2 point)
    {
        foreach (PlacedGlyph g in _glyphs)
            if (point.X >= g.X && point.X < g.X + g.Advance && point.Y <= g.Y + 0.25f * FontSize && point.Y > g.Y - FontSize)
                return g.Char;
        return -1;
    }

    private bool Fill(string text, List<Paragraph> paragraphs, in TextOptions o, float size, bool force, ITextShaper shaper)
    {
        _glyphs.Clear();
        _lines.Clear();
        FontSize = size;
        LineStep = size * o.LineHeight;
        IsCut = false;
        float room = o.Room.X > 0 ? o.Room.X / size + 0.001f : float.MaxValue;
        int maxLines = o.MaxLines > 0 ? o.MaxLines : int.MaxValue;
        if (o.Room.Y > 0)
        {
            int lines = (int)((o.Room.Y + size * (size <= o.SmallestSize ? LeewayOfSmallest : Leeway)) / LineStep);
            if (lines == 0 && !force)
                return false;
            maxLines = Math.Min(maxLines, Math.Max(1, lines));
        }

        foreach (Paragraph p in paragraphs)
        {
            int first = 0;
            do
            {
                bool isLast = _lines.Count + 1 == maxLines;
                int end = FindLineEnd(text, p, first, room, o.Spacing, out bool brokeWord);
                bool isRest = end < p.Shaped.Glyphs.Length || p.Start + TextLength(text, p.Start) < text.Length;
                if (brokeWord && !force)
                    return false;
                if (isLast && isRest)
                {
                    if (!force)
                        return false;
                    AddLine(
                        p,
                        first,
                        end < p.Shaped.Glyphs.Length ? p.Shaped.Glyphs.Length : end,
                        o,
                        size,
                        room,
                        shaper.Shape(Dots, o.Font)
                    );
                    Place(o);
                    return true;
                }
                AddLine(p, first, end, o, size, room, null);
                first = SkipSpaces(text, p, end);
            } while (first < p.Shaped.Glyphs.Length);
        }
        Place(o);
        return true;
    }

    private static int TextLength(string text, int start)
    {
        int end = text.IndexOf('\n', start);
        return (end < 0 ? text.Length : end) - start;
    }

    private static int SkipSpaces(string text, in Paragraph p, int index)
    {
        ShapedGlyph[] glyphs = p.Shaped.Glyphs;
        while (index < glyphs.Length && text[p.Start + glyphs[index].Char] == ' ')
            index++;
        return index;
    }

    /// <summary>The glyph that begins the next line. A word longer than a whole line is broken.</summary>
    private static int FindLineEnd(string text, in Paragraph p, int first, float room, float spacing, out bool brokeWord)
    {
        ShapedGlyph[] glyphs = p.Shaped.Glyphs;
        brokeWord = false;
        float width = 0;
        int lastBreak = -1;
        for (int i = first; i < glyphs.Length; i++)
        {
            char c = text[p.Start + glyphs[i].Char];
            if (i > first && TextBreaks.CanBreakBetween(text[p.Start + glyphs[i - 1].Char], c))
                lastBreak = i;
            width += glyphs[i].Advance + spacing;
            if (width - spacing <= room || c == ' ')
                continue;
            if (lastBreak > first)
                return lastBreak;
            brokeWord = true;
            return Math.Max(i, first + 1);
        }
        return glyphs.Length;
    }

    private void AddLine(in Paragraph p, int first, int end, in TextOptions o, float size, float room, ShapedText? dots)
    {
        int start = _glyphs.Count;
        float x = 0,
            widest = room - (dots?.Width ?? 0);
        for (int i = first; i < end; i++)
        {
            ShapedGlyph g = p.Shaped.Glyphs[i];
            if (dots is not null && x + g.Advance > widest)
                break;
            _glyphs.Add(new PlacedGlyph(g.Face, g.Glyph, p.Start + g.Char, (x + g.OffsetX) * size, -g.OffsetY * size, g.Advance * size));
            x += g.Advance + o.Spacing;
        }
        if (dots is not null)
        {
            IsCut = true;
            int at = _glyphs.Count > 0 ? _glyphs[^1].Char : p.Start;
            foreach (ShapedGlyph g in dots.Glyphs)
            {
                _glyphs.Add(new PlacedGlyph(g.Face, g.Glyph, at, x * size, 0, g.Advance * size));
                x += g.Advance + o.Spacing;
            }
        }
        _lines.Add(new Line(start, _glyphs.Count, LetterAt(p, first), Math.Max(0, x - o.Spacing) * size));
    }

    private static int LetterAt(in Paragraph p, int glyph) => p.Start + (glyph < p.Shaped.Glyphs.Length ? p.Shaped.Glyphs[glyph].Char : 0);

    private void Place(in TextOptions o)
    {
        float widest = 0;
        foreach (Line line in _lines)
            widest = Math.Max(widest, line.Width);
        float baseline = (LineStep + CapHeight * FontSize) / 2;
        for (int l = 0; l < _lines.Count; l++)
        {
            Line line = _lines[l];
            float x = (widest - line.Width) * o.Align,
                y = baseline + l * LineStep;
            _lines[l] = line with { X = x };
            for (int i = line.First; i < line.End; i++)
                _glyphs[i] = _glyphs[i] with { X = _glyphs[i].X + x, Y = _glyphs[i].Y + y };
        }
        Size = new Vector2(widest, _lines.Count * LineStep);
    }
}
