namespace Ostrel.Client.Campaigns;

/// <summary>Brings the player's records up to date, and reports the result that an earlier login could not.</summary>
public sealed class CampaignsFeature : Feature
{
    public override void OnConnected()
    {
        PVEManager.Instance.ReportLeftResult();
        PVEManager.FetchProgress();
    }
}
