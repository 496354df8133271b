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
}
