/*
 * Offers a list of ships or of friends as cards, narrows it by the filter chips and hands the pick
 * to the caller. Both Offer methods end in Open, which stores the drawing of their list in _draw;
 * filter changes and news about friends run it again. A pick goes through Pick, which calls the
 * caller's action and then closes the list. Friends may take a detour first, through an invitation
 * or a paid end to their ship's rest.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;
using Ostrel.Rules.Campaigns;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A row of ships of which the player picks one: his own, or those of his friends. It closes with the choice.</summary>
public sealed class ShipChoiceList : Component
{
    public Label Title = null!;
    public Node Cards = null!,
        FilterPanel = null!,
        FilterInUse = null!,
        NonePasses = null!;
    public Template Card = null!;
    public ShipChoices Filter = null!;

    /// <summary>Shows the cards that pass the filter.</summary>
    private Action _draw = null!;

    public Signal Closed { get; } = new();

    public void Offer([NameOf("text")] string title, List<PlayerShip> ships, Predicate<PlayerShip> isChosen, Action<PlayerShip> choose) =>
        Open(
            title,
            ships,
            static ship => (ship.PiShipId, ship),
            (card, ship) =>
            {
                card.Node.Name = GameTables.Catalogue.ShipsById[ship.PiShipId].KeyName;
                // The callback ignores the record the card passes and hands on the one from this
                // list.
                card.SetData(ship.PiShipId, callback: _ => Pick(ship, choose));
                card.SetHasChosenState(isChosen(ship));
            }
        );

    /// <param name="players">Whoever is no friend yet can be invited, and lends his ship as soon as he accepts.</param>
    public void Offer(List<PlayerInfo> players, PlayerInfo? chosen, Action<PlayerInfo> choose) =>
        Open(
            "chart_friend",
            players,
            static player => (player.PiShipId, null),
            (card, player) =>
            {
                CampaignLook.ShowFriend(
                    card,
                    player,
                    clicked: _ =>
                    {
                        // Asked at the click and not at drawing, so a friendship that began or
                        // ended meanwhile counts.
                        if (IsFriend(player))
                            PickWhenRested(player, choose);
                        else
                            FriendManager.Instance.SendInvitation(player.Id, () => OnInvited(player, choose));
                    }
                );
                card.SetHasChosenState(player.Id == chosen?.Id);
                card.Node.Descendant("Invite")!.Active = !IsFriend(player);
                card.Node.Part<Label>("Invitation").Key = FriendManager.Instance.HaveBeenSendInvitation(player.Id)
                    ? "haveBeenInvited"
                    : "invite";
                ShowRest(card.Node.Child("Resting")!, RestOf(player));
            }
        );

    public void Close()
    {
        // The node is only hidden, so the list can be opened again. After a pick, Closed is raised
        // once the caller's action has run.
        Node.Active = false;
        Closed.Raise();
    }

    /// <summary>Whoever answers an invitation, or ends the friendship, does so while his ship is on offer.</summary>
    protected override void OnCreated() =>
        this.Observe(
            FriendManager.Changed,
            () =>
            {
                // A hidden list needs no redraw, and _draw has no value before the first Open.
                if (Node.Active)
                    _draw();
            }
        );

    private static bool IsFriend(PlayerInfo player) => FriendManager.Instance.IsFriend(player.Id);

    private static long RestOf(PlayerInfo friend) => PVEManager.Progress.CooldownOf(friend.Id, OnlineManager.ServerNowTimestamp);

    private static void ShowRest(Node mask, long seconds)
    {
        // Without rest the mask is hidden and the clock isn't touched.
        mask.Active = seconds > 0;
        if (seconds == 0)
            return;
        CountDownLabel clock = mask.Part<CountDownLabel>("Time");
        // The mask lifts itself when the clock runs out, without a redraw.
        clock.Ended.Add(() => mask.Active = false);
        // The server's time is in milliseconds and the rest in seconds, so 90 seconds add 90000.
        clock.CountTo(OnlineManager.ServerNowTimestamp + (seconds * 1000));
    }

    private void Open<T>(string title, List<T> choices, Func<T, (long Type, PlayerShip? Ship)> shipOf, Action<ShipItem, T> fill)
    {
        Node.Active = true;
        FilterPanel.Active = false;
        Node.RestartTweens();
        Title.Key = title;
        // The closure hides the type of the choices, so one field serves ships and friends alike.
        // The filter is applied anew on each draw.
        _draw = () =>
            Cards.FillRows(
                Card,
                choices.Where(choice => Passes(shipOf(choice))),
                (row, choice) => fill(row.Need<ShipItem>(), choice),
                NonePasses
            );
        // Does the first draw and brings the filter marks and the scroll position into line with
        // it.
        OnFilterChanged();
    }

    /// <summary>
    /// Without a chip switched on, everything passes, even a type missing from the catalogue; with
    /// one on, such a type is dropped.
    /// </summary>
    private bool Passes((long Type, PlayerShip? Ship) choice) =>
        !Filter.IsInUse || GameTables.Catalogue.ShipsById.TryGetValue(choice.Type, out ShipProto? type) && Filter.Passes(type, choice.Ship);

    private void OnFilterClicked() => FilterPanel.Active = !FilterPanel.Active;

    private void OnFilterChanged()
    {
        _draw();
        // The note that nothing passes makes sense only with a filter in use, so an offer that was
        // empty from the start doesn't show it.
        NonePasses.Active &= Filter.IsInUse;
        FilterInUse.Active = Filter.IsInUse;
        Cards.GetAbove<ScrollView>()!.Reset();
    }

    private void Pick<T>(T choice, Action<T> choose)
    {
        choose(choice);
        // The caller's action may have destroyed this list.
        if (this.Exists())
            Close();
    }

    /// <summary>Some accept at once.</summary>
    private void OnInvited(PlayerInfo player, Action<PlayerInfo> choose)
    {
        // The answer can come after the list was closed or destroyed, and an invitation that is
        // merely sent makes no friend yet.
        if (this.Exists() && Node.Active && IsFriend(player))
            Pick(player, choose);
    }

    private void PickWhenRested(PlayerInfo friend, Action<PlayerInfo> choose)
    {
        // Picks at once if no rest is left; otherwise the pattern binds the remaining seconds,
        // from which the price is worked out.
        if (RestOf(friend) is not (> 0 and var seconds))
        {
            Pick(friend, choose);
            return;
        }
        long price = CampaignProgress.CooldownPrice(seconds, GameDataManager.ShareManager.GetGameOption("remove_friend_ship_cooldown"));
        GameUtil
            .LoadConfirmPanel()
            ?.ShowMessage(
                Localized.Text("chart_end_rest", price),
                () =>
                {
                    // The balance is checked on agreement, and the pick waits for the reply to the
                    // command.
                    if (GameUtil.CheckCurrencyEnough(price, "diamond"))
                        Commands.Campaign.RemoveFriendShipCooldown.Ask(friend.Id, _ => Pick(friend, choose));
                }
            );
    }
}
