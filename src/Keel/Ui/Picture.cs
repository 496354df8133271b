using System.Numerics;

namespace Keel;

/// <summary>Shows a texture: a photo, a downloaded picture or what a camera sees.</summary>
public sealed class Picture : Widget
{
    private Texture? _texture;
    private bool _cover;

    public Texture? Texture
    {
        get => _texture;
        set
        {
            if (_texture == value)
                return;
            _texture = value;
            Changed();
        }
    }

    /// <summary>Keeps the texture's shape and cuts off what is over, instead of stretching it.</summary>
    public bool Cover
    {
        get => _cover;
        set
        {
            _cover = value;
            Changed();
        }
    }

    internal override bool Paints => _texture is not null;

    public override void Paint(Painter painter)
    {
        if (_texture is null)
            return;
        painter.Use(_texture);
        var uv = new Rect(Vector2.Zero, Vector2.One);
        if (_cover && Width > 0 && Height > 0)
        {
            var part = new Vector2(Width / Height, (float)_texture.Width / _texture.Height);
            Vector2 shown = part.X > part.Y ? new Vector2(1, part.Y / part.X) : new Vector2(part.X / part.Y, 1);
            uv = new Rect((Vector2.One - shown) / 2, (Vector2.One + shown) / 2);
        }
        painter.Quad(Rect, uv, Painter.White);
    }
}
