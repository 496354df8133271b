namespace Ostrel.Client.Shop;

/// <summary>Asks how many sailors of a kind are to be hired.</summary>
public sealed class SailorPurchaseTips : CountedPurchase
{
    public int setMaxCount = 10;

    private Action<long>? _confirm;

    /// <param name="comfirm">Called with the number.</param>
    public void SetData(GoodData goodData, Action<long> comfirm)
    {
        _confirm = comfirm;
        Offer(goodData);
    }

    protected override int MostOf(GoodData good) => Math.Min(good.MostToBuy(setMaxCount), Affordable(good));

    private void Purchase()
    {
        if (!AgreedPrice.Holds(Good.GetTotalPrice(Count.Value) <= Price.Amount))
        {
            ShowTotal();
            return;
        }
        Node.Destroy();
        _confirm?.Invoke(Count.Value);
    }
}
