using System.Numerics;

namespace Keel;

public enum SpriteShape
{
    /// <summary>The picture fills the widget; its corners keep their shape if the atlas says so.</summary>
    Simple,

    /// <summary>Only a part shows, from <see cref="Sprite.From"/> on.</summary>
    Filled,
}

public enum FillFrom
{
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>Like a clock's hand, from the top on.</summary>
    Clockwise,
    CounterClockwise,
}

/// <summary>A picture of an atlas. A name that no atlas has shows nothing.</summary>
public sealed class Sprite : Widget
{
    private string _name = "";
    private string _atlas = "";
    private AtlasSprite? _picture;
    private bool _isFound,
        _flipX,
        _flipY;
    private SpriteShape _shape;
    private FillFrom _from;
    private float _fill = 1;

    [NameOf("sprite")]
    public string Name
    {
        get => _name;
        set
        {
            if (_name == value)
                return;
            _name = value;
            Look();
        }
    }

    /// <summary>The atlas to look in; all of them as long as none is named.</summary>
    public string Atlas
    {
        get => _atlas;
        set
        {
            if (_atlas == value)
                return;
            _atlas = value;
            Look();
        }
    }

    public SpriteShape Shape
    {
        get => _shape;
        set => Set(ref _shape, value);
    }

    public FillFrom From
    {
        get => _from;
        set => Set(ref _from, value);
    }

    /// <summary>How much of a filled sprite shows, 0..1.</summary>
    public float Fill
    {
        get => _fill;
        set => Set(ref _fill, Math.Clamp(value, 0, 1));
    }

    public bool FlipX
    {
        get => _flipX;
        set => Set(ref _flipX, value);
    }

    public bool FlipY
    {
        get => _flipY;
        set => Set(ref _flipY, value);
    }

    public AtlasSprite? Picture
    {
        get
        {
            if (_isFound)
                return _picture;
            _isFound = true;
            return _picture = Engine.Ui.Sprites.Find(_name, _atlas);
        }
    }

    internal override bool Paints => Picture is not null;

    internal override Rect PaintedRect => _picture is { Frame.Reach: > 0 } p ? Rect.Grow(p.Frame.Reach) : Rect;

    /// <summary>Gives the widget the picture's own size.</summary>
    public void UseNaturalSize()
    {
        if (Picture is { } p)
            Size = p.Size;
    }

    public override void Paint(Painter painter)
    {
        if (Picture is not { } picture)
            return;
        Rect rect = Rect;
        if (picture.Frame is not null && _shape == SpriteShape.Simple)
        {
            painter.Frame(picture, rect);
            return;
        }
        if (picture.Slice != Vector4.Zero && _shape == SpriteShape.Simple)
        {
            painter.Use(picture, picture.Size);
            SpriteQuads.Slice(painter, rect, picture, _flipX, _flipY);
            return;
        }
        painter.Use(picture, rect.Size);
        Rect uv = new(_flipX ? 1 : 0, _flipY ? 1 : 0, _flipX ? 0 : 1, _flipY ? 0 : 1);
        if (_shape == SpriteShape.Simple)
            painter.Quad(rect, uv, Painter.White);
        else
            SpriteQuads.Fill(painter, rect, uv, _from, _fill);
    }

    private void Look()
    {
        _isFound = false;
        Changed();
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Changed();
    }
}
