namespace Ostrel.Client.Boxes;

/// <summary>What the views of the crate window ask of it.</summary>
public static class BoxTopics
{
    /// <summary>With the id of a held crate.</summary>
    public const string ShowOpenTip = "ShowOpenSupplyBoxTip";

    /// <summary>With the id of a good.</summary>
    public const string ShowBuyTip = "ShowBuySupplyBoxTip";

    /// <summary>With the chosen nation or null, and the count.</summary>
    public const string Open = "ClickSupplyBoxTipToOpen";

    /// <summary>With the id of the item that the player wants from a choice crate.</summary>
    public const string SelectItem = "SelectOptionalPackageItem";
}
