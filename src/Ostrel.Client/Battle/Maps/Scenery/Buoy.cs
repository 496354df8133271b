/*
 * Builds the buoy's mesh when the component starts, then rocks its node on every frame. Color goes
 * into the mesh's paint at the start, so setting it later changes nothing. OnFrame replaces all of
 * the node's local angles, so a rotation set elsewhere does not last.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Battle;

/// <summary>A buoy that marks the side of a channel. Like landmarks she is larger than life, and she rocks with the swell.</summary>
public sealed class Buoy : Component
{
    private const float MetresToUnits = ShipScale.UnitsPerMetre * 4,
        RockSeconds = 3.4f,
        RockDegrees = 6;

    private static readonly Paint s_steel = new(new Color(0.25f, 0.27f, 0.28f), Surface.Bare);

    public Color Color = Color.White;

    protected override void OnStarted()
    {
        var shape = new ShapeBuilder(Detail.Near);
        Draw(shape, new Paint(Color, Surface.Bare).Shade(0.7f));
        MeshView view = Node.Add<MeshView>();
        (view.Mesh, view.Material) = (shape.ToMesh("Buoy", MetresToUnits), new Material("town"));
    }

    protected override void OnFrame()
    {
        // No two buoys rock alike.
        float phase = (float)(Engine.Time.Now / RockSeconds * Math.Tau) + Node.Position.X;
        // The second axis swings at 0.8 of the rate, about 4.25 seconds against 3.4, so the buoy
        // wanders instead of tilting along one fixed line.
        Node.LocalAngles = new Vector3(MathF.Sin(phase), 0, MathF.Cos(phase * 0.8f)) * RockDegrees;
    }

    private static void Draw(ShapeBuilder shape, Paint paint)
    {
        shape.Turned(Vector3.Zero, [new(0.6f, -1), new(1.5f, -0.6f), new(1.5f, 0.5f), new(1.2f, 0.8f), new(0, 0.8f)], paint, 14);
        // The half step puts the legs at 45, 135, 225 and 315 degrees. They lean inwards from
        // radius 1 to 0.35, and end at 4.2, where the top piece begins.
        for (int i = 0; i < 4; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / 4);
            shape.Tube(new(cos, 0.7f, sin), new(cos * 0.35f, 4.2f, sin * 0.35f), 0.09f, s_steel, 4);
        }
        shape.Turned(new(0, 2.2f, 0), [new(0.8f, 0), new(0.5f, 1.5f), new(0, 1.5f)], paint, 10);
        shape.Turned(new(0, 4.2f, 0), [new(0.45f, 0), new(0.45f, 0.7f), new(0, 1)], s_steel, 8);
    }
}
