using Keel;
using Ostrel.Client.Data;

namespace Ostrel.Client.Shop;

/// <summary>A panel in which the player chooses how many of a good he wants, and sees what they cost.</summary>
public abstract class CountedPurchase : Component
{
    public GoodHead Head = null!;
    public CountChooser Count = null!;
    public PriceLabel Price = null!;

    protected GoodData Good { get; private set; } = null!;

    /// <summary>How many the player can pay.</summary>
    protected static int Affordable(GoodData good) => good.GetPrice() < 1
        ? 0
        : (int)Math.Min(int.MaxValue, UserData.Instance.GetItem(good.GetCurrency()) / (long)good.GetPrice());

    protected void Offer(GoodData good, int least, int most)
    {
        Good = good;
        Head.Show(good);
        (Count.Least, Count.Most, Count.Value) = (least, most, least);
        ShowTotal();
    }

    protected virtual void ShowTotal() => Price.SetPrice(Good, Count.Value);

    protected override void OnCreated() => Count.Changed.Add(_ => ShowTotal());
}
