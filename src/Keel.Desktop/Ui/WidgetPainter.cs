/*
 * Paints single widgets into lists of quads that can be kept and drawn again until the widget's
 * look, its scale or the atlas changes. Paint sets up the target and calls the widget, which calls
 * back: a Use method chooses the picture for the Quad calls after it, while Glyph and Frame fetch
 * their own places from the atlas. All of them end in Add, which writes to the current target.
 * Positions have y downwards and count from the widget's top left, so UiBatcher can move them
 * without painting anew.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>One corner as the graphics card takes it. Pages count from 0; below that it is the batch's own texture.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct UiVertex
{
    /// <summary>
    /// Values of Page for corners that read the batch's texture; a camera's picture has its own.
    /// </summary>
    public const int OtherPicture = -1,
        CameraPicture = -2;

    /// <summary>
    /// The order and size of these fields must match the attributes that UiLayer sets up.
    /// </summary>
    public Vector2 Position;
    public Vector2 Uv;
    public float Page;
    /// <summary>
    /// Premultiplied, with red in the lowest byte and alpha in the highest.
    /// </summary>
    public uint Color;
}

/// <summary>A widget's quads as they were last painted, in pixels from the top left of its rectangle.</summary>
internal sealed class PaintedWidget
{
    /// <summary>No generation of the atlas: to be painted again.</summary>
    public const int Never = -1;

    /// <summary>
    /// May be longer than Count; what lies behind is left from earlier paintings.
    /// </summary>
    public UiVertex[] Vertices = [];
    public int Count;
    public Texture? Texture;
    public int LookVersion = -1;
    public int Generation = Never;

    /// <summary>Pixels per unit that the quads were made for, and those asked for last.</summary>
    public Vector2 Scale,
        LastScale;

    /// <summary>From the node's origin to the top left, in pixels.</summary>
    public Vector2 Corner;

    /// <summary>
    /// Spans all positions, so that the batcher can tell without a look at the quads whether they
    /// need clipping.
    /// </summary>
    public Rect Bounds;
}

/// <summary>Turns what a widget paints into quads on the atlas, fitted to whole pixels so that lines and letters are sharp.</summary>
internal sealed class WidgetPainter(PictureAtlas atlas, IAtlasPages pages) : Painter
{
    private readonly float _texel = 1f / pages.PageSize;
    private PaintedWidget _target = new();
    private Vector2 _scale,
        _corner,
        _whole;
    /// <summary>
    /// Where on the atlas the next quads take their picture from, in texels.
    /// </summary>
    private AtlasPlace _place;
    private bool _isCameraPicture,
        _isUnfinished;

    public void Paint(Widget widget, PaintedWidget target, Vector2 scale)
    {
        _target = target;
        _scale = scale;
        Rect rect = widget.Rect;
        // Units have y upwards, pixels downwards. A rectangle from (-50, -20) to (50, 20) at scale
        // 2 gets the corner (-100, -40) and the whole size (200, 80).
        _corner = new Vector2(rect.Min.X, -rect.Max.Y) * scale;
        _whole = Round(rect.Size * scale);
        target.Count = 0;
        target.Texture = null;
        target.LookVersion = widget.LookVersion;
        target.Scale = scale;
        target.Corner = _corner;
        _isUnfinished = false;
        // Taken before painting: if the atlas is emptied on the way, the older number stays on the
        // target and the batcher paints it again.
        int generation = atlas.Generation;
        // Without this a widget that chooses no picture would get the place the last widget used.
        UseNothing();
        widget.Paint(this);
        target.Generation = _isUnfinished ? PaintedWidget.Never : generation;
        target.Bounds = BoundsOf(target);
    }

    public override void Use(AtlasSprite sprite, Vector2 size)
    {
        Vector2 pixels = Round(size * _scale);
        _target.Texture = null;
        // One missing drawing marks the whole widget, and later ones that are found don't clear
        // the mark. It is then painted again in the next round or frame.
        _isUnfinished |= !atlas.TryGetDrawing(sprite, (int)pixels.X, (int)pixels.Y, out _place);
    }

    public override void Use(Texture texture)
    {
        _target.Texture = texture;
        _isCameraPicture = texture is RenderTexture;
    }

    public override void UseNothing()
    {
        _target.Texture = null;
        // The place runs from one texel centre to the next, 1.5 to 2.5, so smoothing takes in
        // nothing from beyond those two.
        _place = atlas.White with { Min = atlas.White.Min + new Vector2(1.5f), Size = new Vector2(1) };
    }

    /// <summary>
    /// Corners must go around the quad, since its two triangles share the line from a to c.
    /// </summary>
    public override void Quad(in Corner a, in Corner b, in Corner c, in Corner d)
    {
        Put(a);
        Put(b);
        Put(c);
        Put(d);
    }

    public override void Glyph(int face, int glyph, float size, Vector2 origin, uint top, uint bottom, float outline = 0)
    {
        float scale = _scale.Y;
        Vector2 at = ToPixels(origin);
        float left = MathF.Floor(at.X);
        // Letters stand on quarter pixels across but whole ones down: at x = 10.6 left is 10 and
        // the shift is 2, a glyph drawn half a pixel further right.
        int shift = (int)((at.X - left) * 4);
        // A thin outline is kept at 0.75 pixels or more, so it doesn't fade away at small scales.
        AtlasPlace place = atlas.Glyph(face, (ushort)glyph, size * scale, shift, outline > 0 ? Math.Max(0.75f, outline * scale) : 0);
        if (place.Size == default)
            return;
        Vector2 min = new Vector2(left, MathF.Round(at.Y)) + place.Offset,
            max = min + place.Size;
        uint high = Colors.Premultiply(top),
            low = Colors.Premultiply(bottom);
        if (top != bottom)
        {
            // The colours run over the height of capital letters, so that all letters of a line agree.
            float capital = size * scale * 0.73f;
            // The share is 0 on the baseline and 1 at capital height, 14.6 pixels for size 20 at
            // scale 1. Parts below the baseline get a negative one.
            high = Colors.Premultiply(Colors.Mix(bottom, top, (at.Y - min.Y) / capital));
            low = Colors.Premultiply(Colors.Mix(bottom, top, (at.Y - max.Y) / capital));
        }
        Vector2 uvMin = place.Min * _texel,
            uvMax = (place.Min + place.Size) * _texel;
        Add(min, uvMin, place.Page, high);
        Add(new Vector2(max.X, min.Y), new Vector2(uvMax.X, uvMin.Y), place.Page, high);
        Add(max, uvMax, place.Page, low);
        Add(new Vector2(min.X, max.Y), new Vector2(uvMin.X, uvMax.Y), place.Page, low);
    }

    /// <summary>Corners and lines keep their pixels; between them the frame is stretched where it is all the same.</summary>
    public override void Frame(AtlasSprite sprite, in Rect rect)
    {
        // Only sprites with a frame style may come here.
        FrameStyle frame = sprite.Frame!;
        float scale = MathF.Min(_scale.X, _scale.Y);
        int width = (int)MathF.Round(rect.Width * _scale.X),
            height = (int)MathF.Round(rect.Height * _scale.Y);
        if (width <= 0 || height <= 0)
            return;
        int reach = (int)MathF.Ceiling(frame.Reach * scale);
        int corner = (int)MathF.Ceiling((frame.Radius + frame.Line) * scale) + reach + 2;
        // A gradient differs in each row, so its height is drawn in full and not stretched.
        int drawnWidth = Math.Min(width, corner * 2 + 2),
            drawnHeight = frame.HasGradient ? height : Math.Min(height, corner * 2 + 2);
        _target.Texture = null;
        AtlasPlace place = atlas.Frame(sprite, drawnWidth, drawnHeight, reach, scale);
        if (place.Size == default)
            return;

        Span<float> x = stackalloc float[4],
            y = stackalloc float[4],
            u = stackalloc float[4],
            v = stackalloc float[4];
        Vector2 topLeft = Round(ToPixels(new Vector2(rect.Min.X, rect.Max.Y)));
        // The reach lies outside the rectangle on both sides. In the example above, 208 pixels are
        // cut at -4, 16, 184 and 204 and the drawing at 0, 20, 22 and 42, so two texels fill the
        // middle.
        int columns = Cut(topLeft.X - reach, width + reach * 2, drawnWidth + reach * 2, corner + reach, x, u);
        int rows = Cut(topLeft.Y - reach, height + reach * 2, drawnHeight + reach * 2, corner + reach, y, v);
        for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++)
        {
            Vector2 uvMin = (place.Min + new Vector2(u[column], v[row])) * _texel;
            Vector2 uvMax = (place.Min + new Vector2(u[column + 1], v[row + 1])) * _texel;
            Add(new Vector2(x[column], y[row]), uvMin, place.Page, White);
            Add(new Vector2(x[column + 1], y[row]), new Vector2(uvMax.X, uvMin.Y), place.Page, White);
            Add(new Vector2(x[column + 1], y[row + 1]), uvMax, place.Page, White);
            Add(new Vector2(x[column], y[row + 1]), new Vector2(uvMin.X, uvMax.Y), place.Page, White);
        }
    }

    /// <summary>One part if the length is as drawn, else three with a stretched middle.</summary>
    private static int Cut(float from, int length, int drawn, int corner, Span<float> at, Span<float> uv)
    {
        at[0] = from;
        uv[0] = 0;
        if (length == drawn)
        {
            at[1] = from + length;
            uv[1] = drawn;
            return 1;
        }
        // Here the length exceeds the drawn one, which is two corners and 2 pixels, so the middle
        // is never empty.
        at[1] = from + corner;
        at[2] = from + length - corner;
        at[3] = from + length;
        uv[1] = corner;
        uv[2] = drawn - corner;
        uv[3] = drawn;
        return 3;
    }

    private void Put(in Corner corner)
    {
        Vector2 at = ToPixels(corner.Position),
            uv = corner.Uv;
        uint color = Colors.Premultiply(corner.Color);
        if (_target.Texture is not null)
        {
            // Render textures have their bottom row first, so v is turned over.
            if (_isCameraPicture)
                Add(at, new Vector2(uv.X, 1 - uv.Y), UiVertex.CameraPicture, color);
            else
                Add(at, uv, UiVertex.OtherPicture, color);
            return;
        }
        // Positions and texels are rounded by the same rule, so borders stay sharp. With a width
        // of 101, edges at 20.5 and 80.5 go to 20 and 81, which leaves 20 pixels on either side.
        at = new Vector2(Snap(at.X, _whole.X), Snap(at.Y, _whole.Y));
        uv = new Vector2(Snap(uv.X * _place.Size.X, _place.Size.X), Snap(uv.Y * _place.Size.Y, _place.Size.Y));
        Add(at, (_place.Min + uv) * _texel, _place.Page, color);
    }

    /// <summary>Rounds distances from the nearer side, so that both sides of a picture keep the same pixels.</summary>
    private static float Snap(float at, float whole) => at * 2 <= whole ? MathF.Round(at) : whole - MathF.Round(whole - at);

    private Vector2 ToPixels(Vector2 p) => new Vector2(p.X, -p.Y) * _scale - _corner;

    private void Add(Vector2 position, Vector2 uv, int page, uint color)
    {
        // The array belongs to the target and is kept between paintings, so it seldom has to grow.
        if (_target.Count == _target.Vertices.Length)
            Array.Resize(ref _target.Vertices, Math.Max(4, _target.Count * 2));
        _target.Vertices[_target.Count++] = new UiVertex
        {
            Position = position,
            Uv = uv,
            Page = page,
            Color = color,
        };
    }

    private static Vector2 Round(Vector2 v) => new(MathF.Round(v.X), MathF.Round(v.Y));

    private static Rect BoundsOf(PaintedWidget target)
    {
        // Without quads there is no first position to start from.
        if (target.Count == 0)
            return default;
        Vector2 min = target.Vertices[0].Position,
            max = min;
        foreach (ref readonly UiVertex v in target.Vertices.AsSpan(0, target.Count))
        {
            min = Vector2.Min(min, v.Position);
            max = Vector2.Max(max, v.Position);
        }
        return new Rect(min, max);
    }
}
