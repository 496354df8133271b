using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Tells the player when he is in no fleet any more.</summary>
public sealed class FleetFeature : Feature
{
    public override void OnEnteringGame() => ServicePushHandlers.On_FleetMemberChanged += Tell;

    private static void Tell(FleetMemberChanged.ChangeType change)
    {
        if (change == FleetMemberChanged.ChangeType.Kick && UserData.Instance.FleetInfo is null)
            GameUtil.Alarm("PlayerKick", noCloseBg: true);
    }
}
