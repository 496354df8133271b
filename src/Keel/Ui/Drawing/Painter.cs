using System.Numerics;

namespace Keel;

/// <summary>A corner of a quad: place in the widget's space, place in the picture (0,0 top left), colour.</summary>
public readonly record struct Corner(Vector2 Position, Vector2 Uv, uint Color);

/// <summary>Takes down what a widget looks like. The drawing host keeps the result until the widget changes.</summary>
public abstract class Painter
{
    public static readonly uint White = Color.White.ToRgba();

    /// <summary>The quads that follow show this picture of an atlas, which will be drawn about this large.</summary>
    public abstract void Use(AtlasSprite sprite, Vector2 size);

    /// <summary>A whole frame, with its corners, lines and shadow.</summary>
    public abstract void Frame(AtlasSprite sprite, in Rect place);

    /// <summary>The quads that follow show this texture.</summary>
    public abstract void Use(Texture texture);

    /// <summary>The quads that follow are plain colour.</summary>
    public abstract void UseNothing();

    public abstract void Quad(in Corner a, in Corner b, in Corner c, in Corner d);

    /// <summary>
    /// One glyph with its origin on the baseline; <paramref name="outline"/> is how far its edge is widened, in units.
    /// </summary>
    public abstract void Glyph(int face, int glyph, float size, Vector2 origin, uint top, uint bottom, float outline = 0);

    public void Quad(in Rect place, in Rect uv, uint color)
    {
        Quad(
            new Corner(new Vector2(place.Min.X, place.Max.Y), uv.Min, color),
            new Corner(place.Max, new Vector2(uv.Max.X, uv.Min.Y), color),
            new Corner(new Vector2(place.Max.X, place.Min.Y), uv.Max, color),
            new Corner(place.Min, new Vector2(uv.Min.X, uv.Max.Y), color)
        );
    }
}
