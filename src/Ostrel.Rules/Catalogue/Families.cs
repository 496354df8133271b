namespace Ostrel.Rules.Catalogue;

/// <summary>A large group of items, such as ships or components.</summary>
public sealed class Family
{
    public long Id { get; init; }

    public long Order { get; init; }

    public string KeyName { get; init; } = "";

    /// <summary>Key of the name's text.</summary>
    public string Name { get; init; } = "";

    public List<SubFamily> SublFamilies { get; } = [];

    internal static Family Read(IRow row) =>
        new()
        {
            Id = row.GetInt("Id"),
            Order = row.GetInt("Order"),
            KeyName = row.Text("KeyName"),
            Name = row.Text("Name"),
        };
}

/// <summary>What an item is: each item belongs to one sub-family. A component's tells the place on the ship that it takes.</summary>
public sealed class SubFamily
{
    public long Id { get; init; }

    public long Order { get; init; }

    public string KeyName { get; init; } = "";

    public string Name { get; init; } = "";

    public long FamilyId => ParentFamily.Id;

    /// <summary>Key of the name's text.</summary>
    public string I18NameKey { get; init; } = "";

    public required Family ParentFamily { get; init; }

    /// <exception cref="ArgumentException">The key name is none of the enumeration's.</exception>
    public SubFamilyKeyName FamilyKeyName => Enum.Parse<SubFamilyKeyName>(KeyName);

    internal static SubFamily Read(IRow row, Family family) =>
        new()
        {
            Id = row.GetInt("Id"),
            Order = row.GetInt("Order"),
            KeyName = row.Text("KeyName"),
            Name = row.Text("Name"),
            I18NameKey = row.Text("I18NameKey"),
            ParentFamily = family,
        };
}

/// <summary>The sub-families by which the item storage sorts.</summary>
public enum SubFamilyKeyName
{
    experience = 0,
    normal = 1,
    statistic = 2,
    etc = 3,
    general = 4,
    body = 5,
    gun = 6,
    torpedo = 7,
    bomb = 8,
    motor = 9,
    radar = 10,
    oxygen = 11,
    detect = 12,
    mine = 13,
    part = 14,
    blueprint = 15,
    material = 16,
    sailor = 17,
    consumable_decoration = 18,
}

/// <summary>The classes of ships, as the sub-families of ship items name them.</summary>
public enum ShipType
{
    cruiser = 0,
    destroyer = 1,
    battleship = 2,
    submarine = 3,
    carrier = 4,
    max = 5,
}
