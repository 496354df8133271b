namespace Ostrel.Rules.Catalogue;

/// <summary>A component that a ship can carry.</summary>
public sealed record ItemEquipInfo(long Id, long ShipProtoId, long ItemProtoId, string Status)
{
    /// <summary>The ship has the component from the start.</summary>
    public bool IsInitial => Status == "initial";

    internal static ItemEquipInfo Read(IRow row) =>
        new(row.GetInt("Id"), row.GetInt("ShipProtoId"), row.GetInt("ItemProtoId"), row.Text("Status"));
}

/// <summary>A component that has to be researched before another one of the same ship.</summary>
public sealed record ComponentUnlockInfo(long Id, long ShipProtoId, Item Item, Item UnlockByItem)
{
    public long ItemProtoId => Item.Id;

    public long UnlockByItemId => UnlockByItem.Id;
}

/// <summary>A component of an earlier ship that has to be researched before a ship.</summary>
public sealed record ShipUnlockInfo(ShipProto Ship, ShipProto UnlockByShip, long UnlockByComponentId, long UnlockByItemId)
{
    public long ShipProtoId => Ship.ShipProtoId;

    public long UnlockByShipProtoId => UnlockByShip.ShipProtoId;
}
