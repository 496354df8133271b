namespace Ostrel.Client.Data;

/// <param name="Exprience">VIP experience that the level needs.</param>
/// <param name="RewardItemId">The gift for reaching it.</param>
/// <param name="VipGoodId">What the shop sells to players of the level.</param>
public sealed record VipLevel(long Level, long Exprience, long RewardItemId, long VipGoodId)
{
    internal static VipLevel Read(IRow row) =>
        new(row.GetInt("level"), row.GetInt("experience"), row.GetInt("reward_item_id"), row.GetInt("vip_good_id"));
}
