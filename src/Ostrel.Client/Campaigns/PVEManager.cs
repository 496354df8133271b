using Orvanta.Common.proto;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The campaigns as the client sees them: their tables, the player's progress, and the battle that he is in.</summary>
public sealed partial class PVEManager
{
    /// <summary>Topic: the player's records are known anew.</summary>
    public const string Changed = "CampaignProgressChanged";

    private static readonly FromTables<CampaignTables> s_tables = new(() => CampaignTables.Read(GameTables.Rows));

    public enum PVECampType
    {
        Allies = 1,
        Enemies = 2,
    }

    public static PVEManager Instance => Scope.Login.Get<PVEManager>();

    public static CampaignTables Tables => s_tables.Value;

    public static CampaignProgress Progress => new(Tables, UserData.Instance.CampaignBattles ??= new PlayerCampaignBattles());

    /// <summary>The campaign that the player is at; the last one when he has passed them all.</summary>
    public static CampaignData_t? CampaignReached => Progress.CurrentCampaign() ?? Tables.Campaigns.LastOrDefault();

    /// <summary>Asks for the records again, as when a new day has renewed the entries.</summary>
    public static void FetchProgress() =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Campaign.GetCampaignBattles,
            UserData.Instance.Info!.Id,
            static records =>
            {
                UserData.Instance.CampaignBattles = records;
                NotificationCenter.DefaultCenter.Announce(Changed);
            },
            OnlineManager.LogFailure
        );

    /// <summary>Logs an error for an unknown id.</summary>
    public static CampaignBattleNodeData_t? GetBattleNode(long battleId)
    {
        CampaignBattleNodeData_t? battle = Tables.Battle(battleId);
        if (battle is null)
            Log.Default.ErrorFormat("GetBattleNodeTemplate failed, invalid battleId:[{0}]", battleId);
        return battle;
    }

    public static CampaignNodeData_t? GetCampaignNodeByBattleId(long battleId) => Tables.NodeOf(Tables.Battle(battleId));

    /// <summary>In the player's language; empty for an unknown ship.</summary>
    public static string GetEnmyShipName(long shipId) => Tables.WaveShip(shipId) is { } ship ? Localized.Text(ship.Name) : "";

    /// <summary>Empty for an unknown battle.</summary>
    public static string GetBattleFieldSceneNameByBattleId(long battleId) =>
        GetCampaignNodeByBattleId(battleId) is { } node
            ? DB.Get()
                .Rows(Sql.Client["GetBattleSceneNameByBattleId"], node.BattleFieldId)
                .Select(row => row.GetString("keyname"))
                .FirstOrDefault()
                ?? ""
            : "";
}
