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
