using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <remarks>What the player has researched, and what he can research next.</remarks>
public sealed partial class UserData
{
    /// <summary>Whether a component is researched on a ship; one that a season pass lends only while it does.</summary>
    public static bool HasComponent(PlayerShip? playerShip, long itemPorotoId) =>
        playerShip?.Components?.ResearchedComponents.Find(component => component.ComponentId == itemPorotoId) is { } component
        && !Rental.HasExpired(component.Attributes, Instance._deviceTime);

    /// <summary>Whether all that comes before a component in the ship's research tree is researched.</summary>
    public static bool HasPreComponentItem(PlayerShip? playerShip, long itemProtoId) =>
        playerShip is not null
        && ItemManager.GetItemProto(itemProtoId) is { } item
        && item.PreComponentItems(playerShip.PiShipId).All(earlier => HasComponent(playerShip, earlier.Id));

    public static bool CanResearchShip(long shipProtoId) =>
        GameDataManager.ShareManager.GetShipProto(shipProtoId) is { } ship
        && ship.UnlockInfos.TrueForAll(info =>
            HasComponent(Instance.GetResearchedPlayerShip(info.UnlockByShipProtoId), info.UnlockByItemId)
        );

    /// <summary>Whether the player can put a better component on the ship right now.</summary>
    public static bool HasBetterComponent(PlayerShip? playerShip) =>
        playerShip is not null
        && GameDataManager.ShareManager.GetShipProto(playerShip.PiShipId) is { } type
        && ItemManager.GetShipComponentTypes(type.ShipTypeFamily.Id).Any(place => HasBetterComponentBySubFamily(playerShip, place));

    public static bool HasBetterComponentBySubFamily(PlayerShip? playership, SubFamily family) =>
        playership is not null
        && ItemManager.GetItemProto(GetPlayerInuseComponentId(playership, family.Id)) is { } inUse
        && GameDataManager
            .ShareManager.GetShipProto(playership.PiShipId)!
            .CanEquipItemList.Exists(item =>
                item.SubFamilie == family
                && item.QualityId > inUse.QualityId
                && HasComponent(playership, item.Id)
                && ItemManager.CanExchangeItem(item.Id)
            );

    public PlayerResearch? GetPlayerResearch(ResearchType type, long itemId) =>
        Researches?.Researches.Find(research => research.Type == type && research.ItemId == itemId);

    public void RemoveResearchById(long id)
    {
        if (GetResearchIndex(id) is >= 0 and var index)
            Researches!.Researches.RemoveAt(index);
    }

    private int GetResearchIndex(long id) => Researches?.Researches.FindIndex(research => research.Id == id) ?? -1;
}
