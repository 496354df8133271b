using Ostrel.Server.Store;

namespace Ostrel.Server.Shop;

/// <summary>How often a player has bought what, and what his random shop shows.</summary>
[SavedAs("Purchases")]
public sealed class Purchases
{
    public Dictionary<long, Purchase> Goods { get; set; } = [];

    public List<long> RandomGoods { get; set; } = [];

    public long RandomDrawnAt { get; set; }

    public int Refreshes { get; set; }

    public sealed class Purchase
    {
        public long Count { get; set; }

        public long At { get; set; }
    }
}
