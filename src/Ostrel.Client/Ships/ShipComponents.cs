using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

public static class ShipComponents
{
    /// <summary>The component in use in each place of a ship.</summary>
    /// <param name="ship">Null for the ship as she is delivered.</param>
    public static List<Item> Fitted(ShipProto type, PlayerShip? ship) =>
        type.DefualtEquipItemList.ConvertAll(first =>
            ItemManager.GetItemProto(UserData.GetPlayerInuseComponentId(ship, first.SubFaimilyId)) ?? first
        );
}
