/*
 * Sells one energy good at the price shown to the player. SetData keeps that price in _cost; a
 * click compares it with the price due now, and either shows the good again or sends the order.
 * Receive then copies the day's counters from the reply, on which the next price depends.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>Sells battle energy, which costs more with each purchase of the day.</summary>
public sealed class BuySingleGood : Component
{
    public GoodHead Good = null!;
    public PriceLabel Price = null!;

    private ShopGoodData _good = null!;
    private long _cost;

    /// <summary>
    /// Worked out at each read from today's purchases, with no day record counting as none.
    /// </summary>
    private long Due => (long)_good.GetPrice(UserData.Instance.PlayerDayPvpInfo?.DayBuyPvpEnergyTimes ?? 0);

    public void SetData(ShopGoodData energy)
    {
        _good = energy;
        _cost = Due;
        Good.Show(energy);
        Good.Picture.Count.Text = $"+{energy.ItemValue}";
        Price.SetPrice(energy.GetCurrency(), _cost);
    }

    private void BuyGoodClick()
    {
        // A fall in price passes: shown 50 and due 40 goes on, while due 60 shows the new price
        // and buys nothing.
        if (!AgreedPrice.Holds(Due <= _cost))
        {
            SetData(_good);
            return;
        }
        if (ShopGoodManager.Instance.IsResourceEnough(_good.GetCurrency(), _cost))
            Commands.Player.BuyPvpEnergy.Ask(new ProtoInt64 { Value = _good.GoodId }, Receive);
        Node.Destroy();
    }

    private void Receive(BuyPvpEnergyResponse reply)
    {
        PlayerDayPvpInfo day = UserData.Instance.PlayerDayPvpInfo ??= new PlayerDayPvpInfo();
        day.DayRemainPvpEnergy = reply.DayRemainPvpEnergy;
        day.DayBuyPvpEnergyTimes = reply.DayBuyPvpEnergyTimes;
        day.BuyPvpEnergyAt = reply.BuyPvpEnergyAt;
        GameUtil.ShowItemsPanel([_good.Item], _good.shopCategory);
        NotificationCenter.DefaultCenter.PostNotification(PlayerTopics.PvpEnergyChanged);
    }
}
