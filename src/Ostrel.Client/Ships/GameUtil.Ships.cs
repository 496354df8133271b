using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Gear;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <remarks>This part has the rules for ships.</remarks>
public static partial class GameUtil
{
    /// <summary>Makes a ship the one with which the player goes out.</summary>
    /// <param name="callback">Runs once the server knows; not when it refuses.</param>
    public static void EquipShip(long shipId, Action? callback)
    {
        if (shipId == UserData.Instance.EquipedShipId)
        {
            callback?.Invoke();
            return;
        }
        Commands.Player.SetEquipedShip.Ask(
            shipId,
            _ =>
            {
                UserData.Instance.SetEquipedShipId(shipId);
                callback?.Invoke();
            }
        );
    }

    /// <summary>Buys a ship. A player who can't have her is told why.</summary>
    /// <param name="priceCount">What she costs him, with any discount.</param>
    public static void BuyShip(long shipProtoId, long priceCount, Action? OnBuy) =>
        new ShipPurchase(GameDataManager.ShareManager.AllShipProtosDic[shipProtoId], OnBuy).Start(priceCount);

    public static bool ShipHasResearched(long shipProtoId) => UserData.Instance.GetItem(shipProtoId) > 0;

    /// <summary>A ship on which everything is researched, and also every ship that follows from her.</summary>
    public static bool IsEliteShip(PlayerShip? playerShip)
    {
        if (playerShip is not { Status: ShipStatus.Normal })
            return false;
        if (playerShip.ExpiredAt != 0 && playerShip.ExpiredAt < OnlineManager.ServerNowTimestamp)
            return false;
        GameDataManager tables = GameDataManager.ShareManager;
        if (tables.GetShipProto(playerShip.PiShipId) is not { } type)
            return false;

        HashSet<long> known = [.. type.DefualtEquipItemList.Select(item => item.Id)];
        known.UnionWith(playerShip.Components?.ResearchedComponents.Select(component => component.ComponentId) ?? []);
        return type.CanEquipItemList.TrueForAll(item => known.Contains(item.Id))
            && tables.AllShipProtos.Where(Follows).All(ship => UserData.Instance.GetResearchedPlayerShip(ship.ShipProtoId) is not null);

        bool Follows(ShipProto ship) => ship.PreShipProtos.Contains(type);
    }

    /// <summary>Has the server mark the player's ships as elite.</summary>
    /// <param name="then">Is told whether it did.</param>
    public static void DeclareElite(long[] shipIds, Action<bool>? then = null)
    {
        var request = new Ints();
        request.Values.AddRange(shipIds);
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Player.SetEliteShips,
            request,
            reply =>
            {
                foreach (PlayerShip ship in shipIds.Select(UserData.Instance.GetShip).OfType<PlayerShip>().Where(_ => reply.Success))
                {
                    ship.Elite = true;
                    NotificationCenter.DefaultCenter.PostNotification(ShipTopics.BecameElite);
                }
                then?.Invoke(reply.Success);
            }
        );
    }

    /// <summary>The order in which ships are listed.</summary>
    public static int ShipCompare(ShipProto ship0, ShipProto ship1) => ShipOrder.Instance.Compare(ship0, ship1);

    public static int PlayerShipCompare(PlayerShip ship0, PlayerShip ship1) =>
        ShipCompare(
            GameDataManager.ShareManager.AllShipProtosDic[ship0.PiShipId],
            GameDataManager.ShareManager.AllShipProtosDic[ship1.PiShipId]
        );

    /// <summary>A lent ship is gone: her accessories and her crew are free again.</summary>
    public static void CleanExpiredShipData(PlayerShip playerShip)
    {
        AccessoryManager.CleanExpiredShipAccessory(playerShip);
        SailorManager.Instance.ClearShipDataToSailor(playerShip);
    }
}
