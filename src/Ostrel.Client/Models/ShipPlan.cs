using System.Globalization;

namespace Ostrel.Client.Models;

public enum ShipClass
{
    Destroyer,
    Submarine,
    Battleship,
    Cruiser,
    Carrier,
}

/// <summary>Guns of a kind: how many mounts, barrels in each, calibre in millimetres.</summary>
public readonly record struct Battery(int Mounts, int Barrels, float Calibre)
{
    /// <summary>"8x2 127"; nothing for an empty text.</summary>
    public static Battery Parse(string text)
    {
        if (text.Length == 0)
            return default;
        string[] parts = text.Split('x', ' ');
        if (
            parts.Length == 3
            && int.TryParse(parts[0], out int mounts)
            && int.TryParse(parts[1], out int barrels)
            && float.TryParse(parts[2], NumberStyles.Float, CultureInfo.InvariantCulture, out float calibre)
        )
            return new Battery(mounts, barrels, calibre);
        throw new FormatException($"\"{text}\" is no battery, such as 8x2 127");
    }
}

/// <summary>
/// Where a mount stands, by the letters that navies use: A, B and C from the bow, Y, X and W from the stern, Q and R amidships,
/// P and S at the sides; torpedo tubes: C on the middle line, P and S at the sides, F and R inside bow and stern.
/// </summary>
public readonly record struct Place(char Letter, int Barrels)
{
    /// <summary>"A2 B3 X3".</summary>
    public static Place[] Parse(string text)
    {
        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var places = new Place[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            if (!char.IsAsciiLetterUpper(parts[i][0]) || !int.TryParse(parts[i].AsSpan(1), out int barrels))
                throw new FormatException($"\"{parts[i]}\" is no place, such as A2");
            places[i] = new Place(parts[i][0], barrels);
        }
        return places;
    }
}

/// <summary>All that a model follows from: one row of the ship table. Lengths are metres.</summary>
public sealed record ShipPlan
{
    public string Name { get; init; } = "";

    public required ShipClass Class { get; init; }

    /// <summary>The nation's key name, such as US.</summary>
    public required string Nation { get; init; }

    public int Grade { get; init; } = 1;

    public int Year { get; init; } = 1940;

    public required float Length { get; init; }

    public required float Beam { get; init; }

    public required float Draught { get; init; }

    /// <summary>Calibre of the main guns, millimetres.</summary>
    public float Calibre { get; init; }

    public string Turrets { get; init; } = "";

    public string Secondary { get; init; } = "";

    public string Tubes { get; init; } = "";

    public int Funnels { get; init; }

    public int Masts { get; init; } = 1;

    public ShipFit Fit { get; init; } = ShipFit.New;

    /// <summary>Has the upper works that go with some skins.</summary>
    public bool HasSkinWorks { get; init; }

    /// <summary>Of her radar and light guns: each new hull brings those of a later year.</summary>
    public int EquipmentYear =>
        Fit.Body switch
        {
            >= 3 => Math.Max(Year + 5, 1947),
            2 => Math.Max(Year + 2, 1944),
            _ => HasSkinWorks ? Math.Max(Year, 1944) : Year,
        };
}
