/*
 * Builds the whole ring once as a flat mesh and then shows more or less of it by changing how many
 * triangle corners are drawn. Build lays the triangles down segment by segment, so a prefix of the
 * index list is an arc that starts at +Z and turns towards +X. Progress picks the length of that
 * prefix and Color tints the white vertices through the material.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A ring of radius 1 just above the water, glowing inwards from its edge, that closes clockwise as a mine arms.</summary>
public sealed class RangeRing : Component
{
    /// <summary>
    /// Four bands leave three gaps, each filled by two triangles: 3 * 2 * 3 = 18 corners. Adding a
    /// band changes this number.
    /// </summary>
    private const int Segments = 48,
        CornersOfSegment = 18;
    private const float Height = 0.25f;

    /// <summary>From the inside out.</summary>
    private static readonly (float Radius, float Alpha)[] s_bands = [(0.7f, 0), (0.97f, 0.12f), (0.975f, 0.7f), (1, 0.7f)];

    private readonly Mesh _mesh = Build();
    private readonly Material _material = new()
    {
        Transparent = true,
        TwoSided = true,
        CastsShadow = false,
    };

    public Color Color
    {
        get => _material.Color;
        set => _material.Color = value;
    }

    public float Progress
    {
        // Rounds down to whole segments: 0.5 gives 24 segments, 432 corners.
        set => _mesh.Used = (int)(Math.Clamp(value, 0, 1) * Segments) * CornersOfSegment;
    }

    protected override void OnCreated() => Node.Add(new MeshView { Mesh = _mesh, Material = _material });

    private static Mesh Build()
    {
        List<Vector3> positions = [];
        List<uint> colors = [];
        List<int> triangles = [];
        // Runs once past the last segment, so the ring closes on a second copy of the first
        // column.
        for (int segment = 0; segment <= Segments; segment++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * segment / Segments);
            for (int band = 0; band < s_bands.Length; band++)
            {
                int here = positions.Count,
                    before = here - s_bands.Length;
                if (segment > 0 && band > 0)
                    triangles.AddRange([before - 1, before, here, before - 1, here, here - 1]);
                positions.Add(new Vector3(sin * s_bands[band].Radius, Height, cos * s_bands[band].Radius));
                colors.Add(Color.White.WithAlpha(s_bands[band].Alpha).ToRgba());
            }
        }
        return new Mesh
        {
            Name = "Range",
            Positions = [.. positions],
            Colors = [.. colors],
            Triangles = [.. triangles],
            Used = 0,
        }.Changed();
    }
}
