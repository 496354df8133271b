using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Flat, unlit shapes around a node, for marks on the water. Draw between <see cref="Begin"/> and <see cref="End"/>, as often as you
/// like: the mesh is rebuilt in place. Directions are yaws in the node's space.
/// </summary>
public sealed class WaterShapes : Component
{
    /// <summary>Above the sea, so that the two don't fight for depth.</summary>
    public const float Lift = 0.1f;

    private const float Submerged = -0.5f;

    private const int MostQuads = 640;
    private const float DegreesPerQuad = 8;

    private static readonly int[] s_corners = [0, 1, 2, 0, 2, 3];

    private readonly Mesh _mesh = new()
    {
        Name = "Marks",
        Positions = new Vector3[MostQuads * 4],
        Colors = new uint[MostQuads * 4],
        Triangles = [.. Enumerable.Range(0, MostQuads * 6).Select(static i => i / 6 * 4 + s_corners[i % 6])],
        Used = 0,
    };
    private int _count;

    /// <summary>How much narrower a telescope makes the view: lines must not grow with what it shows.</summary>
    private float _narrowing = 1;

    /// <summary>On the sea above a place, or around it if that is under water.</summary>
    public static Vector3 LevelOf(Vector3 place) => place.Y > Submerged ? place with { Y = Lift } : place;

    public static Vector3 Along(float yaw)
    {
        (float sin, float cos) = MathF.SinCos(yaw * Angles.ToRadians);
        return new Vector3(sin, 0, cos);
    }

    public void Begin() =>
        (_count, _narrowing) = (0, Engine.Graphics.MainCamera is { } camera ? camera.FieldOfView / GameFreeLookCamera.NormalFOVAngle : 1);

    public void End()
    {
        _mesh.Used = _count / 4 * 6;
        _mesh.Changed(Math.Max(_count, 1));
    }

    /// <summary>A part of a ring, whose colour runs from the inner edge to the outer.</summary>
    public void Arc(Vector3 centre, float fromYaw, float toYaw, float inner, float outer, Color inside, Color outside)
    {
        int quads = (int)MathF.Ceiling((toYaw - fromYaw) / DegreesPerQuad);
        for (int i = 0; i < quads; i++)
        {
            Vector3 left = Along(float.Lerp(fromYaw, toYaw, (float)i / quads)),
                right = Along(float.Lerp(fromYaw, toYaw, (i + 1f) / quads));
            Quad(centre + right * inner, centre + left * inner, centre + left * outer, centre + right * outer, inside, outside);
        }
    }

    /// <summary>An area that glows along its rim, and leaves the water within as it is.</summary>
    public void Sector(Vector3 centre, float fromYaw, float toYaw, float radius, Color color)
    {
        float rim = radius * 0.985f;
        Arc(centre, fromYaw, toYaw, radius * 0.72f, rim, color.WithAlpha(0), color.WithAlpha(color.A * 0.1f));
        Arc(centre, fromYaw, toYaw, rim, radius, color, color);
    }

    /// <summary>A line that widens with the distance, and so keeps its width on the screen.</summary>
    public void Ray(float yaw, float from, float to, Color color)
    {
        const float NearHalfWidth = 0.012f,
            Spread = 0.002f;
        Vector3 along = Along(yaw),
            side = Along(yaw + 90) * _narrowing;
        Vector3 near = side * (NearHalfWidth + from * Spread),
            far = side * (NearHalfWidth + to * Spread);
        Quad(along * from + near, along * from - near, along * to - far, along * to + far, color, color);
    }

    /// <summary>The water that a salvo crosses: a tinted wedge between two lines.</summary>
    public void Lane(float yaw, float degrees, float from, float to, Color color)
    {
        Color fill = color.WithAlpha(color.A * 0.14f);
        Arc(Vector3.Zero, yaw - degrees / 2, yaw + degrees / 2, from, to, fill, fill.WithAlpha(fill.A * 0.4f));
        Ray(yaw - degrees / 2, from, to, color);
        Ray(yaw + degrees / 2, from, to, color);
    }

    public void Chevron(Vector3 at, float yaw, float size, Color color)
    {
        Vector3 ahead = Along(yaw) * size,
            side = Along(yaw + 90) * (size * 0.8f),
            tip = at + ahead * 0.5f,
            notch = at + ahead * 0.15f,
            wing = at - ahead * 0.25f,
            tail = at - ahead * 0.6f;
        Quad(tip, notch, tail + side, wing + side, color, color);
        Quad(tip, notch, tail - side, wing - side, color, color);
    }

    protected override void OnCreated() =>
        Node.Add(
            new MeshView
            {
                Mesh = _mesh,
                Material = new Material("mark")
                {
                    Transparent = true,
                    TwoSided = true,
                    CastsShadow = false,
                    IsMirrored = false,
                },
            }
        );

    private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color first, Color second)
    {
        if (_count == _mesh.Positions.Length)
            return;
        Corner(a, first);
        Corner(b, first);
        Corner(c, second);
        Corner(d, second);
    }

    private void Corner(Vector3 at, Color color)
    {
        _mesh.Positions[_count] = at;
        _mesh.Colors[_count++] = color.ToRgba();
    }
}
