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

    public void SetData(ShopGoodData energy)
    {
        _good = energy;
        _cost = (long)energy.GetPrice(UserData.Instance.PlayerDayPvpInfo?.DayBuyPvpEnergyTimes ?? 0);
        Good.Show(energy);
        Good.Picture.Count.Text = $"+{energy.ItemValue}";
        Price.SetPrice(energy.GetCurrency(), _cost);
    }

    private void BuyGoodClick()
    {
        if (ShopGoodManager.Instance.IsResourceEnough(_good.GetCurrency(), _cost))
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator<BuyPvpEnergyResponse>(
                "Player.BuyPvpEnergy",
                new ProtoInt64 { Value = _good.GoodId },
                Receive
            );
        Node.Destroy();
    }

    /// <summary>A refusal has no figures in it: the player keeps the energy he has.</summary>
    private void Receive(BuyPvpEnergyResponse reply)
    {
        if (reply.Error != CommonErrorCode.ErrorNone)
        {
            GameUtil.Alarm(reply.Error.ToString());
            return;
        }
        PlayerDayPvpInfo day = UserData.Instance.PlayerDayPvpInfo ??= new PlayerDayPvpInfo();
        var gained = new PlayerItem { Id = _good.ItemId, Value = reply.DayRemainPvpEnergy - day.DayRemainPvpEnergy };
        day.DayRemainPvpEnergy = reply.DayRemainPvpEnergy;
        day.DayBuyPvpEnergyTimes = reply.DayBuyPvpEnergyTimes;
        day.BuyPvpEnergyAt = reply.BuyPvpEnergyAt;
        GameUtil.ShowItemsPanel([gained], _good.shopCategory);
        NotificationCenter.DefaultCenter.PostNotification("RefreshPvpEnegry");
    }
}
