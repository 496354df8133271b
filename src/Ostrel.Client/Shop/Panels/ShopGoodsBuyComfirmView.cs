/*
 * Puts a question to the player and runs the caller's action only on confirmation. Each public
 * method goes through Ask, which stores text and action, and then sets up the parts its kind of
 * question needs.
 */
using Keel;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>The last question before something is paid.</summary>
public sealed class ShopGoodsBuyComfirmView : Component
{
    public Label Title = null!;
    public Label Detail = null!;
    public GoodHead Good = null!;
    public GoodTerms Terms = null!;
    public Node Cost = null!;
    public PriceLabel Price = null!;

    private Action? _action;

    public void ComfirmBuyTip(GoodData goodData, string tipInfo, Action callback, long count)
    {
        Ask(tipInfo, callback);
        // Only this question switches the good's picture and name on; the others leave that node
        // as it is.
        Good.Node.Active = true;
        Good.Show(goodData);
        Terms.Show(goodData, count);
        Price.SetPrice(goodData, count);
    }

    /// <param name="title">In place of the usual one.</param>
    public void ComfirmBuyTip(ShopGoodCostItem costData, string tipInfo, Action callback, string? title = null)
    {
        Ask(tipInfo, callback);
        if (title is not null)
            Title.Text = title;
        // A price type without a known item is shown in diamonds.
        Price.SetPrice(ItemManager.GetItemProto(costData.PriceType)?.KeyName ?? "diamond", costData.Price);
    }

    /// <summary>Asks whether so many of an item may be spent.</summary>
    public void ComfirmCostTip(string tipInfo, Item item, long count, Action callback)
    {
        Ask(tipInfo, callback);
        Price.SetPrice(item.KeyName, count);
    }

    public void ComfirmExchangTip(string tipInfo, Action callback)
    {
        Ask(tipInfo, callback);
        Title.Key = "ExchangGood";
        // The exchange question already names both amounts in its text, so the separate price is
        // hidden.
        Cost.Active = false;
    }

    private void Ask(string text, Action callback) => (Detail.Text, _action) = (text, callback);

    private void ComfirmEvent()
    {
        // Closes first, so the action can open another panel, even this one again, without the
        // answered question still standing.
        Node.Destroy();
        _action?.Invoke();
    }
}
