using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Loads the player's fleet, and shows a message when he was removed from it.</summary>
public sealed class FleetFeature : Feature
{
    public override void OnConnected() => GameManager.ShareManager().GetPlayerFleetInfo();

    private void OnService_Fleet_MemberChanged(FleetMemberChanged changed)
    {
        if (changed.Type == FleetMemberChanged.ChangeType.Kick && changed.Member?.PlayerId == UserData.Instance.Info?.Id)
            GameUtil.Alarm("PlayerKick", noCloseBg: true);
    }
}
