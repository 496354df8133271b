using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>What gives a wall its size: windows, portholes, doors, railings.</summary>
public static class WallDetails
{
    private const float Proud = 0.04f;

    /// <summary>A band of panes all around a plan. From afar it is one dark band.</summary>
    public static void Windows(
        ShapeBuilder shape,
        ReadOnlySpan<Vector2> outline,
        float bottom,
        float top,
        Paint glass,
        float from = -1e9f,
        float pane = 1.05f
    )
    {
        if (shape.Detail.IsFar)
            return;
        float gap = shape.Detail.IsNear ? 0.16f : 0;
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % outline.Length];
            if (p.Y < from || q.Y < from)
                continue;
            Vector2 proud = Outline.Outwards(p, q) * Proud;
            float length = Vector2.Distance(p, q);
            int panes = gap == 0 ? 1 : Math.Max(1, (int)MathF.Round(length / pane));
            float edge = MathF.Min(gap / 2 * panes / MathF.Max(length, 0.1f), 0.3f);
            for (int k = 0; k < panes; k++)
            {
                Vector2 a = Vector2.Lerp(p, q, (k + edge) / panes) + proud,
                    b = Vector2.Lerp(p, q, (k + 1 - edge) / panes) + proud;
                shape.Quad(new(b.X, bottom, b.Y), new(b.X, top, b.Y), new(a.X, top, a.Y), new(a.X, bottom, a.Y), glass);
            }
        }
    }

    /// <summary>Portholes along the straight walls of a plan, with a door, a lifebuoy or a raft here and there.</summary>
    public static void Ports(ShapeBuilder shape, ReadOnlySpan<Vector2> outline, float y, Paint glass, Paint door, float spacing = 3.2f)
    {
        if (!shape.Detail.IsNear)
            return;
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % outline.Length];
            float length = Vector2.Distance(p, q);
            if (length < 1.6f)
                continue;
            Vector2 outwards = Outline.Outwards(p, q),
                along = (q - p) / length;
            int count = Math.Max(1, (int)(length / spacing));
            for (int k = 0; k < count; k++)
            {
                var at = Vector2.Lerp(p, q, (k + 0.5f) / count);
                Vector3 place = new(at.X, y, at.Y),
                    left = new(along.X, 0, along.Y),
                    away = new(outwards.X, 0, outwards.Y);
                if (k % 4 == 1)
                    Panel(shape, at, along, outwards, y - 1.15f, y + 0.7f, 0.42f, door);
                else if (k % 8 == 3)
                    Dressing.Raft(shape, place - Vector3.UnitY * 0.1f, left, away);
                else
                    Port(shape, place, left, away, 0.23f, glass);
                if (k % 8 == 1)
                    Dressing.Lifebuoy(shape, place - left * 1.2f, left, away);
            }
        }
    }

    /// <summary>One round pane on a side. <paramref name="along"/> points left as seen from outside.</summary>
    public static void Port(ShapeBuilder shape, Vector3 at, Vector3 along, Vector3 outwards, float radius, Paint glass)
    {
        at += outwards * Proud;
        Vector3 up = Vector3.Cross(outwards, along) * radius,
            side = along * radius;
        const float Diagonal = 0.5f;
        Vector3 a = at - side,
            b = at - side * Diagonal + up * 0.87f,
            c = at + side * Diagonal + up * 0.87f;
        Vector3 d = at + side,
            e = at + side * Diagonal - up * 0.87f,
            f = at - side * Diagonal - up * 0.87f;
        shape.Quad(d, c, b, a, glass);
        shape.Quad(a, f, e, d, glass);
    }

    private static void Panel(
        ShapeBuilder shape,
        Vector2 at,
        Vector2 along,
        Vector2 outwards,
        float bottom,
        float top,
        float half,
        Paint paint
    )
    {
        Vector2 a = at - along * half + outwards * Proud,
            b = at + along * half + outwards * Proud;
        shape.Quad(new(b.X, bottom, b.Y), new(b.X, top, b.Y), new(a.X, top, a.Y), new(a.X, bottom, a.Y), paint);
    }

    /// <summary>Posts and two wires around the edge of a plan.</summary>
    public static void Rail(ShapeBuilder shape, ReadOnlySpan<Vector2> outline, float y, Paint paint, bool closed = true)
    {
        if (!shape.Detail.IsNear)
            return;
        int edges = closed ? outline.Length : outline.Length - 1;
        for (int i = 0; i < edges; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % outline.Length];
            Rail(shape, new(p.X, y, p.Y), new(q.X, y, q.Y), paint);
        }
    }

    public static void Rail(ShapeBuilder shape, Vector3 from, Vector3 to, Paint paint)
    {
        const float Height = 1.05f,
            Wire = 0.04f,
            Post = 0.06f,
            Spacing = 2.4f;
        float length = Vector3.Distance(from, to);
        if (!shape.Detail.IsNear || length < 0.3f)
            return;
        for (float h = Height; h > 0.3f; h -= Height / 2)
            shape.Line(from + new Vector3(0, h, 0), to + new Vector3(0, h, 0), Wire, paint);
        int posts = Math.Max(1, (int)(length / Spacing));
        for (int k = 0; k < posts; k++)
        {
            var at = Vector3.Lerp(from, to, (float)k / posts);
            shape.Line(at, at + new Vector3(0, Height, 0), Post, paint);
        }
    }
}
