namespace Keel;

/// <summary>A plain rectangle: lines, dimmed backgrounds, carets.</summary>
public sealed class Box : Widget
{
    private Color? _bottomColor;

    /// <summary>With it, the box runs from <see cref="Widget.Color"/> at its top to this colour.</summary>
    public Color? BottomColor
    {
        get => _bottomColor;
        set
        {
            if (_bottomColor == value)
                return;
            _bottomColor = value;
            Changed();
        }
    }

    internal override bool Paints => true;

    internal override Color Tint => Color.White;

    public override void Paint(Painter painter)
    {
        painter.UseNothing();
        uint top = Color.WithAlpha(1).ToRgba(),
            bottom = _bottomColor?.ToRgba() ?? top;
        Rect r = Rect;
        painter.Quad(
            new Corner(new(r.Min.X, r.Max.Y), default, top),
            new Corner(r.Max, default, top),
            new Corner(new(r.Max.X, r.Min.Y), default, bottom),
            new Corner(r.Min, default, bottom)
        );
    }

    protected override void OnTinted() => Changed();
}
