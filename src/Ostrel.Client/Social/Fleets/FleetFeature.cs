using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Tells the player when he was removed from his fleet.</summary>
public sealed class FleetFeature : Feature
{
    private void OnService_Fleet_MemberChanged(FleetMemberChanged changed)
    {
        if (changed.Type == FleetMemberChanged.ChangeType.Kick && changed.Member?.PlayerId == UserData.Instance.Info?.Id)
            GameUtil.Alarm("PlayerKick", noCloseBg: true);
    }
}
