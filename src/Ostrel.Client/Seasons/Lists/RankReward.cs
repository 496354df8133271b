using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>What places in a rank list pay when the season ends.</summary>
/// <param name="LastPlace">Counted from 1. The places after the tier before this one have the same reward.</param>
public sealed record RankReward(long LastPlace, IReadOnlyList<PlayerItem> Items)
{
    /// <param name="rank">Counted from 0; below 0 for who is not on the list.</param>
    public static PlayerItem? For(long rank, IEnumerable<RankReward> tiers) =>
        rank < 0 ? null : tiers.FirstOrDefault(tier => rank < tier.LastPlace)?.Items[0];
}
