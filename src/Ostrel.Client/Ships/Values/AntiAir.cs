using Keel;

namespace Ostrel.Client.Ships;

/// <summary>Reads a ship's anti-aircraft guns, which come in three sizes, from her properties.</summary>
internal static class AntiAir
{
    /// <summary>The property that counts the guns of a size, and the key of the text for their damage.</summary>
    [NameOf("text")]
    private static readonly IReadOnlyDictionary<string, string> s_counts = new Dictionary<string, string>
    {
        ["s_antigun_count"] = "SmallAntigunDPS",
        ["m_antigun_count"] = "MediumAntigunDPS",
        ["l_antigun_count"] = "LargeAntigunDPS",
    };

    public static bool HasGuns(IReadOnlyDictionary<string, double> values) =>
        s_counts.Keys.Any(count => values.GetValueOrDefault(count) > 0);

    /// <summary>Whether a property belongs to a size of gun that the ship does not have.</summary>
    public static bool IsUnused(string property, IReadOnlyDictionary<string, double> values) =>
        s_counts.Keys.Any(count =>
            property.StartsWith(count[..^"count".Length], StringComparison.Ordinal) && values.GetValueOrDefault(count) <= 0
        );

    /// <summary>What the guns that a property counts do in a second; none for any other property.</summary>
    public static (string Caption, double Damage)? PerSecond(string property, IReadOnlyDictionary<string, double> values)
    {
        if (!s_counts.TryGetValue(property, out string? caption))
            return null;
        return (caption, Math.Round(Value("count") * Value("damage") * Value("firing_rate") / 60));

        double Value(string what) => values.GetValueOrDefault(property.Replace("count", what));
    }
}
