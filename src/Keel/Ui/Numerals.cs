using System.Numerics;

namespace Keel;

/// <summary>
/// A short number that changes all the time, like a clock. Each sign is shaped once, so that a change allocates nothing, and
/// all digits are equally wide, so that nothing jitters.
/// </summary>
public sealed class Numerals : Widget
{
    private const int Longest = 16;

    private readonly char[] _text = new char[Longest];
    private readonly Dictionary<char, TextLayout> _signs = [];
    private (ITextShaper? Shaper, TextOptions Options) _shapedBy;
    private TextOptions _options = new();
    private float _digitWidth;
    private int _length;

    public ReadOnlySpan<char> Text => _text.AsSpan(0, _length);

    public string Font
    {
        get => _options.Font;
        set => SetOptions(_options with { Font = value });
    }

    public float FontSize
    {
        get => _options.FontSize;
        set => SetOptions(_options with { FontSize = value });
    }

    /// <summary>Where the number stands in the widget.</summary>
    public Pivot Align { get; init; } = Pivot.Center;

    /// <summary>How far a dark edge reaches around the signs, in units.</summary>
    public float Outline { get; init; }

    /// <summary>The font size as it is now shown.</summary>
    public float PrintedFontSize => Shape('0').FontSize;

    /// <summary>What the signs take on the screen; the widget itself may be smaller.</summary>
    public Vector2 PrintedSize
    {
        get
        {
            PrepareSigns();
            return new Vector2(TextWidth(), Shape('0').Size.Y);
        }
    }

    internal override bool Paints => _length > 0;

    /// <summary>Shows up to sixteen signs.</summary>
    public void Show(ReadOnlySpan<char> text)
    {
        if (text.SequenceEqual(Text))
            return;
        text.CopyTo(_text);
        _length = text.Length;
        Changed();
    }

    /// <summary>Shows a whole number, after a sign if one is given.</summary>
    public void Show(long number, ReadOnlySpan<char> prefix = default)
    {
        Span<char> text = stackalloc char[Longest];
        prefix.CopyTo(text);
        number.TryFormat(text[prefix.Length..], out int length);
        Show(text[..(prefix.Length + length)]);
    }

    protected override void OnShown()
    {
        base.OnShown();
        OnScreenScaled();
    }

    private void OnScreenScaled() => SetOptions(_options with { SmallestSize = Screen.SmallestTextOn(Node) });

    public override void Paint(Painter painter)
    {
        PrepareSigns();
        if (Outline > 0)
            PaintSigns(painter, new Color(0, 0, 0, 0.7f).ToRgba(), Outline);
        PaintSigns(painter, Painter.White, 0);
    }

    private void PaintSigns(Painter painter, uint color, float outline)
    {
        Vector2 part = Align.Part();
        var at = new Vector2(Rect.Min.X + (Width - TextWidth()) * part.X, Rect.Max.Y - (Height - Shape('0').Size.Y) * (1 - part.Y));
        foreach (char sign in Text)
        {
            TextLayout layout = Shape(sign);
            float margin = (WidthOf(sign) - layout.Size.X) / 2;
            foreach (PlacedGlyph g in layout.Glyphs)
                painter.Glyph(g.Face, g.Glyph, layout.FontSize, at + new Vector2(margin + g.X, -g.Y), color, color, outline);
            at.X += WidthOf(sign);
        }
    }

    private void SetOptions(in TextOptions options)
    {
        _options = options;
        Changed();
    }

    private float TextWidth()
    {
        float width = 0;
        foreach (char sign in Text)
            width += WidthOf(sign);
        return width;
    }

    private void PrepareSigns()
    {
        if (_shapedBy == (Engine.Ui.Text, _options))
            return;
        (_shapedBy, _digitWidth) = ((Engine.Ui.Text, _options), 0);
        _signs.Clear();
        for (char digit = '0'; digit <= '9'; digit++)
            _digitWidth = MathF.Max(_digitWidth, Shape(digit).Size.X);
    }

    private float WidthOf(char sign) => char.IsAsciiDigit(sign) ? _digitWidth : Shape(sign).Size.X;

    private TextLayout Shape(char sign) =>
        _signs.TryGetValue(sign, out TextLayout? known) ? known : _signs[sign] = TextLayout.Make($"{sign}", _options, Engine.Ui.Text);
}
