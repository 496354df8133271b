/*
 * Shows a bonus card with its count, the time its effect still runs, and a button to use it or an
 * offer to buy it. Show sets the card and Fill derives the rest from the player's items and
 * effects; Fill runs again when InfoChanged is announced and after a card was used. Show must come
 * before either, because Fill reads the card unchecked.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Items;

namespace Ostrel.Client.Live;

/// <summary>A card that raises what battles pay: how many the player has, whether one is at work, and the way to use or buy one.</summary>
public sealed class BonusCardView : Component
{
    public Itemicon Card = null!;
    public Label Name = null!,
        Detail = null!;
    public CountDownLabel Left = null!;
    public Button Use = null!;
    public PriceLabel Price = null!;

    /// <summary>With the price; there while the player has none.</summary>
    public Node Offer = null!;

    private BonusCard _card = null!;
    private GoodData? _good;

    private static UserData Player => UserData.Instance;

    public void Show(BonusCard card)
    {
        _card = card;
        Fill();
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.InfoChanged, Fill);

    private void Fill()
    {
        Item item = _card.Item;
        long held = Player.GetItem(item.Id),
            end = Player.ItemEffects.Find(effect => effect.ItemId == item.Id)?.ExpiredAt ?? 0;
        Card.Show(item.Id, held);
        (Name.Key, Detail.Key) = (item.Name, item.Detail);
        // Without an effect the end is 0, which lies in the past, so the countdown is hidden.
        Left.Node.Active = end > OnlineManager.ServerNowTimestamp;
        Left.CountTo(end);
        Use.Node.Active = held > 0;
        Use.CanPress = true;
        // The first good that sells this item; with none there is no offer, even when the player
        // holds no card.
        _good = ShopGoodManager.Instance.AllGoodData.Values.FirstOrDefault(good => good.ItemId == item.Id);
        Offer.Active = held == 0 && _good is not null;
        if (Offer.Active)
            Price.SetPrice(_good!);
    }

    private void OnBuy() => ShopGoodManager.Instance.FirstRequestBuyGood(_good!.GoodId);

    private void OnUse() =>
        Use.Send(answered =>
            Commands.Player.UsePrivilegeCard.Ask(
                new ProtoInt64 { Value = _card.Item.Id },
                reply =>
                {
                    // The reply carries the item's effect as it now stands, so the old entry goes
                    // first; otherwise Find could return the outdated end.
                    Player.ItemEffects.RemoveAll(effect => effect.ItemId == _card.Item.Id);
                    Player.ItemEffects.Add(reply.ItemEffect!);
                    GameUtil.Infor("bonus_card_used");
                    answered();
                    // The player may have closed the page before the answer came.
                    if (this.Exists())
                        Fill();
                },
                answered
            )
        );
}
