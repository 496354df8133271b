using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>A bank of torpedo tubes on a turning base, with or without a house over its crew.</summary>
public sealed class TorpedoShape(HullPaint paint, int tubes, bool shielded)
{
    private const float TubeRadius = 0.34f,
        TubeLength = 8.6f;

    public int Count => tubes;

    public float Width => tubes * 0.82f + 0.5f;

    public static float Length => TubeLength;

    public static float AxisHeight => 1.15f;

    public Vector3 Muzzle(int tube) => new((tube - (tubes - 1) / 2f) * 0.82f, 0, TubeLength * 0.55f);

    public void Draw(ShapeBuilder shape)
    {
        Paint dark = paint.House.Shade(0.85f);
        shape.Turned(Vector3.Zero, [new(Width * 0.42f, 0), new(Width * 0.42f, 0.35f), new(Width * 0.3f, 0.75f)], dark, 12);
        for (int i = 0; i < tubes; i++)
        {
            Vector3 mouth = Muzzle(i) + new Vector3(0, AxisHeight, 0),
                tail = mouth with { Z = mouth.Z - TubeLength };
            shape.Tube(tail, mouth, TubeRadius, paint.House, 9);
            shape.Tube(mouth, mouth + new Vector3(0, 0, 0.02f), TubeRadius * 0.82f, new Paint(new Color(0.25f, 0.09f, 0.07f)), 8);
            shape.Tube(mouth with { Z = mouth.Z - 2.2f }, mouth with { Z = mouth.Z - 2 }, TubeRadius * 1.16f, dark, 9);
            shape.Tube(tail with { Z = tail.Z - 0.25f }, tail, TubeRadius * 0.8f, dark, 8, TubeRadius);
        }
        if (!shielded)
        {
            shape.Box(new(0, AxisHeight + TubeRadius, -0.6f), new(0.9f, 0.8f, 1.1f), dark);
            return;
        }
        var below = new Vector2(Width, TubeLength * 0.5f);
        shape.Block(new(0, 0.55f, -0.9f), below, new(Width * 0.86f, TubeLength * 0.38f), 1.75f, -0.15f, paint.House);
    }
}
