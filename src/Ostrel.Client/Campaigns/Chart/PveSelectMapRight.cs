/*
 * Fills the brief for one battle from the campaign tables and the player's progress. SetData does
 * all of it in one pass and keeps nothing, so it must be called again when the battle or the
 * progress changes. ShowRewards puts sure rewards and possible drops into one row of cells.
 */
using Keel;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The brief of the selected battle: its story, its conditions, who may sail, and what a victory pays.</summary>
public sealed class PveSelectMapRight : Component
{
    private const int MostRewards = 8;

    public Label Level = null!,
        MapName = null!,
        Detail = null!,
        ShipType = null!,
        Count = null!,
        RewardTitle = null!;
    public Node Conditions = null!,
        Rewards = null!;
    public Template Condition = null!,
        ItemIconProto = null!;

    public void SetData(CampaignBattleNodeData_t battle)
    {
        CampaignProgress progress = PVEManager.Progress;
        CampaignNodeData_t node = PVEManager.Tables.NodeOf(battle)!;
        (Level.Text, MapName.Key, Detail.Key) = ($"{node.Number()}  ·  {battle.Degree.Name()}", node.Name, node.Detail);
        CampaignLook.ListConditions(Conditions, Condition, battle, index => progress.HasStar(battle, index));
        ShipType.Text = battle.AdmittedShipTypes();
        // The label's parent is hidden, so all that stands around the count goes with it.
        Count.Node.Parent!.Active = battle.HasEntryLimit;
        // Shows the entries left today: a limit of 3 with 1 entry gives "2 / 3". No record counts
        // as no entries, and the result does not fall below 0.
        Count.Text = $"{Math.Max(0, battle.EnterLimit - (progress.RecordOf(battle)?.DayEnterCount ?? 0))} / {battle.EnterLimit}";
        ShowRewards(battle, progress);
    }

    private void ShowRewards(CampaignBattleNodeData_t battle, CampaignProgress progress)
    {
        string firstPass = progress.IsPassed(battle) ? "" : " " + Localized.Text("pveSelectMap_FirstPassRewardsTitle");
        RewardTitle.Text = Localized.Text("pveSelectMap_PassRewardTitle") + firstPass;
        IEnumerable<(long Id, long Count)> sure = progress.RewardsOf(battle).Select(item => (item.Id, Count: item.Value));
        // A count of 0 marks a drop that is only possible, and the cell shows its chance sign by
        // that. Items without a quality sort last.
        IEnumerable<(long Id, long Count)> drops = battle
            .Drops.OrderByDescending(id => ItemManager.ItemDictionary[id].Qualitie?.Order)
            .Select(id => (Id: id, Count: 0L));
        // Sure rewards come first, so the cut falls on the drops: 6 sure rewards leave room for
        // the 2 drops of the highest quality.
        Rewards.FillRows(
            ItemIconProto,
            sure.Concat(drops).Take(MostRewards),
            static (cell, reward) =>
            {
                cell.Need<Itemicon>().Show(reward.Id, reward.Count);
                cell.Child("Chance")!.Active = reward.Count == 0;
            }
        );
    }
}
