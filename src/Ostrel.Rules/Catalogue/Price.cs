namespace Ostrel.Rules.Catalogue;

/// <summary>An amount of one item that something costs.</summary>
public sealed class Price
{
    public long Id { get; init; }

    public long BundleId { get; init; }

    /// <summary>The type, while it is one of the five that stand for a state of the thing sold.</summary>
    public int StatusTypeid { get; private set; }

    public long TypeId
    {
        get;
        set
        {
            field = value;
            if (value is >= 1 and <= 5)
                StatusTypeid = (int)value;
        }
    }

    /// <summary>The item paid with.</summary>
    public long ItemId { get; init; }

    public long PriceValue { get; init; }

    /// <summary>Key name of the type, such as "normal" or "snap".</summary>
    public string PriceType { get; init; } = "";

    /// <summary>Key name of the currency paid with; empty for any other item.</summary>
    public string PriceCurrency =>
        ItemId switch
        {
            FixedItemIds.Gold => "gold",
            FixedItemIds.Diamond => "diamond",
            FixedItemIds.Point => "point",
            FixedItemIds.Crystal => "crystal",
            FixedItemIds.PrecisionParts => "precision_parts",
            _ => "",
        };

    internal static Price Read(IRow row) =>
        new()
        {
            Id = row.GetInt("Id"),
            BundleId = row.GetInt("BundleId"),
            TypeId = row.GetInt("TypeId"),
            ItemId = row.GetInt("ItemId"),
            PriceValue = row.GetInt("PriceValue"),
            PriceType = row.Text("PriceType"),
        };
}

/// <summary>The prices of one thing.</summary>
public sealed class Bundle
{
    public long Id { get; init; }

    public string KeyName { get; init; } = "";

    public string Name { get; init; } = "";

    public List<Price> Prices { get; } = [];

    internal static Bundle Read(IRow row) =>
        new()
        {
            Id = row.GetInt("Id"),
            KeyName = row.Text("KeyName"),
            Name = row.Text("Name"),
        };
}

/// <summary>Items whose ids the game's rules fix; all others are found by their key names.</summary>
public static class FixedItemIds
{
    public const long Gold = 11;
    public const long Diamond = 12;
    public const long Point = 26;
    public const long Crystal = 28;
    public const long PrecisionParts = 47;
    public const long CommonPart = 310001;

    /// <summary>A sailor's item has the sailor's id above this one.</summary>
    public const long FirstSailor = 80000;
}
