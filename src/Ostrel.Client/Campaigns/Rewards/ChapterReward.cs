using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>Collects the reward for a cleared campaign, and shows the player what has opened with it.</summary>
internal static class ChapterReward
{
    /// <summary>Claims the first reward that is due, if there is one.</summary>
    public static void ClaimNext()
    {
        if (PVEManager.Progress.DueChapterRewards().FirstOrDefault() is not { } battle)
            return;
        Commands.Campaign.GetPassCampaignReward.Ask(
            new PlayerCampaignBattle { CampaignBattleId = battle.Id, Result = PlayerCampaignBattleResult.pass_campaign },
            reply =>
            {
                PVEManager.Store(reply.Battle!);
                PVEManager.Show(() => Celebrate(battle));
            }
        );
    }

    private static void Celebrate(CampaignBattleNodeData_t battle)
    {
        CampaignTables tables = PVEManager.Tables;
        CampaignData_t campaign = tables.Campaign(tables.NodeOf(battle)!.CampaignId)!;
        PveClearanceAward.Queue(campaign, battle.Degree, isCleared: true);
        GameUtil.ShowItemsPanel(battle.PassCampaignRewards, "战役章节解锁奖励");
        if (battle.Degree != Degree.Normal)
            return;
        PveClearanceAward.Queue(campaign, Degree.Hard, isCleared: false);
        if (tables.After(campaign.Id) is { } next)
            PveClearanceAward.Queue(next, Degree.Normal, isCleared: false);
    }
}
