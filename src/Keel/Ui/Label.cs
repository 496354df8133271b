using System.Numerics;

namespace Keel;

public enum TextEffect
{
    None,
    Shadow,
    Outline,
}

/// <summary>
/// Text. A label takes the size of its text as long as it was given none; with a width alone it grows in height. What does
/// not fit is made smaller, and cut as a last resort: text never runs over its widget.
/// </summary>
public sealed class Label : Widget
{
    /// <summary>A whole word in letters a pixel too small reads better than half a word.</summary>
    private const float Squeeze = 0.9f;

    private string _text = "";
    private string? _key;
    private bool _markup = true;
    private TextOptions _options = new();
    private Pivot? _align;
    private Color? _bottomColor;
    private TextEffect _effect;
    private Color _effectColor = new(0, 0, 0, 0.6f);
    private float _effectSize = 2;
    private TextMarkup _parsed = TextMarkup.Plain("");
    private TextLayout? _layout;
    private ITextShaper? _layoutBy;
    private string _languageTag = "";
    private bool _ownWidth,
        _ownHeight,
        _isMeasuring;

    public Label()
    {
        Size = Vector2.Zero;
        _ownWidth = _ownHeight = false;
    }

    public string Text
    {
        get => _text;
        set
        {
            _key = null;
            SetText(value);
        }
    }

    /// <summary>Shows the text of this key in the language of the moment, until another text is set.</summary>
    [NameOf("text")]
    public string? Key
    {
        get => _key;
        set
        {
            _key = value;
            if (IsShown)
                OnLanguageChanged();
        }
    }

    /// <summary>Stands in for the text where that is too long for its place, until another text is set.</summary>
    public string ShortText
    {
        get;
        set => Set(ref field, value);
    } = "";

    /// <summary>Inline colours and links count. Switch it off for what players typed.</summary>
    public bool Markup
    {
        get => _markup;
        set => Set(ref _markup, value);
    }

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

    public TextFit Fit
    {
        get => _options.Fit;
        set => SetOptions(_options with { Fit = value });
    }

    public int MaxLines
    {
        get => _options.MaxLines;
        set => SetOptions(_options with { MaxLines = value });
    }

    /// <inheritdoc cref="TextOptions.LineHeight"/>
    public float LineHeight
    {
        get => _options.LineHeight;
        set => SetOptions(_options with { LineHeight = value });
    }

    /// <inheritdoc cref="TextOptions.Spacing"/>
    public float Spacing
    {
        get => _options.Spacing;
        set => SetOptions(_options with { Spacing = value });
    }

    /// <summary>Where the text stands in the widget; the side of the pivot as long as nothing is set.</summary>
    public Pivot Align
    {
        get => _align ?? Pivot;
        set => Set(ref _align, value);
    }

    /// <summary>With it, letters run from <see cref="Widget.Color"/> at their top to this colour.</summary>
    public Color? BottomColor
    {
        get => _bottomColor;
        set => Set(ref _bottomColor, value);
    }

    public TextEffect Effect
    {
        get => _effect;
        set => Set(ref _effect, value);
    }

    public Color EffectColor
    {
        get => _effectColor;
        set => Set(ref _effectColor, value);
    }

    /// <summary>How far the shadow falls or the outline reaches, in units.</summary>
    public float EffectSize
    {
        get => _effectSize;
        set => Set(ref _effectSize, value);
    }

    /// <summary>The size of the text as it is now shown.</summary>
    public Vector2 PrintedSize => Layout.Size;

    public TextLayout Layout
    {
        get
        {
            ITextShaper shaper = Engine.Ui.Text;
            if (_layout is not null && _layoutBy == shaper)
                return _layout;
            _layoutBy = shaper;
            _layout = LayOut(_text, shaper);
            if (_layout.IsCut && ShortText.Length > 0)
                _layout = LayOut(ShortText, shaper);
            else if (_layout.IsCut && _options.Fit == TextFit.Shrink && LayOut(_text, shaper, Squeeze) is { IsCut: false } whole)
                _layout = whole;
            _isMeasuring = true;
            Size = new Vector2(_ownWidth ? Width : _layout.Size.X, _ownHeight ? Height : _layout.Size.Y);
            _isMeasuring = false;
            return _layout;
        }
    }

