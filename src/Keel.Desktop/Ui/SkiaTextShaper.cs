/*
 * Turns a line of text into glyphs measured in parts of the font size, and keeps the results.
 * Shape answers from its cache if it can. If not, it walks the line: RunEnd finds how far one face
 * reaches, and ShapeRun lets HarfBuzz shape that stretch and appends to the shared list _glyphs.
 * The result gets its own copy, so the next call may empty the list.
 */
using System.Text;

namespace Keel.Desktop;

/// <summary>Shapes text with the fonts of the system. It needs no window, so tests measure as players see it.</summary>
public sealed class SkiaTextShaper : ITextShaper
{
    /// <summary>Numbers that count up would fill the memory in the end.</summary>
    private const int MostKept = 8192;

    /// <summary>
    /// The language tag is part of the key because HarfBuzz may choose other glyphs for the same
    /// line and font in another language.
    /// </summary>
    private readonly Dictionary<(string Line, string Font, string Language), ShapedText> _kept = [];
    private readonly List<ShapedGlyph> _glyphs = [];
    private readonly Texts _texts;

    public SkiaTextShaper(Engine engine) => (Fonts, _texts) = (new FontBook(engine.Assets, engine.Log), engine.Texts);

    internal FontBook Fonts { get; }

    public ShapedText Shape(string line, string font)
    {
        if (_kept.TryGetValue((line, font, _texts.Tag), out ShapedText? text))
            return text;
        if (_kept.Count >= MostKept)
            _kept.Clear();
        _glyphs.Clear();
        for (int start = 0; start < line.Length; )
        {
            int end = RunEnd(line, start, font, out int face);
            ShapeRun(line, start, end, face);
            start = end;
        }
        return _kept[(line, font, _texts.Tag)] = new ShapedText([.. _glyphs]);
    }

    /// <summary>How far one face goes. Spaces and signs stay with the letters before them if those have them.</summary>
    private int RunEnd(string line, int start, string font, out int face)
    {
        face = -1;
        int i = start;
        while (i < line.Length)
        {
            // Half a surrogate pair counts as U+FFFD, which is one char long, so the walk still
            // moves on.
            Rune letter = Rune.TryGetRuneAt(line, i, out Rune r) ? r : Rune.ReplacementChar;
            bool isLoose = !Rune.IsLetterOrDigit(letter);
            int own = Fonts.FaceOf(font, letter);
            if (face < 0)
                face = own;
            else if (own != face && !(isLoose && Fonts[face].Has(letter.Value)))
                break;
            i += letter.Utf16SequenceLength;
        }
        return i;
    }

    private void ShapeRun(string line, int start, int end, int faceId)
    {
        FontFace face = Fonts[faceId];
        using var buffer = new HarfBuzzSharp.Buffer();
        // HarfBuzz gets the whole line with a range, so clusters count chars from the start of the
        // line, not of the run.
        buffer.AddUtf16(line, start, end - start);
        if (_texts.Tag.Length > 0)
            buffer.Language = new HarfBuzzSharp.Language(_texts.Tag);
        buffer.GuessSegmentProperties();
        // Set after the guess, which would turn some scripts right to left.
        buffer.Direction = HarfBuzzSharp.Direction.LeftToRight;
        face.Shaper.Shape(buffer, face.Features);
        ReadOnlySpan<HarfBuzzSharp.GlyphInfo> glyphs = buffer.GetGlyphInfoSpan();
        ReadOnlySpan<HarfBuzzSharp.GlyphPosition> places = buffer.GetGlyphPositionSpan();
        const float part = 1f / FontFace.Em;
        for (int i = 0; i < glyphs.Length; i++)
            _glyphs.Add(
                new ShapedGlyph(
                    faceId,
                    (ushort)glyphs[i].Codepoint,
                    (int)glyphs[i].Cluster,
                    places[i].XAdvance * part,
                    places[i].XOffset * part,
                    places[i].YOffset * part
                )
            );
    }
}
