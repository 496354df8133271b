/*
 * Takes pushes about belongings into Player and posts the topics that tell the screens. Most
 * handlers replace a whole record; items, accessories and sailors are merged by methods of Player.
 * Season pass experience takes another path: it is not stored, but sent back to the server by
 * UseSeasonPassExp, whose reply brings the pass with its new state.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>What the player owns.</remarks>
public sealed partial class ServicePushHandlers
{
    /// <summary>
    /// Uses experience that came without a push, as when it was bought over a dying link or the game was closed too soon.
    /// </summary>
    public static void UseLeftSeasonPassExp() => Player.PlayerItems?.Items.FindAll(IsUnusedPassExp).ForEach(UseSeasonPassExp);

    /// <summary>
    /// Stores each changed item and posts InfoChanged once for the whole push, after the loop, so
    /// that listeners see all the items in place.
    /// </summary>
    private void OnService_Player_ItemChanged(ItemChanged changed)
    {
        Log.Default.Info("player item changed");
        // OfType also drops entries whose item is null.
        foreach (PlayerItem item in changed.infos.Select(info => info.Item).OfType<PlayerItem>())
        {
            if (IsUnusedPassExp(item))
            {
                // The experience never enters the player's items on this path; only the pass in
                // the reply will show it.
                UseSeasonPassExp(item);
                continue;
            }
            Log.Default.DebugFormat("player item changed: {0}={1}", item.Id, item.Value);
            Player.SetItem(item);
            if (ItemManager.GetItemProto(item.Id)?.KeyName == "experience")
                Post(PlayerTopics.ExperienceChanged);
        }
        Post(PlayerTopics.InfoChanged);
    }

    /// <summary>
    /// A value below 1 does not count, so experience that is already used up causes no request.
    /// Items without a prototype are not taken for experience either.
    /// </summary>
    private static bool IsUnusedPassExp(PlayerItem item) =>
        item.Value >= 1 && ItemManager.GetItemProto(item.Id) is { } type && ItemId.IsSeasonPassExp(type.KeyName);

    /// <summary>Experience of a season pass is used up at once: the pass has more of it then.</summary>
    private static void UseSeasonPassExp(PlayerItem experience)
    {
        Log.Default.Info("Request Player.UseSeasonPassExp");
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.UseSeasonPassExp,
            experience,
            reply =>
            {
                // Looked up when the reply comes, not when the request is sent, so the pass goes
                // into the list that is current then.
                List<PlayerItem> items = Player.PlayerItems?.Items ?? [];
                // Only replaces a pass that the player already holds, at the same index; otherwise
                // the reply's pass is not added.
                if (reply.SeasonPass is { } pass && items.FindIndex(item => item.Id == pass.Id) is >= 0 and var index)
                    items[index] = pass;
                // The post in OnService_Player_ItemChanged came before this reply, so the new
                // state of the pass needs one of its own.
                Post(PlayerTopics.InfoChanged);
            }
        );
    }

    private void OnService_Player_PlayerItemEffectChanged(PlayerItemEffects effects) => Player.ItemEffects = effects.ItemEffects;

    private void OnService_Player_FuelChanged(PlayerFuel fuel)
    {
        Player.Fuel = fuel;
        Log.Default.InfoFormat(
            "player fuel changed to value={0}, max={1}, bonus={2}, updated-at={3}",
            fuel.Value,
            fuel.Max,
            fuel.Bonus,
            Util.FullFormat(Util.FromUnixTimestamp(fuel.UpdatedAt))
        );
        Post(PlayerTopics.InfoChanged);
    }

    private void OnService_Player_VIPChanged(PlayerVIP vip)
    {
        // Has to be read before VIPInfo is replaced, or the two levels compared below would be the
        // same.
        long before = Player.GetCurrentPlayerVipLevel();
        Player.VIPInfo = vip;
        Post(PlayerTopics.InfoChanged);
        // Going from 2 to 3 posts VipLevelRose; staying at 3 or falling posts only the other two
        // topics.
        if (Player.GetCurrentPlayerVipLevel() > before)
            Post(PlayerTopics.VipLevelRose);
        Post(PlayerTopics.VipChanged);
    }

    private void OnService_Player_PlayerDayPvpChanged(PlayerDayPvpInfo info)
    {
        Player.PlayerDayPvpInfo = info;
        Post(PlayerTopics.BattleBoxesChanged);
    }

    private void OnService_Player_SprintRaceDataChanged(SprintRaceData data) => Player.SprintRaceData = data;

    private void OnService_Player_RechargeRebateChanged(RechargeRebate rebate) => Player.RechargeRebateData = rebate;

    private void OnService_Player_NotifyRechargeRebaseMessage(string message)
    {
        Player.RechargeRebateRecord.Add(message);
        Post(PlayerTopics.RebateMessageChanged);
    }

    private void OnService_Player_AccessoryChanged(PlayerAccessories accessories)
    {
        // Each accessory is handed over by itself, and the topic is posted once after the last.
        accessories.Accessories.ForEach(Player.ReceiveAccessory);
        Post(PlayerTopics.AccessoriesChanged, true);
    }

    private void OnService_Sailor_SailorChanged(PlayerSailors sailors)
    {
        Player.UpdatePlayerSailors(sailors);
        Post(PlayerTopics.SailorsChanged);
    }

    private void OnService_Sailor_LessonGiven(SailorLessons lessons) => Player.SailorLessons = lessons;
}
