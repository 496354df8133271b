/*
 * Builds everything that shines in the harbour at night below one parent, so switching that node
 * switches all of it. Build gathers the small lamps in a Halos, adds two real lights for the ship,
 * and hangs the mesh from Beams on a node at the lighthouse's lamp. Nothing moves here:
 * HarbourScenery keeps the returned node and turns it each frame.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>The lights of the night: lamps along the quay and the fairway, floodlights on the ship, and the lighthouse's beams.</summary>
public static class HarbourLamps
{
    /// <summary>Puts the lamps below a node and returns the one that turns with the lighthouse's lamp.</summary>
    public static Node Build(Node parent)
    {
        var halos = new Halos();
        Color warm = new(1, 0.78f, 0.48f),
            red = new(1, 0.3f, 0.25f),
            green = new(0.3f, 1, 0.55f);
        // From -74 in steps of 5.5 this sets 25 lamps, the last at 58.
        for (float z = LandForm.QuaySouth + 4; z < LandForm.QuayNorth; z += 5.5f)
            halos.Add(new Vector3(LandForm.QuayX - 0.6f, LandForm.QuayHeight + 0.9f, z), 0.75f, warm);
        foreach ((Vector3 at, bool isRed) in SeaMarks.Buoys)
            halos.Add(at with { Y = 0.7f }, 0.5f, isRed ? red : green, flashes: 3);
        halos.Add(SeaMarks.Lighthouse + new Vector3(0, SeaMarks.LampHeight, 0), 3, warm);
        // Show makes the mesh from the lamps collected so far, so every Add has to come before it.
        halos.Show(parent);
        // Both floodlights stand about 16 units from the ship at the origin, well within their
        // range of 30.
        Flood(new Vector3(7, 5, 14), new Color(1, 0.68f, 0.48f));
        Flood(new Vector3(-12, 7, -8), warm);

        // The beams start at this node's origin, so it has to sit exactly at the lamp for them to
        // swing around it.
        var turning = new Node("Beam", parent) { LocalPosition = SeaMarks.Lighthouse + new Vector3(0, SeaMarks.LampHeight, 0) };
        MeshView beam = turning.Add<MeshView>();
        beam.Mesh = Beams();
        beam.Material = new Material
        {
            Transparent = true,
            Additive = true,
            CastsShadow = false,
            TwoSided = true,
        };
        return turning;

        void Flood(Vector3 from, Color color)
        {
            Light light = new Node("Floodlight", parent) { LocalPosition = from }.Add<Light>();
            light.Kind = LightKind.Point;
            light.Color = color;
            light.Intensity = 1.25f;
            light.Range = 30;
        }
    }

    /// <summary>Two beams that fade out: cones within each other, for soft sides. They have no normals, so nothing shades them.</summary>
    private static Mesh Beams()
    {
        const int Sides = 12,
            Cones = 6;
        const float Length = 120,
            Radius = 6;
        var positions = new List<Vector3>();
        var colors = new List<uint>();
        var triangles = new List<int>();
        // Additive cones sum up where they overlap. Each gets a sixth of the brightness, so the
        // total stays the same if Cones changes.
        uint bright = new Color(1, 0.93f, 0.75f, 0.22f / Cones).ToRgba(),
            dark = new Color(1, 0.93f, 0.75f, 0).ToRgba();
        for (int cone = 0; cone < 2 * Cones; cone++)
        {
            // Even cones point to -Z and odd ones to +Z. Each pair shares a radius, from 1 to 6
            // units: cones 4 and 5 get 3.
            int way = cone % 2 * 2 - 1;
            float radius = Radius * (cone / 2 + 1) / Cones;
            int first = positions.Count;
            positions.Add(Vector3.Zero);
            colors.Add(bright);
            // The rim has 13 points, the last on top of the first, which closes the cone without
            // wrapping an index.
            for (int i = 0; i <= Sides; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * i / Sides);
                positions.Add(new Vector3(cos * radius, sin * radius, way * Length));
                colors.Add(dark);
                // The tip is at first and rim point i at first + 1 + i, so this triangle joins the
                // tip to rim points i - 1 and i.
                if (i > 0)
                    triangles.AddRange([first, first + i, first + i + 1]);
            }
        }
        return new Mesh
        {
            Name = "Beams",
            Positions = [.. positions],
            Colors = [.. colors],
            Triangles = [.. triangles],
        }.Changed();
    }
}
