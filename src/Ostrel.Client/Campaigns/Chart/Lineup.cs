using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Client.Social;
using Ostrel.Rules.Campaigns;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Campaigns;

/// <summary>The ships chosen for a campaign battle. The machine remembers each player's last flagship and escort.</summary>
public sealed class Lineup
{
    private const string FlagshipKey = "LastSelectFlagShipId",
        EscortKey = "LastSelectAiShipId";

    public CampaignBattleNodeData_t Battle { get; private set; } = new();

    public PlayerShip? Flagship { get; private set; }

    public PlayerShip? Escort { get; private set; }

    /// <summary>Whose ship is borrowed.</summary>
    public PlayerInfo? Friend { get; private set; }

    /// <summary>The player's ships that may sail, by nation and grade.</summary>
    public List<PlayerShip> GetShipsForSelect() =>
        [
            .. (UserData.Instance.Ships?.Ships ?? [])
                .Where(ship => IsInPort(ship) && Admits(ship.PiShipId))
                .OrderBy(ship => TypeOf(ship).NationId)
                .ThenBy(ship => TypeOf(ship).Stars),
        ];

    /// <summary>The friends whose current ships may sail, resting or not.</summary>
    public List<PlayerInfo> GetFriendShips() => Admitted(FriendManager.Instance.GetFriendsList());

    /// <summary>Those whose current ships may sail.</summary>
    public List<PlayerInfo> Admitted(IEnumerable<PlayerInfo> players) => [.. players.Where(player => Admits(player.PiShipId))];

    /// <summary>
    /// Brings back the remembered ships, and at first the one that lies in port. In place of a flagship that may not sail here comes the one
    /// of the lowest grade.
    /// </summary>
    public void PrepareFor(CampaignBattleNodeData_t battle)
    {
        Battle = battle;
        List<PlayerShip> ships = GetShipsForSelect();
        Flagship = Fit(Remembered(FlagshipKey) ?? UserData.Instance.EquipedShipId) ?? ships.MinBy(ship => TypeOf(ship).Stars);
        Escort = Fit(Remembered(EscortKey));
        if (Escort == Flagship)
            Escort = null;
        if (Friend is not null && !Admits(Friend.PiShipId))
            Friend = null;

        PlayerShip? Fit(long? id) => ships.Find(ship => ship.Id == id);
    }

    /// <summary>Takes the first ships that are free, and the first friend whose ship is not resting.</summary>
    public void FillEmptyPlaces()
    {
        List<PlayerShip> ships = GetShipsForSelect();
        Flagship ??= ships.Find(ship => ship.Id != Escort?.Id);
        Escort ??= ships.Find(ship => ship.Id != Flagship?.Id);
        Friend ??= GetFriendShips().Find(friend => PVEManager.Progress.CooldownOf(friend.Id, OnlineManager.ServerNowTimestamp) == 0);
    }

    /// <summary>Choosing the ship that has the place empties it. A ship that has the other place leaves that.</summary>
    public void ToggleFlagship(PlayerShip ship)
    {
        (Flagship, Escort) = (Flagship?.Id == ship.Id ? null : ship, Escort?.Id == ship.Id ? null : Escort);
        Remember(FlagshipKey, Flagship);
    }

    /// <inheritdoc cref="ToggleFlagship"/>
    public void ToggleEscort(PlayerShip ship)
    {
        (Escort, Flagship) = (Escort?.Id == ship.Id ? null : ship, Flagship?.Id == ship.Id ? null : Flagship);
        Remember(EscortKey, Escort);
    }

    public void ToggleFriend(PlayerInfo friend) => Friend = Friend?.Id == friend.Id ? null : friend;

    public void DropFriend() => Friend = null;

    private static ShipProto TypeOf(PlayerShip ship) => GameTables.Catalogue.ShipsById[ship.PiShipId];

    private static bool IsInPort(PlayerShip ship) =>
        ship is { Status: ShipStatus.Normal, ExpeditionId: 0 }
        && (ship.ExpiredAt == 0 || ship.ExpiredAt > OnlineManager.ServerNowTimestamp)
        && ship.Lock() != ShipLock.InBattle;

    private bool Admits(long typeId) =>
        GameTables.Catalogue.ShipsById.TryGetValue(typeId, out ShipProto? type) && Battle.IsShipTypeMatched(type.ShipType);

    private static long? Remembered(string key) =>
        long.TryParse(Engine.Current.Preferences.GetText(OwnPreferences.Key(key)), out long id) ? id : null;

    private static void Remember(string key, PlayerShip? ship) =>
        Engine.Current.Preferences.Set(OwnPreferences.Key(key), $"{ship?.Id ?? 0}");
}
