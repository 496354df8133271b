/*
 * Paints the card of one pass for SeasonShopPanel and keeps the pass in _pass for its two buttons,
 * so SetUI has to run before either is pressed. Buying goes to the shop through the pass itself,
 * and opening leads to the panel with its levels and tasks.
 */
using Keel;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Seasons;

/// <summary>The card of a season pass: what comes with it, its price, and how long it is sold or lasts.</summary>
public sealed class SeasonTicketShopItem : Component
{
    private SeasonPassProto _pass = null!;

    public Sprite Emblem = null!,
        Ship = null!;
    public Label Name = null!,
        ShipName = null!,
        ShipNote = null!;
    public CountDownLabel TimeInfoLabel = null!;
    public RewardShelf Best = null!;
    public PriceLabel PriceLabel = null!;
    public Node BuyButton = null!,
        BuyedButton = null!;

    public void SetUI(SeasonPassProto pass)
    {
        _pass = pass;
        Emblem.Name = pass.Picture;
        Name.Key = pass.Name;
        // Display items need not be ships: the first one that has a ship's entry is pictured, and
        // the rest are not looked up.
        if (pass.DisplayItems.Select(GameDataManager.ShareManager.GetShipProto).FirstOrDefault(static ship => ship is not null) is { } ship)
        {
            GameUtil.SetShipIcon(Ship, ship.KeyName);
            ShipName.Key = ship.NameKey;
            ShipNote.Text = Replacement.IsOwned(ship.ShipProtoId)
                ? Localized.Text("reward_owned")
                : Localized.Text("season_pass_ship_note", pass.Days);
        }
        // The last level of each ten has the best.
        Best.Show(
            Replacement.MarkReplaced(pass.Levels.Where(static level => level.Level % 10 == 0).SelectMany(static level => level.Rewards))
        );
        // The text and the time both follow from the state of the pass: the end of the sale if it
        // is not held, the end of the lease while it runs, and after that the last day to collect.
        // They have to be set together, or the text would name the wrong end.
        TimeInfoLabel.Format = pass.NextEndText;
        TimeInfoLabel.CountTo(pass.NextEnd);
        (BuyButton.Active, BuyedButton.Active) = (pass.Held is null, pass.Held is not null);
        if (pass.Good is { } good)
            PriceLabel.SetPrice(good);
    }

    private void OnClickBuySeasonPass() => _pass.Buy();

    private void OnOpen() => SeasonShopPanel.OpenSeasonTicketPanel(_pass);
}
