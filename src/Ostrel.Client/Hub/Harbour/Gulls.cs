/*
 * Builds a small flock once and then moves it by formula. OnCreated gives each gull a body node
 * with two wing nodes and draws its circle at random; OnFrame computes place, heading and wing
 * angles anew from the clock. Nothing accumulates between frames, so a skipped frame does no harm.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Hub;

/// <summary>Gulls that circle around their node: they glide, and now and then beat their wings.</summary>
public sealed class Gulls : Component
{
    /// <summary>
    /// Read only in OnCreated, like Reach; a later change has no effect.
    /// </summary>
    public int Count = 14;

    /// <summary>How far from the node the middles of their circles lie, and how wide those are.</summary>
    public float Reach = 9;

    private Gull[] _gulls = [];

    /// <summary>
    /// Middle is relative to the component's node. Turning is in radians a second, its sign the
    /// sense of the circle; Phase is in seconds.
    /// </summary>
    private sealed record Gull(Node Body, Node Left, Node Right, Vector3 Middle, float Radius, float Turning, float Phase);

    protected override void OnCreated()
    {
        // The fixed seed gives the same flock every time. Another order of the Between calls would
        // give another flock.
        var random = new Random(4);
        var feathers = new Material { CastsShadow = false, TwoSided = true };
        Mesh wing = Wing();
        _gulls =
        [
            .. Enumerable
                .Range(0, Count)
                .Select(i =>
                {
                    var body = new Node("Gull", Node);
                    var middle = new Vector3(Between(-1, 1) * Reach, Between(-0.8f, 1.6f), Between(-1, 1) * Reach);
                    float radius = Between(0.35f, 0.8f) * Reach;
                    // Dividing by the radius lets each gull fly 1 unit a second, on narrow circles
                    // and wide ones. Every third goes the other way round.
                    return new Gull(body, AddWing(body), AddWing(body), middle, radius, (i % 3 == 0 ? -1 : 1) / radius, Between(0, 100));
                }),
        ];

        float Between(float low, float high) => float.Lerp(low, high, random.NextSingle());

        Node AddWing(Node body)
        {
            MeshView view = new Node("Wing", body).Add<MeshView>();
            (view.Mesh, view.Material) = (wing, feathers);
            return view.Node;
        }
    }

    protected override void OnFrame()
    {
        foreach (Gull gull in _gulls)
        {
            // The remainder keeps the number small enough for a float to resolve the quick wing
            // beat.
            float time = (float)(Engine.Time.Now % 3600) + gull.Phase,
                angle = time * gull.Turning,
                way = MathF.Sign(gull.Turning);
            (float sin, float cos) = MathF.SinCos(angle);
            gull.Body.LocalPosition = gull.Middle + new Vector3(sin * gull.Radius, MathF.Sin(time * 0.3f) * 0.4f, cos * gull.Radius);
            // The heading is a quarter turn from the radius, along the flight: at angle 0 a gull
            // with way 1 is at +Z and moves towards +X.
            gull.Body.LocalAngles = new Vector3(0, angle * Angles.ToDegrees + way * 90, way * -16);
            // The clamp is 0 while the slow sine is below 1/3, so the wings rest at 12 degrees;
            // from 2/3 on they beat fully, between -22 and 46.
            float lift = 12 + MathF.Sin(time * 15) * 34 * Math.Clamp(MathF.Sin(time * 0.9f) * 3 - 1, 0, 1);
            gull.Right.LocalAngles = new Vector3(0, 0, lift);
            // The same mesh turned half round makes the left wing, which shows its underside;
            // hence the two-sided material.
            gull.Left.LocalAngles = new Vector3(0, 0, 180 - lift);
        }
    }

    /// <summary>Half a gull, larger than life: a true one would be lost between the pixels.</summary>
    private static Mesh Wing()
    {
        var shape = new ShapeBuilder(Detail.Near);
        Paint white = new(new Color(0.95f, 0.95f, 0.95f)),
            tip = new(new Color(0.3f, 0.32f, 0.35f));
        shape.Quad(new(0, 0, -0.14f), new(0, 0, 0.18f), new(0.55f, 0, 0.26f), new(0.6f, 0, -0.04f), white);
        shape.Triangle(new(0.55f, 0, 0.26f), new(1.15f, 0, -0.12f), new(0.6f, 0, -0.04f), tip);
        shape.Triangle(new(0, 0, -0.5f), new(0, 0, 0.5f), new(0.13f, 0, 0.05f), white);
        return shape.ToMesh("Gull", ShipScale.UnitsPerMetre);
    }
}
