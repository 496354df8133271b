/*
 * Offers ships in a row of cards and hands the picked one to the caller's action. Both forms of
 * Offer go through Open, which shows the row and fills the cards. A click ends in Pick, which
 * calls the action and then Close. For a friend's ship PickWhenRested comes between, and asks for
 * payment while the ship still rests.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>A row of ships of which the player picks one: his own, or those of his friends. It closes with the choice.</summary>
public sealed class ShipChoiceList : Component
{
    public Label Title = null!;
    public Node Cards = null!;
    public Template Card = null!;

    public Signal Closed { get; } = new();

    public void Offer([NameOf("text")] string title, List<PlayerShip> ships, Predicate<PlayerShip> isChosen, Action<PlayerShip> choose) =>
        Open(
            title,
            ships,
            (card, ship) =>
            {
                card.Node.Name = GameTables.Catalogue.ShipsById[ship.PiShipId].KeyName;
                card.SetData(ship.PiShipId, callback: _ => Pick(ship, choose));
                card.SetHasChosenState(isChosen(ship));
            }
        );

    public void Offer(List<PlayerInfo> friends, PlayerInfo? chosen, Action<PlayerInfo> choose) =>
        Open(
            "chart_friend",
            friends,
            (card, friend) =>
            {
                CampaignLook.ShowFriend(card, friend, clicked: _ => PickWhenRested(friend, choose));
                card.SetHasChosenState(friend.Id == chosen?.Id);
                ShowRest(card.Node.Child("Resting")!, RestOf(friend));
            }
        );

    /// <summary>
    /// Closed is raised even if the row was already hidden, so a listener hears each call.
    /// </summary>
    public void Close()
    {
        Node.Active = false;
        Closed.Raise();
    }

    private static long RestOf(PlayerInfo friend) => PVEManager.Progress.CooldownOf(friend.Id, Util.Clock.UnixNow);

    private static void ShowRest(Node mask, long seconds)
    {
        mask.Active = seconds > 0;
        // A rested ship needs no clock, and its mask is already off.
        if (seconds == 0)
            return;
        var clock = mask.Part<CountDownLabel>("Time");
        clock.Ended.Add(() => mask.Active = false);
        // The clock counts in milliseconds and the rest in seconds, so a rest of 90 adds 90000.
        clock.CountTo(Util.Clock.UnixNow + (seconds * 1000));
    }

    private void Open<T>(string title, List<T> choices, Action<ShipItem, T> fill)
    {
        Node.Active = true;
        Node.RestartTweens();
        // The title is a key for localised text, not the text itself.
        Title.Key = title;
        Cards.FillRows(Card, choices, (row, choice) => fill(row.Need<ShipItem>(), choice));
        Cards.GetAbove<ScrollView>()!.Reset();
    }

    private void Pick<T>(T choice, Action<T> choose)
    {
        // The action runs before the list closes, so that listeners to Closed see the new choice.
        // It may also remove this component, hence the check after it.
        choose(choice);
        if (this.Exists())
            Close();
    }

    private void PickWhenRested(PlayerInfo friend, Action<PlayerInfo> choose)
    {
        // The rest is asked for again at the click, since it may have run out after the card was
        // drawn. The pattern holds only above 0 and then names the seconds left.
        if (RestOf(friend) is not (> 0 and var seconds))
        {
            Pick(friend, choose);
            return;
        }
        long price = CampaignProgress.CooldownPrice(seconds, GameDataManager.ShareManager.GetGameOption("remove_friend_ship_cooldown"));
        // The pick happens only in the answer to the request, after the player has confirmed the
        // price. Without a confirm panel nothing is picked.
        GameUtil
            .LoadConfirmPanel()
            ?.ShowMessage(
                Localized.Text("chart_end_rest", price),
                () => Commands.Campaign.RemoveFriendShipCooldown.Ask(friend.Id, _ => Pick(friend, choose))
            );
    }
}
