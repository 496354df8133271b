/*
 * Shows text as a picture on a single rectangle. Reading MeshToDraw compares the text, font, size
 * and pivot with those last built; only a difference has the painter called, the texture replaced
 * and the corners moved. Colour goes straight to the material and needs no rebuild.
 */
using System.Numerics;

namespace Keel;

/// <summary>Text that stands in the world like a sign.</summary>
public sealed class WorldText : Drawable
{
    /// <summary>
    /// From the top left, y downwards. Each text's mesh uses this very array as its texture
    /// coordinates, so it must not be written to.
    /// </summary>
    private static readonly Vector2[] Corners = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    private readonly Mesh _mesh = new()
    {
        Name = "Text",
        Triangles = [0, 1, 2, 0, 2, 3],
        Uvs = Corners,
        Positions = new Vector3[4],
    };
    private (string, string, float, float) _builtFor;

    public WorldText() =>
        Material = new Material("sign")
        {
            Transparent = true,
            CastsShadow = false,
            TwoSided = true,
        };

    public string Text { get; set; } = "";

    /// <summary>A name of the style: "text", "bold", "title".</summary>
    public string Font { get; set; } = "bold";

    /// <summary>Height of a line, in units.</summary>
    public float Size { get; set; } = 1;

    /// <summary>Which part of its width lies left of the node.</summary>
    public float Pivot { get; set; } = 0.5f;

    public Color Color
    {
        get => Material.Color;
        set => Material.Color = value;
    }

    internal override Mesh? MeshToDraw
    {
        get
        {
            if (Text.Length == 0 || Engine.Graphics.TextPainter is not { } painter)
                return null;
            (string, string, float, float) wanted = (Text, Font, Size, Pivot);
            if (wanted != _builtFor)
            {
                _builtFor = wanted;
                Texture picture = painter(Text, Font, out int lines);
                Material.Texture = picture;
                // The width keeps the picture's proportions: two lines of size 1 in a picture of
                // 400 by 100 give 2 by 8 units, from -4 to 4 across at pivot 0.5.
                float height = Size * lines,
                    width = height * picture.Width / picture.Height;
                for (int i = 0; i < 4; i++)
                    _mesh.Positions[i] = new Vector3((Corners[i].X - Pivot) * width, (0.5f - Corners[i].Y) * height, 0);
                _mesh.Changed();
            }
            return _mesh;
        }
    }
}
