namespace Ostrel.Rules.Catalogue;

/// <summary>A measure of ships, such as durability.</summary>
public sealed class ShipProperty
{
    public long Id { get; init; }

    public string KeyName { get; init; } = "";

    /// <summary>Key of the name's text.</summary>
    public string NameKey { get; init; } = "";

    public string Unit { get; init; } = "";

    public int Order { get; init; }

    public string Detail { get; init; } = "";

    /// <summary>The largest value that any ship reaches; full bars stand for it.</summary>
    public float MaxValue { get; init; }

    /// <summary>What one unit adds to a ship's rating. Below 0 a smaller value is the better one.</summary>
    public double CapacityFactor { get; init; }

    /// <summary>Above 0 for a property that is neither shown nor rated.</summary>
    public long Hide { get; init; }

    internal static ShipProperty Read(IRow row) =>
        new()
        {
            Id = row.GetInt("Id"),
            KeyName = row.Text("KeyName"),
            NameKey = row.Text("NameKey"),
            Unit = row.Text("Unit"),
            Order = (int)row.GetInt("Order"),
            Detail = row.Text("Detail"),
            MaxValue = (float)row.GetDouble("MaxValue"),
            CapacityFactor = row.GetDouble("CapacityFactor"),
            Hide = row.GetInt("Hide"),
        };
}

/// <summary>What a component gives to one property of its ship.</summary>
public sealed record ComponentProperty(ShipProperty Property, long ItemId, double Value)
{
    public long ShipPropertyId => Property.Id;

    public string KeyName => Property.KeyName;
}

/// <summary>A change of one ship property by a skin, an accessory or a sailor.</summary>
public sealed record ShipPropertyModifier
{
    public const string Ratio = "ratio";
    public const string Numerical = "numerical";

    public long Id { get; init; }

    public long TargetId { get; init; }

    /// <summary>"ratio" for a share of the ship's own value; anything else is an amount.</summary>
    public string Type { get; init; } = "";

    public long ShipPropertyId { get; init; }

    public double Value { get; init; }

    public bool IsRatio => Type == Ratio;
}

/// <summary>The most that any skin adds to a ship property.</summary>
public sealed record Addition(ShipProperty Property, string Type, float Value)
{
    public long ShipPropertyId => Property.Id;

    public string KeyName => Property.KeyName;
}
