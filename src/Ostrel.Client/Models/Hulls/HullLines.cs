using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// The surface of a hull as a function of the station (-1 at the stern, 1 at the bow) and the height over the water, in
/// metres. What stands on the deck or hangs on the side asks here where that is.
/// </summary>
public sealed class HullLines(HullForm form, float length, float beam, float draught)
{
    private readonly float _freeboard = form.Freeboard * beam;

    public HullForm Form => form;

    public float Length => length;

    public float Beam => beam;

    public float Draught => draught;

    public bool HasBreak => form.Break < 1;

    /// <summary>Where a place along the ship lies among the stations; the ends, where the stem rakes, are slightly off.</summary>
    public float StationAt(float z) => Math.Clamp(z * 2 / length, -1, 1);

    public float DeckAt(float z) => Deck(StationAt(z));

    public float Deck(float station) => Deck(station, station > form.Break);

    public float Deck(float station, bool forecastle)
    {
        float rise = station > 0 ? form.BowRise * MathF.Pow(station, 2.2f) : form.SternRise * station * station;
        return _freeboard * (1 + rise) + (forecastle ? form.Step : 0);
    }

    /// <summary>Half the width of the deck at a place along the ship.</summary>
    public float DeckHalfAt(float z)
    {
        float s = StationAt(z);
        return Side(s, Deck(s)).X;
    }

    /// <summary>The starboard side at a station and a height.</summary>
    public Vector3 Side(float station, float y) => Side(station, y, Deck(station));

    public Vector3 Side(float station, float y, float deck)
    {
        float x = y >= 0 ? Topside(station, y / deck) : Waterline(station) * Section(station, -y / Keel(station));
        return new Vector3(x, y, Along(station, y, deck));
    }

    /// <summary>Depth of the bottom at a station.</summary>
    public float Keel(float station)
    {
        float aft = Smoothing.SmoothStep((-station - 0.62f) / 0.38f),
            fore = Smoothing.SmoothStep((station - 0.82f) / 0.18f);
        return draught * (1 - (form.Stern == Stern.Counter ? 0.8f : 0.72f) * aft) * (1 - 0.3f * fore);
    }

    private float Along(float station, float y, float deck)
    {
        float fore = Smoothing.SmoothStep((station - 0.55f) / 0.45f),
            aft = Smoothing.SmoothStep((-station - 0.7f) / 0.3f);
        return station * length / 2 - fore * StemBack(y, deck) + aft * SternBack(y, deck);
    }

    /// <summary>How far the stem lies behind the foremost point of the ship at a height.</summary>
    private float StemBack(float y, float deck)
    {
        float rake = form.Rake * length;
        if (y >= 0)
            return rake * (1 - MathF.Pow(MathF.Min(y / deck, 1), form.StemCurve));
        float depth = MathF.Min(-y / draught, 1);
        return rake + 0.035f * length * depth * depth * depth - form.Ram * length * MathF.Sin(MathF.PI * MathF.Sqrt(depth));
    }

    private float SternBack(float y, float deck)
    {
        float under = Math.Clamp(-y / draught, 0, 1),
            over = Math.Clamp(y / deck, 0, 1);
        return form.Stern switch
        {
            Stern.Transom => length * (0.004f * (1 - over) + 0.02f * under),
            Stern.Counter => length * (0.03f * (1 - over) + 0.05f * under),
            _ => length * (0.012f * over * over + 0.006f * (1 - over) + 0.04f * under),
        };
    }

    private float Topside(float station, float height)
    {
        float water = Waterline(station),
            deck = DeckWidth(station);
        float flare = form.Bend + (station > 0 ? 0.7f * form.Flare * station : 0);
        return water + (deck - water) * MathF.Pow(Math.Clamp(height, 0, 1), flare);
    }

    private float Waterline(float station) =>
        beam / 2 * (station >= 0 ? MathF.Pow(1 - MathF.Pow(Past(station), form.Entrance), 1.12f) : Aft(Past(-station), form.Run, 0.62f));

    private float DeckWidth(float station) =>
        beam
        / 2
        * (1 - form.Tumblehome * (1 - station * station))
        * (
            station >= 0
                ? MathF.Pow(1 - MathF.Pow(Past(station), form.Entrance + 0.9f * form.Flare), 1 - 0.22f * MathF.Min(form.Flare, 1.6f))
                : Aft(Past(-station), form.Run + 0.5f, 0.5f)
        );

    private float Aft(float u, float fullness, float roundness) =>
        form.Stern == Stern.Transom
            ? 1 - (1 - form.SternWidth) * MathF.Pow(u, fullness)
            : MathF.Pow(MathF.Max(1 - MathF.Pow(u, fullness), 0), roundness);

    /// <summary>How far a station lies past the parallel part, 0..1.</summary>
    private float Past(float station) => MathF.Max(0, (station - form.Middle) / (1 - form.Middle));

    /// <summary>Half the width of a cross-section below water, as a part of the waterline's: boxy amidships, sharp at the ends.</summary>
    private float Section(float station, float depth)
    {
        float fullness = 1.5f + form.Box * MathF.Pow(1 - MathF.Abs(station), 0.8f);
        return MathF.Pow(MathF.Max(0, 1 - MathF.Pow(MathF.Min(depth, 1), fullness)), 1 / fullness);
    }
}
