using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub.Harbour;

/// <summary>
/// The land as rings around the ship, wider apart the farther away they are. It comes in sectors: a camera sees only some.
/// </summary>
public static class LandMesh
{
    public const int Sectors = 8;

    private const int Around = 21, Rings = 46;
    private const float Nearest = 26, Farthest = 660;

    private static readonly Color Sand = new(0.62f, 0.56f, 0.43f), Meadow = new(0.36f, 0.42f, 0.2f), Wood = new(0.13f, 0.21f, 0.1f);
    private static readonly Color Rock = new(0.42f, 0.39f, 0.35f), Ground = new(0.45f, 0.44f, 0.41f);

    public static Mesh Build(LandForm land, int sector)
    {
        var positions = new Vector3[(Around + 1) * Rings];
        var normals = new Vector3[positions.Length];
        var uvs = new Vector2[positions.Length];
        var colors = new uint[positions.Length];
        for (int r = 0; r < Rings; r++)
        {
            float radius = Nearest * MathF.Pow(Farthest / Nearest, (float)r / (Rings - 1));
            for (int a = 0; a <= Around; a++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * (sector * Around + a) / (Around * Sectors));
                float x = sin * radius, z = cos * radius, y = land.HeightAt(x, z);
                int i = r * (Around + 1) + a;
                positions[i] = new Vector3(x, y, z);
                normals[i] = land.NormalAt(x, z, 0.6f + radius * 0.008f);
                uvs[i] = new Vector2(x, z) / LandSkin.Span;
                colors[i] = Cover(land, positions[i], normals[i]).ToRgba();
            }
        }
        return new Mesh { Name = $"Land {sector}", Positions = positions, Normals = normals, Uvs = uvs, Colors = colors, Triangles = Triangles(positions) }.Changed();
    }

    /// <summary>What grows there: it depends on height, slope and chance.</summary>
    private static Color Cover(LandForm land, Vector3 p, Vector3 normal)
    {
        float chance = land.Noise(p.X * 0.06f + 31, p.Z * 0.06f), fine = land.Noise(p.X * 0.35f, p.Z * 0.35f);
        if (p.X < LandForm.QuayX && p.Y < LandForm.QuayHeight + 0.1f && p.Z < LandForm.QuayNorth && p.Z > LandForm.QuaySouth) return Ground;
        Color green = Color.Mix(Meadow, Wood, Math.Clamp(chance * 3.4f - 0.9f, 0, 1));
        green = Color.Mix(green, Color.Black, 0.22f * fine);
        float steep = Math.Clamp((0.86f - normal.Y) * 5, 0, 1), beach = Math.Clamp(1.3f - p.Y * 0.9f, 0, 1);
        return Color.Mix(Color.Mix(green, Rock, steep), Sand, beach);
    }

    /// <summary>Only what may be seen is drawn: the land, and the ground as far as it shines through the water.</summary>
    private static int[] Triangles(Vector3[] positions)
    {
        var triangles = new List<int>(Around * Rings * 6);
        for (int r = 0; r + 1 < Rings; r++)
        {
            for (int a = 0; a < Around; a++)
            {
                int i = r * (Around + 1) + a, outer = i + Around + 1;
                if (MathF.Max(MathF.Max(positions[i].Y, positions[i + 1].Y), MathF.Max(positions[outer].Y, positions[outer + 1].Y)) <= LandForm.SeaFloor) continue;
                triangles.AddRange([i, outer, outer + 1, i, outer + 1, i + 1]);
            }
        }
        return [.. triangles];
    }
}
