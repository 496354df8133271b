using System.Numerics;
using static Ostrel.Client.Battle.GradientNoise;

namespace Ostrel.Client.Battle;

/// <summary>How land rises from its shore. A sheet's line starts with one of these words.</summary>
public enum Landform
{
    /// <summary>Beaches and rocky points below rolling ridges.</summary>
    Hills,

    /// <summary>Mountains that rise straight from the water.</summary>
    Peaks,

    /// <summary>A plateau on sheer walls: a headland, a mesa, an ice shelf.</summary>
    Cliffs,

    /// <summary>A volcano with a crater.</summary>
    Cone,

    /// <summary>A steep tower of rock.</summary>
    Stack,

    /// <summary>Low ground that stops ships and torpedoes, but not shells.</summary>
    Flat,

    /// <summary>Straight-edged and level: a mole or a quay.</summary>
    Quay,

    /// <summary>Only colours the water.</summary>
    Shoal,
}

/// <summary>One piece of land: a chain of circles with a rough outline.</summary>
public sealed class Landmass
{
    /// <summary>How steeply the ground falls away under water.</summary>
    public const float SeabedSlope = 0.4f;

    /// <summary>The distance from the shore beyond which land leaves no trace, unless its shallows are wider.</summary>
    public const float Influence = 24;

    private readonly MapCircle[] _spine;
    private readonly float _radius,
        _roughness;

    public Landmass(Landform form, MapCircle[] spine, float height, float shallows)
    {
        Form = form;
        _spine = spine;
        Height = height;
        Shallows = shallows;
        _radius = spine.Max(circle => circle.Radius);
        _roughness =
            MathF.Min(_radius * 0.5f, 62)
            * form switch
            {
                Landform.Quay => 0,
                Landform.Cone => 0.35f,
                _ => 1,
            };
        var reach = new Vector2(_roughness + MathF.Max(Influence, shallows * 1.4f));
        Min = spine.Select(circle => Flat(circle) - new Vector2(circle.Radius)).Aggregate(Vector2.Min) - reach;
        Max = spine.Select(circle => Flat(circle) + new Vector2(circle.Radius)).Aggregate(Vector2.Max) + reach;
    }

    public Landform Form { get; }

    public float Height { get; }

    /// <summary>The first of its circles.</summary>
    public MapCircle Heart => _spine[0];

    /// <summary>The width of the pale water around it.</summary>
    public float Shallows { get; }

    /// <summary>Corners of the box outside which it changes nothing.</summary>
    public Vector2 Min { get; }

    public Vector2 Max { get; }

    /// <summary>How far a point lies behind the shore; negative in the water.</summary>
    public float Inland(Vector2 point)
    {
        float inland = _spine[0].Radius - Vector2.Distance(point, Flat(_spine[0]));
        for (int i = 1; i < _spine.Length; i++)
        {
            Vector2 from = Flat(_spine[i - 1]),
                along = Flat(_spine[i]) - from;
            float t = Math.Clamp(Vector2.Dot(point - from, along) / along.LengthSquared(), 0, 1);
            inland = MathF.Max(inland, float.Lerp(_spine[i - 1].Radius, _spine[i].Radius, t) - Vector2.Distance(point, from + along * t));
        }
        bool matters = _roughness > 0 && inland > -_roughness - MathF.Max(Influence, Shallows * 1.4f);
        return matters
            ? inland
                + Layered(
                    point,
                    _roughness * 2.7f,
                    _radius < 20 ? 2
                        : _radius < 90 ? 4
                        : 5
                ) * _roughness
            : inland;
    }

    /// <param name="inland">What <see cref="Inland"/> returned for the point.</param>
    public float HeightAt(Vector2 point, float inland)
    {
        if (inland <= 0)
            return inland * SeabedSlope;
        float shore = MathF.Min(inland * SeabedSlope, 0.6f),
            part = inland / _radius;
        return shore
            + Form switch
            {
                Landform.Hills => Hills(point, inland),
                Landform.Peaks => Height * MathF.Pow(MathF.Min(part, 1.1f), 0.8f) * (0.3f + 0.8f * Ridged(point, Folds, Octaves)),
                Landform.Cliffs => Cliffs(point, inland),
                Landform.Cone => Cone(point, inland),
                Landform.Stack => Height
                    * (1 - MathF.Pow(1 - MathF.Min(part, 1), 4))
                    * (0.45f + 0.6f * Ridged(point, _radius * 1.5f + 3, 3)),
                Landform.Flat => Height * Step(2, 16, inland) * (0.7f + 0.4f * Layered(point, 22, 2)),
                _ => Height * Step(0, 1.5f, inland),
            };
    }

    /// <summary>The distance between the main ridges.</summary>
    private float Folds => Math.Clamp(_radius * 1.5f, 40, 300);

    private int Octaves => _radius < 30 ? 3 : 5;

    private float Hills(Vector2 point, float inland)
    {
        // Points of rock alternate with coves, where the slope starts behind a beach.
        float rocky = Step(-0.1f, 0.3f, At(point, 70)),
            beach = (1 - rocky) * MathF.Min(_radius * 0.15f, 9),
            part = Math.Clamp((inland - beach) / (_radius - beach), 0, 1.1f),
            bluff = rocky * MathF.Min(Height * 0.16f, 7) * Step(0, 5, inland) * (0.5f + Ridged(point, 18, 2));
        return bluff + Height * float.Lerp(part, Step(0, 1.1f, part), 0.5f) * (0.3f + 0.75f * Ridged(point, Folds, Octaves));
    }

    private float Cliffs(Vector2 point, float inland)
    {
        float run = Height * 0.22f + 2,
            face = inland - Ridged(point, 16, 3) * run * 0.6f,
            ledge = run * (1.6f + 1.4f * At(point, 45)),
            walls = 0.62f * Step(-1, run, face) + 0.26f * Step(ledge, ledge + run, face);
        return Height
            * Step(0, 2, inland)
            * (walls * (1 + 0.3f * At(point, 110)) + Step(0, 50, face) * (0.14f + 0.16f * Layered(point, 50, 4)));
    }

    private float Cone(Vector2 point, float inland)
    {
        const float Rim = 0.17f;
        Vector2 outwards = point - Flat(_spine[0]);
        float away = outwards.Length() / _radius,
            flank = Math.Clamp((1.1f - away) / (1.1f - Rim), 0, 1);
        // Noise that hardly changes along a radius draws gullies down the flanks.
        float gullies = Ridged(outwards / MathF.Max(away, 0.02f) * (1 + away * 0.35f), _radius * 0.4f, 3),
            crater = Step(Rim, Rim * 0.3f, away) * 0.2f,
            slope = (0.3f * flank + 0.7f * MathF.Pow(flank, 2.3f)) * (1 - (1 - gullies) * 0.34f * (1.06f - flank * flank));
        return Step(0, 9, inland) * (Height * (slope - crater) + 2.5f * Ridged(point, 24, 3));
    }

    private static Vector2 Flat(MapCircle circle) => new(circle.Center.X, circle.Center.Z);
}
