using Keel;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>Remembers the last hard battle across starts, so that its campaign opens at that degree.</summary>
internal static class ChartMemory
{
    private const string Key = "BattleStateID";

    public static void NoteStarted(CampaignBattleNodeData_t battle)
    {
        if (battle.Degree == Degree.Hard)
            Engine.Current.Preferences.Set(Key, PrefixOf(PVEManager.Tables.NodeOf(battle)!.CampaignId) + battle.Id);
    }

    /// <summary>A battle of this campaign that was selected since the login goes before the stored one.</summary>
    public static Degree DegreeOf(CampaignData_t campaign)
    {
        CampaignBattleNodeData_t? selected = PVEManager.Tables.Battle(PVEManager.Instance.CurrentBattleId);
        bool isHard =
            PVEManager.Tables.NodeOf(selected)?.CampaignId == campaign.Id
                ? selected!.Degree > Degree.Normal
                : Engine.Current.Preferences.GetText(Key).StartsWith(PrefixOf(campaign.Id), StringComparison.Ordinal);
        return isHard && PVEManager.Progress.IsUnlocked(campaign, Degree.Hard) ? Degree.Hard : Degree.Normal;
    }

    private static string PrefixOf(long campaignId) => $"{OwnPreferences.Account}/{campaignId}/";
}
