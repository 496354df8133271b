using Orvanta.Common.proto;

namespace Ostrel.Client.Expeditions;

/// <summary>Tracks from the login on which ships are away, so that the port can announce their return.</summary>
public sealed class ExpeditionFeature : Feature
{
    public override IEnumerable<RedDot> RedDots =>
        [new(ExpeditionManager.Dot, MainUIMenu.ExpeditionPanel, () => ExpeditionManager.Instance.HasReward)];

    public override void OnConnected() =>
        OnlineManager.ServiceConnection.RequestAsync<PlayerExpeditions>(
            Commands.Expedition.GetPlayerExpeditions.Name,
            null,
            ExpeditionManager.Instance.Replace,
            OnlineManager.LogFailure
        );
}
