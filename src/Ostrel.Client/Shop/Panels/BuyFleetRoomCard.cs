using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>Sells the cards that open rooms for fleet matches.</summary>
public sealed class BuyFleetRoomCard : CountedPurchase
{
    public void SetData(GoodData card) => Offer(card, least: 0, Affordable(card));

    private void OnBuyBtnClicked()
    {
        var request = new BuyGoodRequest { GoodId = Good.GoodId, Count = Count.Value };
        if (request.Count == 0)
            GameUtil.Infor("NODiamond_Num");
        else
            GameUtil.Alert(Localized.Text("ShopExchangSomething"), () => ShopGoodManager.Pay(Commands.Player.BuyGood, request, Receive));
    }

    private void Receive()
    {
        NotificationCenter.DefaultCenter.Announce(PlayerTopics.RoomCardsChanged);
        GameUtil.Infor("ExchangeTips");
        if (!IsDestroyed)
            SetData(Good);
    }
}
