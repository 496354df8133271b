using Orvanta.Common.proto;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Social;

/// <summary>Loads the player's fleet, and shows a message when he was removed from it.</summary>
public sealed class FleetFeature : Feature
{
    public override void OnConnected() => GameManager.ShareManager().GetPlayerFleetInfo();

    private void OnService_Fleet_MemberChanged(FleetMemberChanged changed)
    {
        if (changed.Type != FleetMemberChanged.ChangeType.Kick || changed.Member?.PlayerId != UserData.Instance.Info?.Id)
            return;
        // In a battle it would take the helm from him.
        if (MainScene.Instance is null)
            MainScene.OnStart += TellOfRemoval;
        else
            TellOfRemoval();
    }

    private static void TellOfRemoval() => GameUtil.Alarm("PlayerKick", noCloseBg: true);
}
