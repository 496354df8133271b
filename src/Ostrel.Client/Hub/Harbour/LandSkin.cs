using Keel;

namespace Ostrel.Client.Hub.Harbour;

/// <summary>The grain of grass, woods and rock, bright and dark in one picture that repeats.</summary>
public static class LandSkin
{
    private const int Size = 256;

    public static Material Material { get; } = new Material { Texture = Draw() }.Set("roughness", 0.95f);

    private static Texture Draw()
    {
        var random = new Random(5);
        var heights = new float[Size * Size];
        // Round crowns of all sizes laid over each other look like woods from above, and like rough ground from the side.
        for (int k = 0; k < 2600; k++)
        {
            int cx = random.Next(Size), cy = random.Next(Size);
            float radius = 2.5f + 5.5f * random.NextSingle(), top = 0.45f + 0.55f * random.NextSingle();
            int reach = (int)radius + 1;
            for (int dy = -reach; dy <= reach; dy++)
            {
                for (int dx = -reach; dx <= reach; dx++)
                {
                    float near = 1 - (dx * dx + dy * dy) / (radius * radius);
                    if (near <= 0) continue;
                    ref float height = ref heights[(cy + dy & Size - 1) * Size + (cx + dx & Size - 1)];
                    height = MathF.Max(height, top * MathF.Sqrt(near) + (dx - dy) * 0.012f);
                }
            }
        }
        var pixels = new byte[Size * Size * 4];
        for (int i = 0; i < heights.Length; i++)
        {
            byte shade = (byte)Math.Clamp(118 + heights[i] * 130, 0, 255);
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (shade, shade, (byte)(shade * 0.94f), 255);
        }
        return new Texture("land", Size, Size).SetPixels(pixels);
    }
}
