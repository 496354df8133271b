using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>What the tables and the player's state say about one of his accessories.</summary>
public static class OwnedAccessories
{
    extension(PlayerAccessory accessory)
    {
        public Accessory Kind => GameTables.Accessories.KindOf(accessory);

        public long MaxLevel => GameTables.Accessories.GetUpgradeMaxLevel(accessory);

        public bool IsFitted => UserData.Instance.IsAccessoryEquiped(accessory.Id);

        public bool IsExpired => UserData.Instance.HasExpired(accessory.Attributes);

        /// <summary>Only rolled values grow, and rentals stay as they are.</summary>
        public bool IsUpgradeable => accessory.Values.Count > 0 && !accessory.SeasonPassExclusive;
    }

    extension(PlayerShip ship)
    {
        public PlayerAccessory? Fitted(AccessoryType slot) =>
            ship.Accessories.Find(taken => taken.Index == (int)slot)?.Accessory is { PiAccessoryId: not 0 } fitted ? fitted : null;
    }
}
