namespace Ostrel.Client.Shop;

/// <summary>Sells the cards that open rooms for fleet matches.</summary>
public sealed class BuyFleetRoomCard : CountedPurchase
{
    public void SetData(GoodData card) => Offer(card);

    private void OnBuyBtnClicked() => Buy(() => NotificationCenter.DefaultCenter.Announce(PlayerTopics.RoomCardsChanged));
}
