/*
 * Shows one fleet as a row; SetData fills it and keeps the id that both buttons pass to
 * FleetManager, so it has to run before either is pressed.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>A fleet in a list.</summary>
public sealed class CreateFleetItemNew : Component
{
    private long _fleetId;

    public FleetBadge Badge = null!;
    public Label FleetName = null!,
        Status = null!,
        Members = null!;
    public Button Join = null!;

    public void SetData(FleetAbstract fleet)
    {
        _fleetId = fleet.Id;
        Badge.Show(fleet.BadgeId);
        FleetName.Text = fleet.Name ?? "";
        Status.Key = FleetManager.StatusKey(fleet.Status);
        Members.Text = $"{fleet.MemberCount}/{fleet.Limit}";
        // An empty fleet is not marked as full even if its limit is 0: 0/0 keeps the text colour,
        // 30/30 gets the danger colour.
        Members.Color = Engine.Assets.Style.Color(fleet.MemberCount > 0 && fleet.MemberCount == fleet.Limit ? "danger" : "text");
        bool isOwn = UserData.Instance.FleetInfo?.Fleet?.Id == fleet.Id;
        Join.Node.Part<Label>("Text").Key = isOwn ? "IsHasjoined1" : "IsHasjoined2";
        // Being full changes only the colour above; the button is locked for the player's own
        // fleet and for closed ones.
        Join.CanPress = !isOwn && fleet.Status != FleetManager.Closed;
    }

    private void OnBtnToView() => FleetManager.EntranceMgr(FleetManager.FleetType.ToViewFleet, _fleetId);

    private void OnBtnJoin() => FleetManager.JoinFleet(_fleetId);
}
