namespace Ostrel.Client.Models;

public enum Stern
{
    /// <summary>Rounded, as most large ships have it.</summary>
    Cruiser,

    /// <summary>Cut off flat.</summary>
    Transom,

    /// <summary>A long overhang above the water.</summary>
    Counter,
}

/// <summary>
/// The character of a hull, as parts of its length, beam or freeboard, so that one form serves ships of many sizes.
/// </summary>
public sealed record HullForm
{
    /// <summary>How far the stem reaches forward from the waterline to the deck, as a part of the length.</summary>
    public float Rake { get; init; } = 0.03f;

    /// <summary>1 is a straight stem; more bends it forward near the deck.</summary>
    public float StemCurve { get; init; } = 1.5f;

    /// <summary>A ram or bulb below the water, as a part of the length.</summary>
    public float Ram { get; init; }

    /// <summary>How full the waterline is towards the bow and the stern.</summary>
    public float Entrance { get; init; } = 2;

    public float Run { get; init; } = 2.4f;

    /// <summary>Length of the parallel part amidships, 0..1.</summary>
    public float Middle { get; init; } = 0.1f;

    /// <summary>How much wider the deck is than the waterline towards the bow.</summary>
    public float Flare { get; init; } = 1;

    /// <summary>How much the sides lean inwards amidships, as a part of the beam.</summary>
    public float Tumblehome { get; init; }

    /// <summary>1 leads the side straight from the water to the deck; more lets it start upright and bend in above.</summary>
    public float Bend { get; init; } = 1;

    /// <summary>How boxy the cross-section is amidships, below water; 0 is a round one.</summary>
    public float Box { get; init; } = 6;

    public Stern Stern { get; init; }

    /// <summary>Width of a transom, as a part of the beam.</summary>
    public float SternWidth { get; init; } = 0.6f;

    /// <summary>Height of the main deck over the water amidships, as a part of the beam.</summary>
    public float Freeboard { get; init; } = 0.22f;

    /// <summary>How much higher the deck is at the bow and at the stern, as parts of the freeboard.</summary>
    public float BowRise { get; init; } = 0.5f;

    public float SternRise { get; init; } = 0.1f;

    /// <summary>Where the raised forecastle ends (-1 stern, 1 bow); 1 for a flush deck.</summary>
    public float Break { get; init; } = 1;

    /// <summary>How high the forecastle stands over the main deck, in metres.</summary>
    public float Step { get; init; } = 2.3f;

    /// <summary>An armour belt stands out from the side.</summary>
    public bool Belt { get; init; }

    public static HullForm Read(ModelText t)
    {
        var d = new HullForm();
        if (!Enum.TryParse(t.Text("stern", "cruiser"), ignoreCase: true, out Stern stern))
            throw new FormatException($"{t.Place}: no such stern");
        return new HullForm
        {
            Rake = t.Number("rake", d.Rake),
            StemCurve = t.Number("stem", d.StemCurve),
            Ram = t.Number("ram", d.Ram),
            Entrance = t.Number("entrance", d.Entrance),
            Run = t.Number("run", d.Run),
            Middle = t.Number("middle", d.Middle),
            Flare = t.Number("flare", d.Flare),
            Tumblehome = t.Number("tumblehome", d.Tumblehome),
            Bend = t.Number("bend", d.Bend),
            Box = t.Number("box", d.Box),
            Stern = stern,
            SternWidth = t.Number("sternWidth", d.SternWidth),
            Freeboard = t.Number("freeboard", d.Freeboard),
            BowRise = t.Number("bowRise", d.BowRise),
            SternRise = t.Number("sternRise", d.SternRise),
            Break = t.Number("break", d.Break),
            Step = t.Number("step", d.Step),
            Belt = t.Has("belt"),
        };
    }
}
