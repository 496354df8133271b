namespace Ostrel.Rules.Campaigns;

/// <summary>What a player's records mean: which battles are open to him, and what he is owed. Client and server ask the same class.</summary>
public sealed class CampaignProgress(CampaignTables tables, PlayerCampaignBattles records)
{
    private const double SecondsForOnePrice = 9;

    public static bool IsPassed(PlayerCampaignBattle? record) => record?.Result > PlayerCampaignBattleResult.failed;

    /// <summary>The diamonds that make a friend's ship ready at once.</summary>
    public static long CooldownPrice(long secondsLeft, long rate) => (long)Math.Ceiling(((secondsLeft / SecondsForOnePrice) + 1) * rate);

    public PlayerCampaignBattle? RecordOf(CampaignBattleNodeData_t? battle) =>
        records.Battles.Find(record => record.CampaignBattleId == battle?.Id);

    /// <summary>The record of a battle, which is added if there is none.</summary>
    public PlayerCampaignBattle Open(CampaignBattleNodeData_t battle)
    {
        if (RecordOf(battle) is not { } record)
            records.Battles.Add(record = new PlayerCampaignBattle { CampaignBattleId = battle.Id });
        return record;
    }

    public bool IsPassed(CampaignBattleNodeData_t? battle) => IsPassed(RecordOf(battle));

    public bool IsPassed(CampaignNodeData_t? node, Degree degree) => IsPassed(tables.Battle(node, degree));

    /// <summary>A level opens when the one before is passed; a higher degree opens when the campaign is passed at the one below.</summary>
    public bool IsUnlocked(CampaignNodeData_t node, Degree degree)
    {
        if (degree > Degree.Normal && node.Level == 1)
            return IsPassed(tables.LastNode(node.CampaignId), degree - 1);
        return tables.Previous(node) is { } previous ? IsPassed(previous, degree) : degree == Degree.Normal;
    }

    public bool IsUnlocked(CampaignData_t campaign, Degree degree) => tables.Node(campaign.Id, 1) is { } first && IsUnlocked(first, degree);

    /// <summary>The level that is open and not passed yet; null if there is none.</summary>
    public CampaignNodeData_t? NextLevel(CampaignData_t campaign, Degree degree) =>
        campaign.Nodes.Find(node => IsUnlocked(node, degree) && !IsPassed(node, degree));

    /// <summary>The campaign that the player is at; null when all are passed at normal.</summary>
    public CampaignData_t? CurrentCampaign() => tables.Campaigns.FirstOrDefault(campaign => NextLevel(campaign, Degree.Normal) is not null);

    public long Stars(CampaignNodeData_t node, Degree degree) => RecordOf(tables.Battle(node, degree))?.Score ?? 0;

    /// <summary>Whether the stored result of a battle has met one of its conditions.</summary>
    public bool HasStar(CampaignBattleNodeData_t battle, int condition) =>
        StarBits.IsMet(RecordOf(battle)?.ScoreInfo ?? 0, condition, battle.ConditionDatas.Count);

    /// <summary>What the next victory pays.</summary>
    public List<PlayerItem> RewardsOf(CampaignBattleNodeData_t battle) => IsPassed(battle) ? battle.PassRewards : battle.FirstPassRewards;

    public bool HasEntriesLeft(CampaignBattleNodeData_t battle) =>
        !battle.HasEntryLimit || (RecordOf(battle)?.DayEnterCount ?? 0) < battle.EnterLimit;

    /// <summary>The last battles of campaigns that are passed, and whose reward is not collected.</summary>
    public IEnumerable<CampaignBattleNodeData_t> DueChapterRewards() =>
        tables
            .Campaigns.Select(campaign => tables.LastNode(campaign.Id))
            .SelectMany(last => new[] { tables.Battle(last, Degree.Normal), tables.Battle(last, Degree.Hard) })
            .OfType<CampaignBattleNodeData_t>()
            .Where(battle => RecordOf(battle)?.Result == PlayerCampaignBattleResult.pass);

    /// <summary>The seconds until a friend's ship can be borrowed again, rounded up.</summary>
    public long CooldownOf(long friendId, long now) =>
        Math.Max(0, (records.Cooldowns.Find(cooldown => cooldown.PlayerId == friendId)?.ReadyAt ?? 0) - now + 999) / 1000;
}
