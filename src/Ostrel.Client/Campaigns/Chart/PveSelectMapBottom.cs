/*
 * Keeps the lineup for the selected battle and starts that battle. InitAllShips prepares the
 * Lineup, which the cost, the rating and the cards are then read from. A click on a place opens
 * the List instead of the Slots, the choice goes to one of the Lineup's toggles, and OnListClosed
 * brings the places back and redraws them. OnBattleClicked checks the flagship, the fuel and any
 * borrowed ship before it begins.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>The bar below the chart: the three places of the fleet, and the button that starts the selected battle.</summary>
public sealed class PveSelectMapBottom : Component
{
    public Node Slots = null!,
        FlagShip = null!,
        AiShip = null!,
        FirendShip = null!;
    public ShipChoiceList List = null!;
    public Label Cost = null!,
        Rating = null!,
        Recommended = null!;

    public Lineup Lineup { get; } = new();

    /// <summary>
    /// Fuel equal to the cost is enough: a cost of 10 can be paid with exactly 10.
    /// </summary>
    private bool HasFuel => UserData.Instance.CurrentFuel >= Lineup.Battle.Cost.Value;

    /// <summary>
    /// The lineup is prepared first, since the fuel check reads the battle from it. Closing comes
    /// last because it raises the list's Closed signal, and whoever redraws on that needs the new
    /// lineup.
    /// </summary>
    public void InitAllShips(CampaignBattleNodeData_t battle)
    {
        Lineup.PrepareFor(battle);
        Cost.Text = $"{battle.Cost.Value}";
        ShowFuel();
        List.Close();
    }

    /// <summary>
    /// Occupy returns null for an empty place, and the conditional call then skips its arguments
    /// too, so the members marked as not null are only read when a ship is there.
    /// </summary>
    public void ShowLineup()
    {
        ShowRating();
        Occupy(FlagShip, Lineup.Flagship is not null)?.SetData(Lineup.Flagship!.PiShipId, callback: _ => OnFlagshipClicked());
        Occupy(AiShip, Lineup.Escort is not null)?.SetData(Lineup.Escort!.PiShipId, callback: _ => OnEscortClicked());
        if (Occupy(FirendShip, Lineup.Friend is not null) is { } card)
            CampaignLook.ShowFriend(card, Lineup.Friend!, clicked: _ => OnFriendClicked());
    }

    /// <summary>Whoever has ended the friendship lends no ship.</summary>
    protected override void OnCreated() =>
        this.Observe(
            FriendManager.Changed,
            () =>
            {
                // Only a friend in the lineup who is no longer on the friend list is dropped;
                // other changes among friends leave the places as they are.
                if (Lineup.Friend is { } friend && !FriendManager.Instance.IsFriend(friend.Id))
                    DropFriend();
            }
        );

    /// <summary>Fuel comes back with time.</summary>
    protected override void OnStarted() => Schedule(ShowFuel, after: 1, every: 1);

    /// <summary>
    /// Exactly one of the two children is active afterwards. The card is returned only for a taken
    /// place.
    /// </summary>
    private static ShipItem? Occupy(Node slot, bool isTaken)
    {
        (slot.Child("Empty")!.Active, slot.Child("Ship")!.Active) = (!isTaken, isTaken);
        return isTaken ? slot.Part<ShipItem>("Ship") : null;
    }

    private void ShowFuel() => PriceLabel.ShowAffordable(Cost, HasFuel);

    /// <summary>The flagship's rating beside the one that the battle is made for.</summary>
    private void ShowRating()
    {
        // Without a flagship the rating is null: its text is empty, and the comparison below is
        // false, which gives the danger colour. Rounding comes before the comparison, so 14999.6
        // meets a recommended 15000.
        double? rating = Lineup.Flagship is { } ship ? Math.Round(GameDataManager.ShareManager.GetShipCapacity(ship)) : null;
        Recommended.Text = Localized.Text("chart_rating", $"{Lineup.Battle.FightingCapacity:N0}");
        Rating.Text = $"{rating:N0}";
        Rating.Color = Engine.Assets.Style.Color(rating >= Lineup.Battle.FightingCapacity ? "good" : "danger");
    }

    private void OnListClosed()
    {
        // The places are hidden only while the list is open, so their entrance plays again after a
        // choice but not when another battle is selected with the list closed.
        if (!Slots.Active)
        {
            Slots.Active = true;
            Slots.RestartTweens();
        }
        ShowLineup();
    }

    private void OnFlagshipClicked() => OfferOwnShips("PVEBattleFlagShipTitle", Lineup.ToggleFlagship);

    private void OnEscortClicked() => OfferOwnShips("PVEBattleFrigateTitle", Lineup.ToggleEscort);

    /// <summary>Friends change their ships, so they are asked for each time. Players who may become friends are offered after them.</summary>
    private void OnFriendClicked() => FriendManager.Instance.UpdateFriendship(() => FriendManager.GetRecommendFriends(OfferFriendShips));

    private void OfferOwnShips([NameOf("text")] string title, Action<PlayerShip> choose)
    {
        // The pattern fails for null as well as for an empty list, and the places then stay
        // visible.
        if (Lineup.GetShipsForSelect() is not [_, ..] ships)
        {
            GameUtil.Infor("PveNoShipSelect");
            return;
        }
        Slots.Active = false;
        // The flagship and the escort are both marked as chosen, whichever place is being filled.
        // An empty place gives a null id, which matches no ship.
        List.Offer(title, ships, ship => ship.Id == Lineup.Flagship?.Id || ship.Id == Lineup.Escort?.Id, choose);
    }

    private void OfferFriendShips(List<PlayerInfo> strangers)
    {
        // The answer arrives later, when the player may have left the scene and this component may
        // be gone.
        if (!this.Exists())
            return;
        List<PlayerInfo> players = [.. Lineup.GetFriendShips(), .. Lineup.Admitted(strangers)];
        if (players.Count == 0)
        {
            GameUtil.Infor("NoFriendSelect");
            return;
        }
        Slots.Active = false;
        List.Offer(players, Lineup.Friend, Lineup.ToggleFriend);
    }

    /// <summary>
    /// The checks run in order and the first that fails ends the click: no flagship gives a tip,
    /// too little fuel opens the purchase panel, and a friend's ship is borrowed before the battle
    /// begins.
    /// </summary>
    private void OnBattleClicked()
    {
        if (Lineup.Flagship is not { } flagship)
            GameUtil.Infor("PVEShipNotSelectFlagShip");
        else if (!HasFuel)
            BuyFuelPanel.Open()?.SetDate(ShowFuel);
        else if (Lineup.Friend is { } friend)
            PVEManager.Borrow(
                friend,
                loan =>
                {
                    // The loan brings the ship's present status, which may differ from the one on
                    // the card. Unless it is normal, the friend leaves the lineup and the battle
                    // does not begin.
                    if (loan.PlayerShip.Status == ShipStatus.Normal)
                        Begin(flagship, loan);
                    else
                    {
                        DropFriend();
                        GameUtil.Infor(Constants.PlayerShipNotFound);
                    }
                }
            );
        else
            Begin(flagship);
    }

    private void Begin(PlayerShip flagship, PveFriendShip? loan = null)
    {
        ChartMemory.NoteStarted(Lineup.Battle);
        PVEManager.Instance.Begin(Lineup.Battle, flagship, Lineup.Escort, loan);
    }

    private void DropFriend()
    {
        Lineup.DropFriend();
        ShowLineup();
    }
}
