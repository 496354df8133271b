using System.Numerics;
using Keel;
using Ostrel.Client.Ships.Models;
using Ostrel.Client.Ships.Models.Shapes;

namespace Ostrel.Client.Hub.Harbour;

/// <summary>The lights of the night: lamps along the quay, and the lighthouse's beams.</summary>
public static class HarbourLamps
{
    /// <summary>Puts the lamps below a node and answers the one that turns with the lighthouse's lamp.</summary>
    public static Node Build(Node parent)
    {
        var lamps = new ShapeBuilder(Detail.Near);
        var warm = new Paint(new Color(1, 0.74f, 0.4f));
        for (float z = LandForm.QuaySouth + 4; z < LandForm.QuayNorth; z += 5.5f)
            lamps.Dome(new Vector3(LandForm.QuayX - 3.6f, LandForm.QuayHeight + 1.1f, z) * 10, 0.7f, 0.7f, warm, 6);
        MeshView view = new Node("Lamps", parent).Add<MeshView>();
        view.Mesh = lamps.ToMesh("Lamps", ShipScale.UnitsPerMetre);
        view.Material = new Material { CastsShadow = false }.Set("glow", 3);
        foreach (float z in (ReadOnlySpan<float>)[-42, -8, 26])
        {
            Light light = new Node("Lamp", parent) { LocalPosition = new Vector3(LandForm.QuayX - 2, 3, z) }.Add<Light>();
            (light.Kind, light.Color, light.Intensity, light.Range) = (LightKind.Point, warm.Color, 1.2f, 26);
        }

        var turning = new Node("Beam", parent) { LocalPosition = SeaMarks.Lighthouse + new Vector3(0, SeaMarks.LampHeight, 0) };
        MeshView beam = turning.Add<MeshView>();
        beam.Mesh = Beams();
        beam.Material = new Material { Transparent = true, Additive = true, CastsShadow = false, TwoSided = true };
        return turning;
    }

    /// <summary>Two cones of light that fade out; they have no normals, so nothing shades them.</summary>
    private static Mesh Beams()
    {
        const int Sides = 8;
        const float Length = 120, Radius = 5;
        var positions = new List<Vector3>();
        var colors = new List<uint>();
        var triangles = new List<int>();
        uint bright = new Color(1, 0.93f, 0.75f, 0.22f).ToRgba(), dark = new Color(1, 0.93f, 0.75f, 0).ToRgba();
        for (int way = -1; way <= 1; way += 2)
        {
            int first = positions.Count;
            positions.Add(Vector3.Zero);
            colors.Add(bright);
            for (int i = 0; i <= Sides; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * i / Sides);
                positions.Add(new Vector3(cos * Radius, sin * Radius, way * Length));
                colors.Add(dark);
                if (i > 0) triangles.AddRange([first, first + i, first + i + 1]);
            }
        }
        return new Mesh { Name = "Beams", Positions = [.. positions], Colors = [.. colors], Triangles = [.. triangles] }.Changed();
    }
}
