using Ostrel.Server.Store;

namespace Ostrel.Server.Shop;

/// <summary>A player's purchases for real money, paid or not.</summary>
[SavedAs("Orders")]
public sealed class Orders
{
    public Dictionary<string, Order> All { get; set; } = [];

    public sealed class Order
    {
        public long Good { get; set; }

        public long PlacedAt { get; set; }

        /// <summary>In hundredths, as it was when the order was placed; null in orders of older versions.</summary>
        public long? Price { get; set; }

        public bool IsPaid { get; set; }
    }
}
