using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Ships;

/// <summary>What keeps a ship from her berth.</summary>
public enum ShipLock
{
    None,
    InBattle,
    NeedsRepair,
    OnExpedition,
}

public static class ShipLocks
{
    /// <summary>Of several reasons the one that ends first.</summary>
    public static ShipLock Lock(this PlayerShip? ship) =>
        ship switch
        {
            null => ShipLock.None,
            _ when ship.IsInBattle(OnlineManager.ServerNowTimestamp) => ShipLock.InBattle,
            { RepairGold: > 0 } => ShipLock.NeedsRepair,
            { ExpeditionId: not 0 } => ShipLock.OnExpedition,
            _ => ShipLock.None,
        };

    /// <summary>The key of the text that names the reason; null for a ship that is free.</summary>
    [NameOf("text")]
    public static string? TextKey(this ShipLock reason) =>
        reason switch
        {
            ShipLock.InBattle => "ShipInBattle",
            ShipLock.NeedsRepair => "ShipNeedRepair",
            ShipLock.OnExpedition => "ShipInExpedition",
            _ => null,
        };
}
