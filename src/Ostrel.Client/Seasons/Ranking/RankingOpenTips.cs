/*
 * Decides through IsDue whether the popup should appear, using a stored preference that holds the
 * season it was last opened for. Open writes that preference and shows the popup, which then fills
 * one card for each merit level that has a reward to show. Leaving for a ship's preview or the
 * league page destroys the popup first.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Seasons;

/// <summary>Shows which ships the player's league can earn him, when he first thinks of a ranked match in a season.</summary>
public sealed class RankingOpenTips : PopupPanelView
{
    public Label Season = null!;
    public Node Ships = null!;
    public Template Ship = null!;

    private static string SeenKey => OwnPreferences.Key("RankingOpenTips");

    private static int Current => (int)RankManager.Instance.CurrentSeason.Id;

    /// <summary>While the matches are closed for the hour, it waits.</summary>
    public static bool IsDue =>
        RankManager.Instance.IsRankingOpen()
        && RankManager.Instance.IsInThePeriodsOfRanking()
        && RankManager.Instance.IsLevelOpen()
        && Engine.Current.Preferences.GetInt(SeenKey) != Current;

    public static void Open()
    {
        // Open does not look at IsDue, so callers must. With 11 stored and season 12 running the
        // popup is due; once 12 is written here it no longer is.
        Engine.Current.Preferences.Set(SeenKey, Current);
        UiRoot.Open<RankingOpenTips>("RankingOpenTips");
    }

    protected override void OnStarted()
    {
        Season.Text = RankManager.Instance.CurrentSeason.Name;
        Ships.FillRows(Ship, GameDataManager.ShareManager.MeritLevels.Where(static level => level.showRewards is not null), ShowShip);
    }

    private void ShowShip(Node card, MeritLevel level)
    {
        // Cannot be null here, because OnStarted passes only levels with showRewards.
        PlayerItem reward = level.showRewards!;
        // A reward that has no ship prototype leaves its card unfilled and without a click
        // handler.
        if (GameDataManager.ShareManager.GetShipProto(reward.Id) is not { } ship)
            return;
        GameUtil.SetShipIcon(card.Part<Sprite>("Ship"), ship.KeyName);
        card.Part<Label>("Name").Key = ship.NameKey;
        // Ownership is tested first, so an owned ship never shows days. A duration of zero gives
        // an empty text.
        card.Part<Label>("Time").Text =
            Replacement.IsOwned(reward.Id) ? Localized.Text("crate_owned")
            : reward.Duration > 0 ? Localized.Text("time_days", reward.Duration / Constants.DayMilliSeconds)
            : "";
        GameUtil.SetPlayerRankSprite(card.Part<Sprite>("League"), level.level);
        card.Part<Label>("LeagueName").Key = level.nameKey;
        card.Need<Button>().Clicked.Set(() => Preview(ship));
    }

    private void Preview(ShipProto ship)
    {
        Node.Destroy();
        PreviewShipView.Open(ship);
    }

    private void OnLeagues()
    {
        Node.Destroy();
        RankingDetail.Open();
    }

    private void DestroySelf() => Node.Destroy();
}
