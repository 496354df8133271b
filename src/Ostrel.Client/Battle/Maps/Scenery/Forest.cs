/*
 * Scatters trees over a square of grid cells and returns them as one mesh, with at most one tree
 * to a cell. Whether a tree stands, where and how tall comes from noise on the cell's column and
 * row, weighed against the woods that GroundCover finds there. LandTile calls Build once the
 * camera is near and keeps the mesh.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Plants trees where the ground has woods. A tree is one triangle that faces the camera; the shader cuts out its shape.</summary>
internal sealed class Forest(Relief relief, Climate climate, GroundCover ground, LandShadows shadows, float density)
{
    public Material Material { get; } = new Material("trees") { CastsShadow = false, TwoSided = true }.Set("leaves", climate.Leaves);

    public Mesh Build(int firstColumn, int firstRow, int cells)
    {
        List<Vector3> feet = [],
            corners = [];
        List<uint> colors = [];
        for (int row = firstRow; row < firstRow + cells; row++)
        for (int column = firstColumn; column < firstColumn + cells; column++)
        {
            // Dividing by the density thins the trees: at 0.5 a chance of 0.6 becomes 1.2 and the
            // cell stays empty. This test comes first because it spares the costlier ground.At.
            float chance = GradientNoise.Chance(column, row) / density;
            if (chance > 1 || relief[column, row] < 0.9f)
                continue;
            GroundCover.Cover cover = ground.At(column, row);
            // A few stand alone outside the woods.
            if (chance > GradientNoise.Step(0.42f, 0.6f, cover.Woods) + cover.Woods * 0.1f)
                continue;
            Vector2 jitter = new Vector2(GradientNoise.Chance(row, column), GradientNoise.Chance(column + 7919, row)) - new Vector2(0.5f);
            Vector2 point = relief.PointAt(column, row) + jitter * relief.Cell;
            var foot = new Vector3(point.X, relief.HeightAt(point.X, point.Y) - 0.15f, point.Y);
            float height = 1.7f + 1.3f * GradientNoise.Chance(row + 104729, column);
            // Palms keep to the coast.
            TreeKind kind = climate.Trees == TreeKind.Palm && foot.Y > 7 ? TreeKind.Broadleaf : climate.Trees;
            // The shader gets its data through the vertex color: a random tint, the kind as 0, 0.5
            // or 1, the sun, and the openness, whose top of 1.25 times 0.8 just fits into 1.
            uint color = new Color(jitter.X + 0.5f, (int)kind / 2f, shadows.SunAt(column, row), cover.Openness * 0.8f).ToRgba();
            // All three vertices share the foot; their offsets from it travel in the normals.
            feet.AddRange([foot, foot, foot]);
            corners.AddRange(
                kind == TreeKind.Palm
                    ? [new(0, -0.25f, height), new(-0.85f, 1.05f, height), new(0.85f, 1.05f, height)]
                    : (ReadOnlySpan<Vector3>)[new(-0.8f, 0, height), new(0, 1.35f, height), new(0.8f, 0, height)]
            );
            colors.AddRange([color, color, color]);
        }
        return new Mesh
        {
            Name = "Trees",
            Positions = [.. feet],
            Normals = [.. corners],
            Colors = [.. colors],
            Triangles = [.. Enumerable.Range(0, feet.Count)],
        }.Changed();
    }
}
