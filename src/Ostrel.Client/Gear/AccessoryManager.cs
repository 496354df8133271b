using Orvanta.Common.proto;

namespace Ostrel.Client.Gear;

/// <summary>What the player does with his accessories.</summary>
public static class AccessoryManager
{
    /// <summary>The ship is gone: what was fitted to her is in store again.</summary>
    public static void CleanExpiredShipAccessory(PlayerShip playerShip)
    {
        foreach (PlayerShipAccessory seat in playerShip.Accessories)
        {
            if (seat.Accessory is { } fitted)
                UserData.Instance.RemoveEquipedAccessoryId(fitted.Id);
            seat.Accessory = null;
        }
    }
}
