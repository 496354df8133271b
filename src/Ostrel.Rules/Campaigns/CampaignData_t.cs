namespace Ostrel.Rules.Campaigns;

/// <summary>A chapter of the ladder.</summary>
/// <param name="Keyname">Also names its chart.</param>
/// <param name="Name">A text key, as is <paramref name="Detail"/>.</param>
public sealed record CampaignData_t(long Id, string Keyname, string Name, string Detail)
{
    public List<CampaignNodeData_t> Nodes { get; } = [];
}

/// <summary>One level of a campaign. It has a battle for each degree.</summary>
/// <param name="Level">Counts from 1 within the campaign.</param>
/// <param name="Name">A text key, as is <paramref name="Detail"/>.</param>
/// <param name="LocationX">With <paramref name="LocationY"/>, the place on the campaign's chart.</param>
public sealed record CampaignNodeData_t(
    long Id,
    long CampaignId,
    long Level,
    long BattleFieldId,
    long BattleFieldRangeId,
    string Keyname,
    string Name,
    string Detail,
    long LocationX,
    long LocationY,
    long ShipMax
);

/// <summary>The difficulty of a battle. The numbers stand in the battle table.</summary>
public enum Degree
{
    Normal = 1,
    Hard = 2,
    Hero = 3,
}
