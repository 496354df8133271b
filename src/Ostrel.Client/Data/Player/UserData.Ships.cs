using Orvanta.Common.proto;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Data;

/// <remarks>The player's ships and what is in use on them.</remarks>
public sealed partial class UserData
{
    public int PermanentShipCount => AllShips.Count(static ship => ship.IsPermanent);

    public int AvailableShipCount => AllShips.Count(ship => ship.Status == ShipStatus.Normal);

    /// <summary>The gold that the server takes for the repair of a damaged ship.</summary>
    public int RepairPriceOf(PlayerShip ship) => ShipReserve.RepairPrice(ship, AllShips, GetItem("gold"));

    /// <summary>Lent ships and premium ships need no berth.</summary>
    public int BerthsTaken =>
        AllShips.Count(ship => ship.IsPermanent && GameDataManager.ShareManager.GetShipProto(ship.PiShipId) is { CanBuyByDiamond: false });

    /// <summary>Ships that were lent for a time that is over.</summary>
    public IEnumerable<PlayerShip> ExpiredShips => AllShips.Where(HasGone);

    private List<PlayerShip> AllShips => Ships?.Ships ?? [];

    public PlayerShip? GetShip(long shipId)
    {
        foreach (PlayerShip ship in AllShips)
            if (ship.Id == shipId)
                return ship;
        return null;
    }

    /// <summary>The player's ship of a type, while it is his.</summary>
    public PlayerShip? GetShipByProto(long shipProtoId) =>
        AllShips.Find(ship => ship.PiShipId == shipProtoId && ship.Status == ShipStatus.Normal && !HasGone(ship));

    /// <summary>The player's record of a ship type, also of one that is only researched, sold or expired.</summary>
    public PlayerShip? GetResearchedPlayerShip(long shipProtoId) => AllShips.Find(ship => ship.PiShipId == shipProtoId);

    public void UpdatePlayerShip(PlayerShip playerShip) => ShipChanged(Store(playerShip));

    /// <summary>Takes ships that the player has gained or that changed; they move to the end of the list.</summary>
    public void UpdatePlayerShips(PlayerShips playerShips)
    {
        foreach (PlayerShip ship in playerShips.Ships)
            Store(ship).GaindAt = OnlineManager.ServerNowTimestamp;
        InitEquipedAccessoryIdSet();
        if (playerShips.Ships.Count > 0)
            ShipChanged(AllShips[^1]);
    }

    /// <summary>Posts that a ship's record was changed in place.</summary>
    public static void ShipChanged(PlayerShip playerShip) =>
        NotificationCenter.DefaultCenter.Announce(PlayerTopics.ShipRecordChanged, playerShip);

    /// <summary>The component in use in a place; 0 for none.</summary>
    public static long GetPlayerInuseComponentId(PlayerShip? playerShip, long componentType) =>
        playerShip?.Components?.GetInuseComponent(componentType) ?? 0;

    public void InusePlayerShipComponent(PlayerShip playerShip, long componentType, long componentItemId) =>
        (playerShip.Components ??= new PlayerShipComponents()).SetInuseComponent(componentType, componentItemId);

    private static bool HasGone(PlayerShip ship) => ship.ExpiredAt != 0 && ship.ExpiredAt <= OnlineManager.ServerNowTimestamp;

    /// <returns>The player's record of the ship: the same object as before, with its new values.</returns>
    private PlayerShip Store(PlayerShip ship)
    {
        PlayerShip record = GetShip(ship.Id) ?? ship;
        record.Become(ship);
        Ships ??= new PlayerShips();
        Ships.Ships.Remove(record);
        Ships.Ships.Add(record);
        return record;
    }
}
