using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Gear;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <remarks>Rules for ships.</remarks>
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

    /// <summary>Buys a ship, or shows why the player can't have her.</summary>
    /// <param name="priceCount">What she costs him, with any discount.</param>
    public static void BuyShip(long shipProtoId, long priceCount, Action? OnBuy) =>
        new ShipPurchase(GameDataManager.ShareManager.AllShipProtosDic[shipProtoId], OnBuy).Start(priceCount);

    public static bool ShipHasResearched(long shipProtoId) => UserData.Instance.GetItem(shipProtoId) > 0;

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
