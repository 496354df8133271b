/*
 * Opens a popup with the time left on a rented ship and the discount that goes with it. Offer
 * clears an earlier popup, checks the ship and the player's stored choice, then opens the panel
 * and has InitStatus fill it. The key made in Offer is kept in _key, so that NotMorePopup writes
 * the choice where the next Offer for that ship type reads it.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Live;

/// <summary>Offers a discount to a player who chooses a rented ship. He can silence it for the day.</summary>
public sealed class LimitedTimeOffer : Component
{
    private const string Wanted = "Yes",
        Unwanted = "NOT";

    private string _key = "";

    public ShipIconForSelect ShipIcon = null!;
    public Label Detail = null!;

    /// <summary>Makes the offer that is due for a ship, if any, in place of an earlier one.</summary>
    public static void Offer(ShipProto type, PlayerShip? ship)
    {
        Engine engine = Engine.Current;
        // Runs before the checks, so an earlier offer goes even when this ship gets none.
        engine.Scenes.Find($"{UiRoot.Name}/LimitedTimeOffer(Clone)")?.Destroy();
        if (ship is not { ExpiredAt: not 0 } || type.NotPurchase)
            return;
        string key = OwnPreferences.Key($"TimeOffer{type.ShipProtoId}");
        DateTime silenced = Util.FromUnixTimestamp((long)engine.Preferences.GetReal(key + "time"));
        // Silence needs both a stored refusal and the same server day; on a later day the choice
        // is set back to wanted below.
        if (
            engine.Preferences.GetText(key, Wanted) != Wanted
            && Util.IsSameDay(silenced, OnlineManager.ServerNow, SystemConfigManager.Instance.MockDaySeconds)
        )
            return;
        engine.Preferences.Set(key, Wanted);
        UiRoot.Open<LimitedTimeOffer>("LimitedTimeOffer")?.InitStatus(type, ship.ExpiredAt, key);
    }

    private void InitStatus(ShipProto type, long end, string key)
    {
        (ShipIcon.ShipProto, _key) = (type, key);
        ShipIcon.LeaseEnded.Add(Node.Destroy);
        // The float divisor keeps the fraction: 5,400,000 ms left gives 1.5 hours, not 1.
        float hours = (end - OnlineManager.ServerNowTimestamp) / (float)Constants.HourMilliSeconds;
        string discount = SystemConfigManager.Instance.GetCurrentTimeLimitShipDiscount(hours);
        Detail.Text = Localized.Text(
            discount is "" or "0%" ? "lease_ends" : "TimeLimitShipDiscountShow",
            type.Name,
            GameUtil.CountDownTimeFormatString(end, durationShip: true),
            discount
        );
    }

    private void NotMorePopup(bool isSilenced)
    {
        Engine.Preferences.Set(_key, isSilenced ? Unwanted : Wanted);
        Engine.Preferences.Set(_key + "time", (double)OnlineManager.ServerNowTimestamp);
    }

    private void GotoRefit()
    {
        Node.Destroy();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Refit);
    }
}
