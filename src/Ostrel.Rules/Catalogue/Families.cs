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
