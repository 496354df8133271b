using Keel;

namespace Ostrel.Client.Shop;

/// <summary>A panel in which the player chooses how many of a good he wants, and sees what they cost.</summary>
public abstract class CountedPurchase : Component
{
    protected const int MostAtOnce = 999;

    public GoodHead Head = null!;
    public CountChooser Count = null!;
    public PriceLabel Price = null!;

    protected GoodData Good { get; private set; } = null!;

    /// <summary>How many the player can pay.</summary>
    public static int Affordable(GoodData good) => good.CountFor(UserData.Instance.GetItem(good.GetCurrency()), MostAtOnce);

    /// <summary>Begins with one. Higher numbers than the player can pay show in red what they would cost.</summary>
    protected void Offer(GoodData good)
    {
        Good = good;
        Head.Show(good);
        int most = MostOf(good);
        (Count.Least, Count.Most, Count.Reach) = (Math.Min(1, most), most, Affordable(good));
        ShowTotal();
    }

    /// <summary>Sells as many as are chosen, and closes the panel.</summary>
    protected void Buy(Action? bought = null)
    {
        ShopGoodManager.Instance.AskToBuy(Good, Count.Value, bought + Close, quit: Close);

        void Close()
        {
            if (this.Exists())
                Node.Destroy();
        }
    }

    /// <summary>How many may be chosen.</summary>
    protected virtual int MostOf(GoodData good) => MostAtOnce;

    protected virtual void ShowTotal() => Price.SetPrice(Good, Count.Value);

    protected override void OnCreated()
    {
        Count.Changed.Add(_ => ShowTotal());
        // A new day may bring other prices and stock while the player counts.
        this.Observe(ShopGoodManager.CategoryChanged, () => Offer(ShopGoodManager.Instance.GetGoodData(Good.GoodId) ?? Good));
    }
}
