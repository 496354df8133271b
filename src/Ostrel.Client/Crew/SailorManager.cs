using Orvanta.Common.proto;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Crew;

/// <summary>What the player can do with his sailors.</summary>
public sealed partial class SailorManager
{
    public static SailorManager Instance => Scope.Login.Get<SailorManager>();

    /// <summary>The sailor in the first seat of a ship.</summary>
    public PlayerSailor? GetFirstSailor(PlayerShip? ship) =>
        ship?.SailorSlots.MinBy(slot => slot.Index) is { } seat
            ? UserData.Instance.PlayerSailors.GetValueOrDefault(seat.PlayerSailorId)
            : null;

    /// <summary>Whether every station of the ship is manned.</summary>
    public bool CheckSailorCaptain(PlayerShip ship) =>
        ship.SailorSlots.Count >= GameDataManager.ShareManager.AllShipProtosDic[ship.PiShipId].SailorStaions.Count;

    public PlayerSailor? GetPlayerShipFirstSailor() => GetFirstSailor(MainSceneData.Instance.CurrentPlayerShip);

    /// <summary>The ship is gone: its crew is ashore.</summary>
    public void ClearShipDataToSailor(PlayerShip ship)
    {
        foreach (var seat in ship.SailorSlots)
            if (UserData.Instance.PlayerSailors.TryGetValue(seat.PlayerSailorId, out var sailor))
                (sailor.EquippedShipId, sailor.EquippedPos) = (0, -1);
        ship.SailorSlots.Clear();
    }
}
