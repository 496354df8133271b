using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Players;

namespace Ostrel.Client.Shop;

/// <summary>What VIP levels grant: privileges, a pack that is sold once, and a reward that is given once.</summary>
public static class VipManager
{
    private static readonly FromTables<VipPrivileges> s_privileges = new(() => VipPrivileges.Read(GameTables.Rows));

    private static UserData Player => UserData.Instance;

    /// <summary>0 if the level lacks the privilege.</summary>
    /// <param name="level">The player's own level unless it is given.</param>
    public static long GetPrivilegeValue(PrivilegeId privilege, long? level = null) =>
        s_privileges.Value.ValueAt(level ?? Player.GetCurrentPlayerVipLevel(), privilege);

    /// <summary>The privileges that are shown for a level. Automatic battles are not open yet.</summary>
    public static IEnumerable<PrivilegePrototype> GetVipPrivilegeDetail(long level) =>
        s_privileges.Value.At(level).Where(privilege => privilege.PrivilegeId != PrivilegeId.MaxAutoPvpCount);

    /// <summary>The pack that is sold at a level.</summary>
    public static GoodData? GiftOf(VipLevel level) => ShopGoodManager.Instance.GetGoodData(level.VipGoodId);

    public static bool IsReached(VipLevel level) => level.Level <= Player.GetCurrentPlayerVipLevel();

    public static bool IsRewarded(VipLevel level) => Player.VIPInfo?.ReceivedRewardLevels.Contains((int)level.Level) == true;

    /// <summary>The reward of a level waits.</summary>
    public static bool CanCollect(VipLevel level) => IsReached(level) && !IsRewarded(level);

    /// <summary>What is given once for reaching a level.</summary>
    public static List<PlayerItem> GetRewardItemsByVipLevel(VipLevel level) =>
        [
            .. ShopTables
                .ContentsOf(level.RewardItemId)
                .Select(entry => new PlayerItem
                {
                    Id = entry.Id,
                    Value = entry.Value,
                    Duration = Util.ParseDuration(entry.Duration),
                }),
        ];

    public static void BuyVipGift(VipLevel level)
    {
        ShopGoodManager shop = ShopGoodManager.Instance;
        if (GiftOf(level) is { } gift && shop.IsResourceEnough(gift.GetCurrency(), (long)gift.GetPrice()))
            shop.BuyGoodWithoutConfir(gift.GoodId, 1);
    }

    public static void GetRewardForVip(VipLevel level)
    {
        List<PlayerItem> rewards = Replacement.MarkReplaced(GetRewardItemsByVipLevel(level));
        Commands.Player.ReceiveVipReward.Ask(
            new ProtoInt32 { Value = (int)level.Level },
            _ =>
            {
                if (!IsRewarded(level))
                    Player.VIPInfo?.ReceivedRewardLevels.Add((int)level.Level);
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.VipChanged);
                GameUtil.ShowItemsPanel(rewards, "vip_reward");
            }
        );
    }
}
