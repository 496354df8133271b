/*
 * Splits the rewards of a battle into the rows of the detailed list. Of yields them one by one as
 * the caller enumerates, and its local function On asks BonusesOn for the bonuses that belong to a
 * row. Amounts carry their sign, so costs are negative.
 */
using System.Globalization;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Battle;

/// <summary>One reward or cost of a battle, with the bonuses that went into it.</summary>
/// <param name="Key">Key of the name's text.</param>
public sealed record RewardLine(string Key, string Icon, long Amount, string Bonuses = "")
{
    public static IEnumerable<RewardLine> Of(BattleSummarize summary, bool withCosts)
    {
        PlayerSummarizeRewards rewards = summary.OwnRewards;
        if (summary.Mode == BattleModes.Ranking)
        {
            // The base is what remains of the merit after the other two parts. Of 30 merit with 8
            // for performance and 2 of credit it is 20, so the three rows add up to the total.
            yield return new("MeritBase", "MeritIcon", rewards.Amount("merit") - rewards.MeritPerform - rewards.MeritCredit);
            yield return new("Meritperform", "MeritIcon", rewards.MeritPerform);
            yield return new("MeritCredit", "MeritIcon", rewards.MeritCredit);
        }
        // This is the gold before costs. Together with the two negative rows at the end it comes
        // to the net gold.
        yield return new("GetGold", "GoldIcon", rewards.GoldBeforeCosts, On(PrivilegeId.GoldProfitRatio));
        yield return new("GetShipExperience", "ShipExperience", rewards.ShipExperience, On(PrivilegeId.ShipExperienceProfitRatio));
        yield return new("GetExp", "battleExperience", rewards.Amount("battle_experience"), On(PrivilegeId.BattleExperienceProfitRatio));
        yield return new("GetCommanderExperience", "experience", rewards.Amount("experience"));
        if (!withCosts)
            yield break;
        yield return new("RepairShipGold", "GoldIcon", -rewards.RepairShipGold, On(PrivilegeId.ShipRepairRatio));
        yield return new("SailorSupplyGold", "GoldIcon", -rewards.SailorSupplyGold, On(PrivilegeId.DescSailorSupplyGoldRaio));

        // Picks the bonuses for one privilege: values of 0.1 and 0.05 from the same source become
        // "+15%".
        string On(PrivilegeId reward) => BonusesOn(reward, summary.Own.BattleAdditions);
    }

    /// <summary>As in "VIP +10%   First win +100%". Two bonuses of one source add up.</summary>
    private static string BonusesOn(PrivilegeId reward, List<BattleAddition> additions) =>
        string.Join(
            "   ",
            from addition in additions
            from value in addition.Values
            where value.PrivilegeId == (int)reward
            group value.Value by addition.Type into source
            select $"{Localized.Text($"AddBy{source.Key}")}\u00A0{source.Sum().ToString("+0.#%;-0.#%", CultureInfo.InvariantCulture)}"
        );
}
