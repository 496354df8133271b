using Keel;

namespace Ostrel.Client.Boxes;

/// <summary>Shows one ship that the player has received, outside the queue of rewards.</summary>
public sealed class RewardsShipPanel : Component
{
    public ShipFormSupplyBoxView Card = null!;

    public static RewardsShipPanel? Show() => UiRoot.Open<RewardsShipPanel>("RewardsShipPanel");

    /// <param name="days">The length of a rental in milliseconds; 0 for a ship that stays.</param>
    public void SetData(long PiShipId, long days) =>
        Card.RefreshUI(GameDataManager.ShareManager.GetShipProto(PiShipId), days, showTimeStr: false);

    public void OnBtnConfirm() => Node.Destroy();
}
