using System.Numerics;

namespace Keel.Desktop;

/// <summary>A stretch of quads that is drawn at once.</summary>
internal readonly record struct UiBatch(Texture? Texture, int FirstQuad, int QuadCount);

/// <summary>
/// Puts the quads of all widgets that show into one array, moved, tinted and clipped. Only widgets that changed are painted
/// anew, and a new batch begins only around widgets that have a texture of their own.
/// </summary>
internal sealed class UiBatcher(PictureAtlas atlas, IAtlasPages pages)
{
    /// <summary>What shows in one frame fits on the pages, so more are never needed but by a screen that is far too full.</summary>
    private const int MostRounds = 4;

    private readonly WidgetPainter _painter = new(atlas, pages);
    private readonly List<UiBatch> _batches = [];
    private UiVertex[] _vertices = new UiVertex[4096];
    private int _count;
    private Texture? _texture;

    public ReadOnlySpan<UiVertex> Vertices => _vertices.AsSpan(0, _count);

    public List<UiBatch> Batches => _batches;

    public void Build(DrawList list)
    {
        for (int round = 1; round <= MostRounds; round++)
        {
            int generation = atlas.Generation;
            Fill(list);
            // If the pages were emptied on the way, what was painted before that is void.
            if (!atlas.MakeMissing() && atlas.Generation == generation)
                return;
        }
    }

    private void Fill(DrawList list)
    {
        _count = 0;
        _batches.Clear();
        _texture = null;
        int first = 0;
        foreach (ref readonly DrawItem item in list.Items)
        {
            if (!item.Widget.Paints || item.Alpha <= 0.002f)
                continue;
            Placement placement = item.Placement;
            bool isPlain = placement.IsStraight && placement.Right.X > 0 && placement.Up.Y < 0;
            Vector2 scale = isPlain
                ? new Vector2(placement.Right.X, -placement.Up.Y)
                : new Vector2(placement.Right.Length(), placement.Up.Length());
            if (scale.X <= 0 || scale.Y <= 0)
                continue;
            PaintedWidget painted = Painted(item.Widget, scale);
            if (painted.Count == 0)
                continue;
            if (painted.Texture != _texture)
            {
                Close(ref first);
                _texture = painted.Texture;
            }
            Add(painted, placement, isPlain && painted.Scale == scale, item.Clip, TintOf(item));
        }
        Close(ref first);
    }

    private void Close(ref int first)
    {
        int quads = _count / 4 - first;
        if (quads > 0)
            _batches.Add(new UiBatch(_texture, first, quads));
        first = _count / 4;
    }

    /// <summary>A widget that grows or shrinks is stretched on the way, and painted sharp again when it rests.</summary>
    private PaintedWidget Painted(Widget widget, Vector2 scale)
    {
        if (widget.Painted is not PaintedWidget painted)
            widget.Painted = painted = new PaintedWidget();
        bool isStale = painted.LookVersion != widget.LookVersion || painted.Generation != atlas.Generation;
        if (isStale || painted.Scale != scale && painted.LastScale == scale)
            _painter.Paint(widget, painted, scale);
        painted.LastScale = scale;
        return painted;
    }

    private static Vector4 TintOf(in DrawItem item)
    {
        Color tint = item.Widget.Tint;
        return new Vector4(tint.R, tint.G, tint.B, 1) * item.Alpha;
    }

    private void Add(PaintedWidget painted, in Placement placement, bool isExact, in Rect clip, Vector4 tint)
    {
        int room = painted.Count * (1 + QuadClipper.MostQuads);
        if (_vertices.Length < _count + room)
            Array.Resize(ref _vertices, Math.Max(_vertices.Length * 2, _count + room));
        Span<UiVertex> added = _vertices.AsSpan(_count, painted.Count);
        painted.Vertices.AsSpan(0, painted.Count).CopyTo(added);
        Rect bounds;
        if (isExact)
        {
            // Letters and lines were fitted to whole pixels from the corner on, so the corner goes to a whole one too.
            Vector2 corner = placement.Origin + painted.Corner;
            corner = new Vector2(MathF.Floor(corner.X + 0.5f), MathF.Floor(corner.Y + 0.5f));
            for (int i = 0; i < added.Length; i++)
                added[i].Position += corner;
            bounds = new Rect(painted.Bounds.Min + corner, painted.Bounds.Max + corner);
        }
        else
        {
            Vector2 right = placement.Right / painted.Scale.X,
                down = -placement.Up / painted.Scale.Y;
            bounds = new Rect(new Vector2(float.MaxValue), new Vector2(float.MinValue));
            for (int i = 0; i < added.Length; i++)
            {
                Vector2 p = added[i].Position + painted.Corner;
                p = placement.Origin + right * p.X + down * p.Y;
                added[i].Position = p;
                bounds = new Rect(Vector2.Min(bounds.Min, p), Vector2.Max(bounds.Max, p));
            }
        }
        if (tint != Vector4.One)
            Tint(added, tint);
        if (clip.Covers(bounds))
        {
            _count += painted.Count;
        }
        else if (clip.Overlaps(bounds))
        {
            Span<UiVertex> clipped = _vertices.AsSpan(_count + painted.Count);
            int left = QuadClipper.Clip(added, clipped, clip);
            clipped[..left].CopyTo(_vertices.AsSpan(_count));
            _count += left;
        }
    }

    private static void Tint(Span<UiVertex> vertices, Vector4 tint)
    {
        uint r = (uint)(tint.X * 256),
            g = (uint)(tint.Y * 256),
            b = (uint)(tint.Z * 256),
            a = (uint)(tint.W * 256);
        for (int i = 0; i < vertices.Length; i++)
        {
            uint c = vertices[i].Color;
            vertices[i].Color =
                (c & 0xFF) * r >> 8 | ((c >> 8 & 0xFF) * g >> 8) << 8 | ((c >> 16 & 0xFF) * b >> 8) << 16 | ((c >> 24) * a >> 8) << 24;
        }
    }
}
