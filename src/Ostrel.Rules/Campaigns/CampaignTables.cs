/*
 * Turns the rows of the campaign tables into linked objects and answers lookups on them. Read
 * builds the campaigns and battles first, then hangs levels on their campaigns, and wave ships and
 * drops on their battles. The lookups scan these lists anew at each call, and CampaignProgress
 * builds its rules for unlocking and rewards on them.
 */
using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Campaigns;

/// <summary>The campaigns, their levels and their battles. Lookups return null for what is not there.</summary>
public sealed class CampaignTables(List<CampaignData_t> campaigns, List<CampaignBattleNodeData_t> battles)
{
    /// <summary>In the order in which they are played.</summary>
    public IReadOnlyList<CampaignData_t> Campaigns => campaigns;

    public IReadOnlyList<CampaignBattleNodeData_t> Battles => battles;

    public static CampaignTables Read(TableSource rows)
    {
        // Both lists are filled at once, so the loops below add to the same objects that later
        // lookups return.
        var tables = new CampaignTables(
            [.. rows("GetPVECampaigns").Select(ReadCampaign)],
            [.. rows("GetPVECampaignBattleNodes").Select(CampaignBattleNodeData_t.Read)]
        );
        // A level whose campaign is unknown is dropped without a log entry. Levels keep the order
        // of their rows, in which CampaignProgress.NextLevel searches them.
        foreach (CampaignNodeData_t node in rows("GetPVECampaignNodes").Select(ReadNode))
            tables.Campaign(node.CampaignId)?.Nodes.Add(node);
        foreach (IRow row in rows("GetPVEBattleWaves"))
            tables.AddWaveShip(row.GetInt("BattleId"), row.GetInt("WaveIndex"), BattleWaveShipData_t.Read(row));
        foreach (IRow row in rows("GetPVEBattleShipRewards"))
            tables.Battle(row.GetInt("BattleId"))?.Drops.Add(row.GetInt("ItemId"));
        return tables;
    }

    public CampaignData_t? Campaign(long id) => campaigns.Find(campaign => campaign.Id == id);

    public CampaignBattleNodeData_t? Battle(long id) => battles.Find(battle => battle.Id == id);

    /// <summary>
    /// A null node gives null, since no battle's node id equals null; callers can pass on a failed
    /// lookup unchecked.
    /// </summary>
    public CampaignBattleNodeData_t? Battle(CampaignNodeData_t? node, Degree degree) =>
        battles.Find(battle => battle.CampaignNodeId == node?.Id && battle.Degree == degree);

    public CampaignNodeData_t? Node(long campaignId, long level) => Campaign(campaignId)?.Nodes.Find(node => node.Level == level);

    public CampaignNodeData_t? NodeOf(CampaignBattleNodeData_t? battle) =>
        campaigns.SelectMany(campaign => campaign.Nodes).FirstOrDefault(node => node.Id == battle?.CampaignNodeId);

    /// <summary>
    /// Goes by the highest Level, not by row order, and gives null for a campaign without levels.
    /// </summary>
    public CampaignNodeData_t? LastNode(long campaignId) => Campaign(campaignId)?.Nodes.MaxBy(node => node.Level);

    /// <summary>
    /// Takes the campaigns ahead of this one and keeps the last, so the first campaign gives null.
    /// </summary>
    public CampaignData_t? Before(long campaignId) => campaigns.TakeWhile(campaign => campaign.Id != campaignId).LastOrDefault();

    public CampaignData_t? After(long campaignId) => campaigns.SkipWhile(campaign => campaign.Id != campaignId).ElementAtOrDefault(1);

    /// <summary>The level before this one on the ladder, which runs on from one campaign into the next.</summary>
    public CampaignNodeData_t? Previous(CampaignNodeData_t node) =>
        node.Level > 1 ? Node(node.CampaignId, node.Level - 1)
        : Before(node.CampaignId) is { } campaign ? LastNode(campaign.Id)
        : null;

    /// <summary>
    /// If several battles use the same ship id, the last one in battle and wave order wins.
    /// </summary>
    public BattleWaveShipData_t? WaveShip(long shipId) =>
        battles.SelectMany(battle => battle.Ships).LastOrDefault(ship => ship.ShipId == shipId);

    private void AddWaveShip(long battleId, long waveIndex, BattleWaveShipData_t ship)
    {
        if (Battle(battleId)?.Waves is not { } waves)
            Log.Default.WarnFormat("campaign battle {0} not found", battleId);
        else if (waves.Find(wave => wave.WaveIndex == waveIndex) is { } known)
            known.BattleWaveShips.Add(ship);
        else
            waves.Insert(waves.Count(wave => wave.WaveIndex < waveIndex), new BattleWaveData_t(waveIndex, [ship]));
    }

    private static CampaignData_t ReadCampaign(IRow row) =>
        new(row.GetInt("Id"), row.Text("Keyname"), row.Text("Name"), row.Text("Detail"));

    private static CampaignNodeData_t ReadNode(IRow row) =>
        new(
            row.GetInt("Id"),
            row.GetInt("CampaignId"),
            row.GetInt("Level"),
            row.GetInt("BattleFieldId"),
            row.GetInt("BattleFieldRangeId"),
            row.Text("Keyname"),
            row.Text("Name"),
            row.Text("Detail"),
            row.GetInt("LocationX"),
            row.GetInt("LocationY"),
            row.GetInt("ShipMax")
        );
}
