/*
 * Splits a list of awards into a sum of gold, a sum of ship experience and the remaining goods, by
 * comparing ids with the catalogue's.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Expeditions;

/// <summary>Gold and ship experience are written as numbers; all other awards have icons.</summary>
internal static class Awards
{
    private static long GoldId => ItemManager.ItemDictionaryByKey["gold"].Id;

    private static long ExperienceId => ItemManager.ItemDictionaryByKey["ship_experience"].Id;

    /// <summary>
    /// Adds up repeated entries: gold of 100 and 50 gives 150, and no gold gives 0.
    /// </summary>
    public static long Gold(this List<PlayerItem> awards) => awards.Where(award => award.Id == GoldId).Sum(award => award.Value);

    public static long Experience(this List<PlayerItem> awards) =>
        awards.Where(award => award.Id == ExperienceId).Sum(award => award.Value);

    public static List<PlayerItem> Goods(this List<PlayerItem> awards) =>
        awards.FindAll(award => award.Id != GoldId && award.Id != ExperienceId);
}
