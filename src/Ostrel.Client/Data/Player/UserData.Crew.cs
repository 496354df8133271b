using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>The player's sailors and accessories.</remarks>
public sealed partial class UserData
{
    private readonly HashSet<long> _equipedAccessoryIds = [];

    /// <summary>The player's sailors by their ids.</summary>
    public Dictionary<long, PlayerSailor> PlayerSailors { get; } = [];

    /// <summary>Those of the day on which the last was given; null from a server that doesn't tell.</summary>
    public SailorLessons? SailorLessons { get; set; }

    public void SetPlayerSailors(IEnumerable<PlayerSailor> playerSailors)
    {
        PlayerSailors.Clear();
        foreach (PlayerSailor sailor in playerSailors)
            PlayerSailors[sailor.PlayerSailorId] = sailor;
    }

    /// <summary>Takes sailors that are new or that changed, and stations them where they sit now.</summary>
    public void UpdatePlayerSailors(PlayerSailors changed)
    {
        var stations = new CrewStations(this);
        foreach (PlayerSailor sailor in changed.Sailors)
            stations.Merge(sailor);
    }

    /// <summary>Gives back the lent sailors whose time has run out, except those that still sit on a ship.</summary>
    /// <returns>How many there are.</returns>
    public int DeleteUnusedExpiredSailors()
    {
        var request = new SailorRecoverRequest();
        request.SailorIds.AddRange(
            PlayerSailors
                .Values.Where(sailor => sailor.EquippedShipId == 0 && HasExpired(sailor.Attributes))
                .Select(sailor => sailor.PlayerSailorId)
        );
        if (request.SailorIds.Count > 0)
        {
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
                Commands.Sailor.SailorRecover,
                request,
                reply =>
                {
                    if (!reply.Success)
                        return;
                    request.SailorIds.ForEach(id => PlayerSailors.Remove(id));
                    NotificationCenter.DefaultCenter.Announce(PlayerTopics.SailorsChanged);
                }
            );
        }
        return request.SailorIds.Count;
    }

    /// <summary>The ids of the accessories that the player has received and not yet looked at.</summary>
    public HashSet<long> NewAccessoryIds { get; } = [];

    /// <summary>Adds an accessory and marks it as new, unless the player has it already.</summary>
    public void ReceiveAccessory(PlayerAccessory accessory)
    {
        List<PlayerAccessory> held = (PlayerAccessories ??= new PlayerAccessories()).Accessories;
        if (held.Exists(other => other.Id == accessory.Id))
            return;
        held.Add(accessory);
        NewAccessoryIds.Add(accessory.Id);
    }

    /// <summary>Notes which accessories are on ships. The ships then hold the same records of them as the player's list.</summary>
    public void InitEquipedAccessoryIdSet()
    {
        _equipedAccessoryIds.Clear();
        foreach (PlayerShip ship in AllShips)
        foreach (PlayerShipAccessory slot in ship.Accessories)
            if (slot.Accessory is { } accessory)
            {
                _equipedAccessoryIds.Add(accessory.Id);
                slot.Accessory = PlayerAccessories?.Accessories.Find(held => held.Id == accessory.Id) ?? accessory;
            }
    }

    public void AddEquipedAccessoryId(long id) => _equipedAccessoryIds.Add(id);

    public void RemoveEquipedAccessoryId(long id) => _equipedAccessoryIds.Remove(id);

    public bool IsAccessoryEquiped(long id) => _equipedAccessoryIds.Contains(id);

    /// <summary>Gives back the lent accessories whose time has run out, except those that are still on a ship.</summary>
    /// <returns>How many there are.</returns>
    public int DeleteUnusedExpiredAccessories()
    {
        var fitted = AllShips.SelectMany(ship => ship.Accessories).Select(slot => slot.Accessory?.Id).ToHashSet();
        var request = new Ints();
        request.Values.AddRange(GetExpiredRentAccessories().Select(accessory => accessory.Id).Where(id => !fitted.Contains(id)));
        if (request.Values.Count > 0)
        {
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
                Commands.Player.RecoverAccessory,
                request,
                reply =>
                {
                    if (!reply.Success)
                        return;
                    PlayerAccessories?.Accessories.RemoveAll(accessory => request.Values.Contains(accessory.Id));
                    NotificationCenter.DefaultCenter.Announce(PlayerTopics.AccessoriesChanged);
                }
            );
        }
        return request.Values.Count;
    }
}

public static class PlayerSailorExtension
{
    /// <summary>The level that the sailor's experience gives; the record's own level may be old.</summary>
    public static int Level(PlayerSailor sailor) => GameTables.Rules.Sailors.GetSailorLevel(sailor.Experience);
}
