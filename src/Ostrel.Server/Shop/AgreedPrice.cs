using Ostrel.Server.World;

namespace Ostrel.Server.Shop;

/// <summary>An event may end while a request is under way, or waits for a link.</summary>
public static class AgreedPrice
{
    /// <param name="agreed">What the player was shown, -1 if it was free; 0 from a client that doesn't tell.</param>
    /// <exception cref="Refusal">He would pay more.</exception>
    public static void Check(long price, long agreed, string refusal = "price_changed")
    {
        if (agreed != 0 && price > Math.Max(0, agreed))
            throw new Refusal(refusal);
    }
}
