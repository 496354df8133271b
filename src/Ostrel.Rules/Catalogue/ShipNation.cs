namespace Ostrel.Rules.Catalogue;

/// <summary>A nation whose ships are in the game.</summary>
public sealed class ShipNation
{
    public long Id { get; init; }

    /// <summary>A code such as "US".</summary>
    public string KeyName { get; init; } = "";

    /// <summary>Key of the name's text.</summary>
    public string In18nName { get; init; } = "";

    internal static ShipNation Read(IRow row) =>
        new()
        {
            Id = row.GetInt("Id"),
            KeyName = row.Text("KeyName"),
            In18nName = row.Text("Name"),
        };
}
