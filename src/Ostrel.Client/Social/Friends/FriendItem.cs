/*
 * Draws one player's row: rank, merit, fleet, ship and presence. Show keeps the player, and the
 * click and SetLineStatus work from that record. The row does not decide what its buttons do: the
 * page that owns the list sets them through SetButton.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>A player in a list, with what can be done about him.</summary>
public sealed class FriendItem : Component
{
    public NamePlate Player = null!;
    public Label Merit = null!,
        ShipName = null!,
        Fleet = null!,
        LastSeen = null!;
    public Sprite Line = null!,
        Ship = null!;
    public FleetBadge Badge = null!;
    public Button Button0 = null!,
        Button1 = null!;

    /// <summary>
    /// An empty record until Show is called, so that it can be read without a null check.
    /// </summary>
    public PlayerInfo PlayerInfo { get; private set; } = new();

    /// <param name="fleet">Null unless it is known how large his fleet is.</param>
    public void Show(PlayerInfo player, FleetAbstract? fleet = null)
    {
        // Must be set before SetLineStatus at the end, which reads it.
        PlayerInfo = player;
        Player.Show(player);
        MeritLevel league = GameDataManager.ShareManager.GetMeritLevel(player.Merit);
        bool hasLeagues = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.Rangking);
        string rank = Localized.Text("UserRankLevel", GameDataManager.ShareManager.GetCurrentRank(player.Experience).Level);
        // With the league switch open the line holds rank, league and merit; otherwise the rank
        // alone.
        Merit.Text = hasLeagues ? $"{rank}  ·  {Localized.Text(league.nameKey)}  {player.Merit:N0}" : rank;
        bool hasFleet = !string.IsNullOrEmpty(player.FleetName);
        // The size needs the FleetAbstract: with 12 members of 30, "12/30" follows the name, and
        // without it the name stands alone.
        Fleet.Text = hasFleet
            ? player.FleetName! + (fleet is null ? "" : $"  {fleet.MemberCount}/{fleet.Limit}")
            : Localized.Text("NoFleet");
        // The badge's id comes from the FleetAbstract too, so a fleet can be named without a
        // badge.
        Badge.Node.Active = fleet is not null;
        if (fleet is not null)
            Badge.Show(fleet.BadgeId);
        Fleet.Color = Engine.Assets.Style.Color(hasFleet ? "text" : "dim");
        Rules.Catalogue.ShipProto? ship = GameDataManager.ShareManager.GetShipProto(player.PiShipId);
        ShipName.Text = ship?.Name ?? "";
        if (ship is not null)
            GameUtil.SetShipIcon(Ship, ship.KeyName);
        SetLineStatus();
    }

    /// <summary>Shows whether the player is here, or when he was.</summary>
    public void SetLineStatus()
    {
        // Read from the kept record, so after a change to its Online a call to this method is
        // enough to redraw the presence.
        Line.Name = PlayerInfo.Online ? "online" : "offline";
        LastSeen.Text = LastLogin.TextOf(PlayerInfo);
        LastSeen.Color = Engine.Assets.Style.Color(PlayerInfo.Online ? "good" : "soft");
    }

    /// <param name="action">Null when it is done already: the button only says so.</param>
    public static void SetButton(Button button, [NameOf("text")] string text, Action? action)
    {
        button.Node.Active = true;
        button.Node.Part<Label>("Text").Key = text;
        button.CanPress = action is not null;
        // A button without an action still gets a handler, an empty one, besides being locked by
        // CanPress.
        button.Clicked.Set(action ?? (static () => { }));
    }

    /// <summary>
    /// Both start hidden and SetButton shows them, so a page that sets only Button1 leaves no empty
    /// Button0.
    /// </summary>
    protected override void OnCreated() => Button0.Node.Active = Button1.Node.Active = false;

    private void OnClick() => ProfilePanel.Open(PlayerInfo.Id);
}
