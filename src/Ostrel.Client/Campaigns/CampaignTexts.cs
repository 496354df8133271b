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
            costTime or killEnmyShipNum => Localized.Text(key, condition.arg0),
            leftBlood => Localized.Text(key, Percent(condition.arg0)),
            killTargetEnmy or friendShipAlive => Localized.Text(key, ShipName(condition.arg0)),
            firendShipBlood => Localized.Text(key, ShipName(condition.arg0), Percent(condition.arg1)),
            _ => Localized.Text(key),
        };
    }

    private static double Percent(string fraction) => Math.Round(double.Parse(fraction, CultureInfo.InvariantCulture) * 100, 1);

    private static string ShipName(string id) => PVEManager.GetEnmyShipName(long.Parse(id, CultureInfo.InvariantCulture));
}
