using Keel;

namespace Ostrel.Client.Models;

public enum PlaneKind
{
    Fighter,
    DiveBomber,
    TorpedoBomber,
}

/// <summary>The shape and colours of one type of plane. Lengths are metres.</summary>
public sealed record PlaneStyle(ModelText Sheet)
{
    public float Span { get; } = Sheet.Number("span", 12);

    public float Length { get; } = Sheet.Number("length", 9);

    /// <summary>Width of the wing at the fuselage.</summary>
    public float Chord { get; } = Sheet.Number("chord", 2.4f);

    /// <summary>Width of the wing at its tip, as a part of the chord.</summary>
    public float Taper { get; } = Sheet.Number("taper", 0.5f);

    /// <summary>How much the wing tips stand higher than the roots, metres.</summary>
    public float Dihedral { get; } = Sheet.Number("dihedral", 0.6f);

    /// <summary>How far the wing first goes down before it goes up, metres.</summary>
    public float Gull { get; } = Sheet.Number("gull");

    /// <summary>Thickness of the nose, metres.</summary>
    public float Nose { get; } = Sheet.Number("nose", 1.2f);

    /// <summary>Length of the cabin's glass, metres.</summary>
    public float Canopy { get; } = Sheet.Number("canopy", 2.2f);

    public bool Biplane { get; } = Sheet.Has("biplane");

    public bool FixedGear { get; } = Sheet.Has("fixedGear");

    public Color Above { get; } = Sheet.Color("above", new Color(0.25f, 0.32f, 0.4f));

    public Color Below { get; } = Sheet.Color("below", new Color(0.62f, 0.66f, 0.68f));

    public Color Mark { get; } = Sheet.Color("mark", new Color(0.85f, 0.86f, 0.88f));

    public Color Center { get; } = Sheet.Color("center", new Color(0.15f, 0.2f, 0.4f));
}
