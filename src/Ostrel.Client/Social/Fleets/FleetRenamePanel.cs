/*
 * Sends a new name, a new badge or both in one request, once something has changed, a changed name
 * has passed NameField and a card is held. SetData must come first, because OnConfirm compares the
 * input with the fleet kept there. Without a card the player is led to the shop's offer instead,
 * and has to confirm again afterwards.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Social;

/// <summary>The leader changes his fleet's name and badge for a card.</summary>
public sealed class FleetRenamePanel : Component
{
    /// <summary>
    /// Sent when the badge stays as it is: with badge 7 on the fleet, picking 7 sends -1 and
    /// picking 9 sends 9. An unchanged name is sent as an empty one in the same way.
    /// </summary>
    private const long SameBadge = -1;

    private FleetItem _fleet = null!;

    public TextInput InputName = null!;
    public BadgePicker Badge = null!;
    public Label Cards = null!,
        Warning = null!;

    private static long CardsHeld => UserData.Instance.GetItem("fleet_renamed_card");

    public void SetData(FleetItem fleet)
    {
        _fleet = fleet;
        (InputName.Text, Badge.BadgeId, Warning.Text) = (fleet.Name ?? "", fleet.BadgeId, "");
        ShowCards();
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.ItemChanged, ShowCards);

    private void OnConfirm()
    {
        string name = InputName.Text.Replace("\n", "").Trim();
        long badge = Badge.BadgeId == _fleet.BadgeId ? SameBadge : Badge.BadgeId;
        bool isRenamed = name != _fleet.Name;
        // A name of the game's own fleets may hold what players can't type.
        string? fault =
            !isRenamed && badge == SameBadge ? "NotInputDataToFleetInfo"
            : isRenamed ? NameField.FaultOf(name)
            : null;
        // Also clears the warning of an earlier try when this one has no fault.
        Warning.Text = fault is null ? "" : Engine.Texts[fault];
        if (fault is not null)
            return;
        // Counted at the press, so a card that arrived while the panel was open is enough.
        if (CardsHeld < 1)
            GameUtil.Alert("NotRenameCardToChange", BuyCard);
        else
            GameUtil.Alert("fleet_rename_confirm", () => Change(isRenamed ? name : "", badge));
    }

    private void Change(string name, long badge) =>
        Commands.Fleet.ChangeFleetInfo.Ask(
            new ChangeFleetInfoRequest
            {
                Name = name,
                BadgeId = badge,
                PlayerId = UserData.Instance.Info!.Id,
            },
            _ =>
            {
                GameUtil.Infor("FleetInfoChangeSuceess");
                // The player may have closed the panel before the answer; the message of success
                // is shown either way.
                if (this.Exists())
                    Node.Destroy();
            }
        );

    private void BuyCard()
    {
        if (ShopGoodManager.Instance.GetGoodDataList("fleet_renamed_card", checkBuyable: false).FirstOrDefault() is { } card)
            ShopGoodManager.Instance.Offer(card);
    }

    private void ShowCards() => Cards.Text = $"{CardsHeld}/1";
}
