namespace Ostrel.Rules.Campaigns;

/// <summary>Which star conditions were met, as a binary number. The first condition is the most significant bit.</summary>
public static class StarBits
{
    public const int MostStars = 3;

    public static long Pack(IEnumerable<bool> met) => met.Aggregate(0L, (bits, isMet) => (bits << 1) | (isMet ? 1L : 0));

    /// <param name="count">The number of conditions that the battle has.</param>
    public static bool IsMet(long bits, int index, int count) => index < count && ((bits >> (count - 1 - index)) & 1) == 1;
}
