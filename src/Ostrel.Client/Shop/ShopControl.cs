namespace Ostrel.Client.Shop;

/// <summary>Where the shop opens the next time. Set it, then change to the shop's menu.</summary>
public static class ShopControl
{
    /// <summary>The key name of a category; empty for the first.</summary>
    public static string LeftTagName { get; set; } = "";

    /// <summary>The id of a good; empty for none.</summary>
    public static string FocusGoodId { get; set; } = "";
}
