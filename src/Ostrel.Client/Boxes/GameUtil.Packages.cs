using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client;

/// <summary>How the player stands with a reward for opening many boxes.</summary>
public enum AccumulateRewardState
{
    /// <summary>He has it already, or has never opened such a box.</summary>
    None = 0,
    Waiting = 1,
    Ahead = 2,
}

/// <remarks>Rules for opening boxes.</remarks>
public static partial class GameUtil
{
    /// <summary>Whether a box can be opened only so often a day.</summary>
    /// <param name="count">How often; -1 without a limit.</param>
    public static bool GetEveryDayOpenLimit(long ItemId, out long count)
    {
        count = Number(ItemManager.GetItemProto(ItemId)?.Attributes["max_count_every_day"]) is > 0 and var limit ? limit : -1;
        return count > 0;
    }

    /// <summary>The player chooses what is in the box before he opens it.</summary>
    public static bool IsPakcgeNeedSelect(long ItemId) => ItemManager.GetItemProto(ItemId) is { } crate && WheelRules.NeedsChoice(crate);

    /// <summary>What changing that choice costs after so many changes; null where it can't be changed.</summary>
    public static PlayerItem? GetDrawWheelSelectPakcageCost(long packageItemID, long hasResetTimes) =>
        ItemManager.GetItemProto(packageItemID) is { } crate ? WheelRules.CostOfChange(crate, hasResetTimes) : null;

    public static List<AccumulateRewardState> GetPackageAccumulateRewards(
        OpenPackageInfo? opened,
        IEnumerable<PackageAccumulateReward> configs
    ) =>
        [
            .. configs.Select(tier =>
                opened is null || opened.AccumulateRewardedLevel >= tier.RequireCount ? AccumulateRewardState.None
                : opened.OpenCount < tier.RequireCount ? AccumulateRewardState.Ahead
                : AccumulateRewardState.Waiting
            ),
        ];
}
