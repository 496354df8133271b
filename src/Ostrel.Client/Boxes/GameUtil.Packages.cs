using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <summary>How the player stands with a reward for opening many boxes.</summary>
public enum AccumulateRewardState
{
    /// <summary>He has it already, or has never opened such a box.</summary>
    None = 0,
    Waiting = 1,
    Ahead = 2,
}

/// <remarks>This part knows the rules for opening boxes.</remarks>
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
    public static bool IsPakcgeNeedSelect(long ItemId) =>
        ItemManager.GetItemProto(ItemId)?.Attributes.ContainsKey("need_select_and_open") ?? false;

    /// <summary>What changing that choice costs after so many changes; none where it can't be changed.</summary>
    public static PlayerItem? GetDrawWheelSelectPakcageCost(long packageItemID, long hasResetTimes)
    {
        if (!IsPakcgeNeedSelect(packageItemID) || hasResetTimes < 0)
            return null;
        JsonNode? listed = ItemManager.GetItemProto(packageItemID)!.Attributes["change_select_costs"];
        if (listed is not JsonValue value || !value.TryGetValue(out string? text))
            return null;
        List<PlayerItem> costs = Util.DeserializeItems(text);
        return costs.Count == 0 ? null : costs[(int)Math.Min(hasResetTimes, costs.Count - 1)];
    }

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