    internal override bool Paints => _text.Length > 0;

    internal override Color Tint => Color.White;

    internal override Rect PaintedRect => Rect.Grow(_effect == TextEffect.None ? FontSize * 0.2f : _effectSize + FontSize * 0.2f);

    /// <summary>The id of the link under a point of the label's space, or null.</summary>
    public string? UrlAt(Vector2 point)
    {
        Vector2 topLeft = TopLeft();
        int index = Layout.CharAt(new Vector2(point.X - topLeft.X, topLeft.Y - point.Y));
        return index < 0 ? null : SpanAt(index).Url;
    }

    public override void Paint(Painter painter)
    {
        TextLayout layout = Layout;
        Vector2 topLeft = TopLeft();
        uint effect = _effectColor.ToRgba();
        if (_effect == TextEffect.Shadow)
            PaintAll(topLeft + new Vector2(0, -_effectSize), 0);
        if (_effect == TextEffect.Outline)
            PaintAll(topLeft, _effectSize);

        uint top = Color.WithAlpha(1).ToRgba(),
            bottom = _bottomColor?.ToRgba() ?? top;
        int span = -1;
        uint? own = null;
        foreach (PlacedGlyph g in layout.Glyphs)
        {
            while (span + 1 < _parsed.Spans.Count && _parsed.Spans[span + 1].Start <= g.Char)
                own = _parsed.Spans[++span].Color?.ToRgba();
            painter.Glyph(g.Face, g.Glyph, layout.FontSize, topLeft + new Vector2(g.X, -g.Y), own ?? top, own ?? bottom);
        }

        void PaintAll(Vector2 from, float outline)
        {
            foreach (PlacedGlyph g in layout.Glyphs)
                painter.Glyph(g.Face, g.Glyph, layout.FontSize, from + new Vector2(g.X, -g.Y), effect, effect, outline);
        }
    }

    private TextLayout LayOut(string text, ITextShaper shaper, float squeeze = 1)
    {
        _parsed = _markup ? TextMarkup.Parse(text) : TextMarkup.Plain(text);
        var room = new Vector2(_ownWidth ? Width : 0, _ownHeight ? Height : 0);
        return TextLayout.Make(_parsed.Text, _options with { Room = room, Align = Align.Part().X, Squeeze = squeeze }, shaper);
    }

    protected override void OnResized(Vector2 before)
    {
        if (_isMeasuring)
            return;
        _ownWidth |= Width != before.X;
        _ownHeight |= Height != before.Y;
        _layout = null;
    }

    protected override void OnTinted() => Changed();

    protected override void OnShown()
    {
        base.OnShown();
        OnScreenScaled();
        OnLanguageChanged();
        _ = Layout;
    }

    private void OnScreenScaled() => SetOptions(_options with { SmallestSize = Screen.SmallestTextOn(Node) });

    private void OnLanguageChanged()
    {
        if (_key is not null)
            SetText(Engine.Texts[_key]);
        Set(ref _languageTag, Engine.Texts.Tag);
    }

    private void SetText(string? text)
    {
        if (_text == (text ??= ""))
            return;
        _text = text;
        ShortText = "";
        Redo();
    }

    private Vector2 TopLeft()
    {
        Vector2 part = Align.Part(),
            room = Size - Layout.Size;
        return new Vector2(Rect.Min.X + room.X * part.X, Rect.Max.Y - room.Y * (1 - part.Y));
    }

    private TextMarkup.Span SpanAt(int index)
    {
        TextMarkup.Span found = default;
        foreach (TextMarkup.Span span in _parsed.Spans)
            if (span.Start <= index)
                found = span;
        return found;
    }

    private void SetOptions(in TextOptions options)
    {
        if (_options == options)
            return;
        _options = options;
        Redo();
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Redo();
    }

    private void Redo()
    {
        _layout = null;
        Changed();
        if (IsShown)
            _ = Layout;
    }
}
