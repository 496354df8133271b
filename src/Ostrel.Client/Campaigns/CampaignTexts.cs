using System.Globalization;
using Ostrel.Rules.Campaigns;
using static Ostrel.Rules.Campaigns.ConditionData.ConditionType;

namespace Ostrel.Client.Campaigns;

/// <summary>Puts the records of campaigns into the player's language.</summary>
public static class CampaignTexts
{
    public static string GetConditionLale(this ConditionData condition)
    {
        string key = condition.type.ToString();
        return condition.type switch
        {
            costTime or killEnmyShipNum or flagshipLeftBlood => Localized.Text(key, condition.arg0),
            leftBlood => Localized.Text(key, Percent(condition.arg0)),
            killTargetEnmy or friendShipAlive => Localized.Text(key, ShipName(condition.arg0)),
            firendShipBlood => Localized.Text(key, ShipName(condition.arg0), Percent(condition.arg1)),
            _ => Localized.Text(key),
        };
    }

    /// <summary>"Chapter II"; in figures beyond the numerals that the language has.</summary>
    public static string Chapter(this CampaignData_t campaign)
    {
        string[] numerals = Localized.Text("LocalizeString215").Split(' ');
        return Localized.Text("PauseGame_Title", campaign.Id < numerals.Length - 1 ? numerals[campaign.Id] : campaign.Id);
    }

    /// <summary>"2-3" for the third level of the second campaign.</summary>
    public static string Number(this CampaignNodeData_t node) => $"{node.CampaignId}-{node.Level}";

    public static string Name(this Degree degree) => Localized.Text($"PVEStars{degree}");

    /// <summary>The stars that the player has in a campaign, out of all that it has at these degrees.</summary>
    public static string StarCount(this CampaignData_t campaign, params Degree[] degrees)
    {
        long earned = degrees.Sum(degree => campaign.Nodes.Sum(node => PVEManager.Progress.Stars(node, degree)));
        return $"{earned} / {degrees.Length * campaign.Nodes.Count * StarBits.MostStars}";
    }

    public static string AdmittedShipTypes(this CampaignBattleNodeData_t battle) =>
        battle.AdmitsAllShipTypes ? Localized.Text("unlimited") : string.Join(", ", battle.ShipTypes.Select(type => Localized.Text(type)));

    private static double Percent(string fraction) => Math.Round(double.Parse(fraction, CultureInfo.InvariantCulture) * 100, 1);

    private static string ShipName(string id) => PVEManager.GetEnmyShipName(long.Parse(id, CultureInfo.InvariantCulture));
}
