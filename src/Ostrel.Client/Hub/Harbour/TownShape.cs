using System.Numerics;
using Keel;
using Ostrel.Client.Ships.Models.Shapes;

namespace Ostrel.Client.Hub.Harbour;

/// <summary>
/// The town behind the quay: houses on the slope wherever it is not too steep, denser near the harbour. Their windows are a
/// mesh of their own, which glows by night. The town comes in quarters from south to north.
/// </summary>
public sealed class TownShape(LandForm land, int quarter, ShapeBuilder houses, ShapeBuilder windows)
{
    public const int Quarters = 4;

    private const float Metres = 10, South = -118, QuarterLength = 56;

    private static readonly Color[] s_walls = [new(0.72f, 0.66f, 0.55f), new(0.66f, 0.6f, 0.52f), new(0.7f, 0.68f, 0.63f), new(0.56f, 0.4f, 0.32f), new(0.62f, 0.64f, 0.62f)];
    private static readonly Color[] s_roofs = [new(0.44f, 0.2f, 0.13f), new(0.38f, 0.19f, 0.14f), new(0.5f, 0.27f, 0.18f), new(0.24f, 0.25f, 0.27f)];
    private static readonly Paint Light = new(new Color(1, 0.62f, 0.24f));

    private readonly Random _random = new(11 + quarter);

    public void Build()
    {
        float south = South + quarter * QuarterLength, north = south + QuarterLength;
        for (float x = LandForm.QuayX - LandForm.QuayDepth - 2; x > -150; x -= 3.1f)
        {
            for (float z = south; z < north; z += 2.9f)
            {
                float px = x + _random.NextSingle() * 1.6f, pz = z + _random.NextSingle() * 1.6f;
                float crowd = land.Noise(px * 0.05f + 3, pz * 0.05f) + 0.55f - (LandForm.QuayX - LandForm.QuayDepth - px) * 0.008f;
                float height = land.HeightAt(px, pz);
                if (height < 0.3f) continue;
                var at = new Vector3(px * Metres, height * Metres - 1.5f, pz * Metres);
                if (crowd > 0.62f && land.NormalAt(px, pz).Y > 0.82f) House(at);
                if (crowd > 0.5f && _random.Next(3) > 0) Tree(at + new Vector3(_random.Next(9, 16), 0, _random.Next(-12, 12)));
            }
        }
        if (quarter % 2 == 1) Church(-80, south + 43);
    }

    private void House(Vector3 at)
    {
        float width = 9 + _random.NextSingle() * 7, length = 10 + _random.NextSingle() * 11, wall = 6 + _random.Next(3) * 3;
        var walls = new Paint(s_walls[_random.Next(s_walls.Length)]);
        var tiles = new Paint(s_roofs[_random.Next(s_roofs.Length)]);
        using ShapeBuilder.Frame _ = houses.At(at, _random.Next(-14, 14) + (_random.Next(3) == 0 ? 90 : 0));
        using ShapeBuilder.Frame __ = windows.At(at, 0);
        Gabled(width, length, wall, width * 0.42f, walls, tiles);
        int rows = (int)(wall / 3);
        for (int i = 0; i < 3; i++)
        {
            if (_random.Next(5) < 2) continue;
            float y = 2.6f + _random.Next(rows) * 3, z = (_random.NextSingle() - 0.5f) * length * 0.6f, x = MathF.Max(width, length) / 2 + 0.6f;
            windows.Quad(new(x, y, z), new(x, y + 1.9f, z), new(x, y + 1.9f, z + 2.2f), new(x, y, z + 2.2f), Light);
        }
    }

    private void Tree(Vector3 foot)
    {
        float high = 7 + _random.NextSingle() * 8, half = 2.2f + _random.NextSingle() * 2.2f;
        var leaves = new Paint(Color.Mix(new Color(0.12f, 0.2f, 0.09f), new Color(0.26f, 0.33f, 0.14f), _random.NextSingle()));
        Vector3 top = foot + new Vector3(0, high, 0), low = foot + new Vector3(0, high * 0.2f, 0);
        Vector3 a = low + new Vector3(half, 0, half), b = low + new Vector3(-half, 0, half), c = low + new Vector3(-half, 0, -half), d = low + new Vector3(half, 0, -half);
        houses.Triangle(a, top, b, leaves);
        houses.Triangle(d, top, a, leaves);
        houses.Triangle(c, top, d, leaves);
    }

    private void Gabled(float width, float length, float wall, float roof, Paint walls, Paint tiles)
    {
        float x = width / 2, z = length / 2;
        houses.Wall(new(x, 0, z), new(x, wall, z), new(-x, wall, z), new(-x, 0, z), walls);
        houses.Wall(new(-x, 0, -z), new(-x, wall, -z), new(x, wall, -z), new(x, 0, -z), walls);
        houses.Wall(new(-x, 0, z), new(-x, wall, z), new(-x, wall, -z), new(-x, 0, -z), walls);
        houses.Wall(new(x, 0, -z), new(x, wall, -z), new(x, wall, z), new(x, 0, z), walls);
        houses.Quad(new(-x - 0.6f, wall - 0.3f, -z), new(-x - 0.6f, wall - 0.3f, z), new(0, wall + roof, z), new(0, wall + roof, -z), tiles);
        houses.Quad(new(0, wall + roof, -z), new(0, wall + roof, z), new(x + 0.6f, wall - 0.3f, z), new(x + 0.6f, wall - 0.3f, -z), tiles);
        houses.Triangle(new(x, wall, z), new(0, wall + roof, z), new(-x, wall, z), walls);
        houses.Triangle(new(-x, wall, -z), new(0, wall + roof, -z), new(x, wall, -z), walls);
    }

    private void Church(float x, float z)
    {
        var stone = new Paint(new Color(0.64f, 0.6f, 0.52f));
        using ShapeBuilder.Frame _ = houses.At(new Vector3(x, land.HeightAt(x, z), z) * Metres - new Vector3(0, 2, 0), 20);
        Gabled(18, 42, 17, 11, stone, new Paint(s_roofs[3]));
        houses.Box(new(0, 0, 26), new(11, 38, 11), stone);
        houses.Block(new(0, 38, 26), new(11.6f, 11.6f), new(0.4f, 0.4f), 20, 0, new Paint(new Color(0.25f, 0.38f, 0.34f)));
    }
}
