/*
 * Decides whether a ship counts as elite from the player's record of her, the ship tables and the
 * player's other ships; cheap checks on the record come first.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <remarks>Which ships are elite.</remarks>
public static partial class GameUtil
{
    /// <summary>A ship on which everything is researched, and also every ship that follows from her.</summary>
    public static bool IsEliteShip(PlayerShip? playerShip)
    {
        if (playerShip is not { Status: ShipStatus.Normal })
            return false;
        // An ExpiredAt of 0 means that she never expires.
        if (playerShip.ExpiredAt != 0 && playerShip.ExpiredAt < OnlineManager.ServerNowTimestamp)
            return false;
        GameDataManager tables = GameDataManager.ShareManager;
        if (tables.GetShipProto(playerShip.PiShipId) is not { } type)
            return false;

        // Default equipment counts as known without research.
        HashSet<long> known = [.. type.DefualtEquipItemList.Select(item => item.Id)];
        known.UnionWith(playerShip.Components?.ResearchedComponents.Select(component => component.ComponentId) ?? []);
        // Both tests pass on an empty list, so a ship that no other follows needs only her
        // components.
        return type.CanEquipItemList.TrueForAll(item => known.Contains(item.Id))
            && tables.AllShipProtos.Where(Follows).All(ship => UserData.Instance.GetResearchedPlayerShip(ship.ShipProtoId) is not null);

        bool Follows(ShipProto ship) => ship.PreShipProtos.Contains(type);
    }
}
