namespace Ostrel.Client.Shop;

/// <summary>Events begin and end while the player thinks about a price.</summary>
public static class AgreedPrice
{
    /// <summary>Whether he pays what he was shown. If not, a message says that the price has changed.</summary>
    public static bool Holds(bool isAsShown)
    {
        if (!isAsShown)
            GameUtil.Infor("price_changed");
        return isAsShown;
    }

    /// <summary>The price that he was shown, as requests tell it. There 0 stands for any price, and -1 for what is free.</summary>
    public static long ForRequest(long shown) => shown == 0 ? -1 : shown;
}
