using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>
/// The land as rings around the ship, wider apart the farther away they are. It comes in sectors: a camera sees only some.
/// </summary>
public static class LandMesh
{
    public const int Sectors = 12;

    private const int Around = 22,
        Rings = 64;
    private const float Nearest = 40,
        Farthest = 720;

    private static readonly Color s_sand = new(0.55f, 0.5f, 0.39f),
        s_ground = new(0.36f, 0.35f, 0.33f);
    private static readonly Color s_meadow = new(0.24f, 0.3f, 0.14f),
        s_heath = new(0.32f, 0.31f, 0.2f);

    public static Mesh Build(LandForm land, int sector)
    {
        var positions = new Vector3[(Around + 1) * Rings];
        var normals = new Vector3[positions.Length];
        var uvs = new Vector2[positions.Length];
        uint[] colors = new uint[positions.Length];
        for (int r = 0; r < Rings; r++)
        {
            float radius = Nearest * MathF.Pow(Farthest / Nearest, (float)r / (Rings - 1));
            for (int a = 0; a <= Around; a++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * (sector * Around + a) / (Around * Sectors));
                float x = sin * radius,
                    z = cos * radius,
                    y = land.HeightAt(x, z);
                int i = r * (Around + 1) + a;
                positions[i] = new Vector3(x, y, z);
                normals[i] = land.NormalAt(x, z, 0.6f + radius * 0.008f);
                uvs[i] = new Vector2(land.OpennessAt(x, z, 4 + radius * 0.03f), 0);
                colors[i] = Cover(land, positions[i], uvs[i].X).ToRgba();
            }
        }
        return new Mesh
        {
            Name = $"Land {sector}",
            Positions = positions,
            Normals = normals,
            Uvs = uvs,
            Colors = colors,
            Triangles = Triangles(positions),
        }.Changed();
    }

    /// <summary>The colour of open ground, and in the alpha how dense the woods stand: they like gullies, and shun heights.</summary>
    private static Color Cover(LandForm land, Vector3 p, float openness)
    {
        if (p is { X: < LandForm.QuayX, Y: < LandForm.QuayHeight + 0.1f, Z: > LandForm.QuaySouth and < LandForm.QuayNorth })
            return s_ground.WithAlpha(0);
        float chance = land.Noise(p.X * 0.022f + 31, p.Z * 0.022f),
            beach = Math.Clamp(1.2f - p.Y * 1.8f, 0, 1);
        var open = Color.Mix(s_meadow, s_heath, Math.Clamp(p.Y / 60 + (0.5f - chance) * 0.8f, 0, 1));
        float woods = 0.42f + chance * 0.45f + (1 - openness) * 0.9f - p.Y * 0.004f;
        return Color.Mix(open, s_sand, beach).WithAlpha(Math.Clamp(woods, 0.03f, 1) * (1 - beach));
    }

    /// <summary>Only what may be seen is drawn: the land, and the ground as far as it shines through the water.</summary>
    private static int[] Triangles(Vector3[] positions)
    {
        var triangles = new List<int>(Around * Rings * 6);
        for (int r = 0; r + 1 < Rings; r++)
        {
            for (int a = 0; a < Around; a++)
            {
                int i = r * (Around + 1) + a,
                    outer = i + Around + 1;
                float highest = MathF.Max(positions[i].Y, positions[i + 1].Y);
                if (MathF.Max(highest, MathF.Max(positions[outer].Y, positions[outer + 1].Y)) <= LandForm.SeaFloor)
                    continue;
                triangles.AddRange([i, outer, outer + 1, i, outer + 1, i + 1]);
            }
        }
        return [.. triangles];
    }
}
