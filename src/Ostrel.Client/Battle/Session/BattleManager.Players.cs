/*
 * Keeps the roster in three collections that must agree: a dictionary for lookup by id, a list in
 * order of registration, and the report. Register fills all three. A match replaces the whole
 * roster through AddPvpBattlePlayers, while a local battle adds players one at a time through
 * AddBattleReportItem, which also answers callbacks that came too early. Questions about sides
 * compare the alliances found in the dictionary.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>The players of the battle and their sides. People have ids from 1 on, robots below 1.</remarks>
public sealed partial class BattleManager
{
    private readonly BattleReport _report = new();
    /// <summary>
    /// Passed to each player's data as AllChannelPlayers, and walked by index in ProcessPVEBuff,
    /// since it may grow during that loop.
    /// </summary>
    private readonly List<PlayerBattleData> _players = [];
    /// <summary>
    /// One combined delegate for each player id; it is taken out when the player is registered, so
    /// a callback runs once.
    /// </summary>
    private readonly Dictionary<long, Action<BattleReportItem>> _waitingForPlayer = [];

    public Dictionary<long, PlayerBattleData> PlayerBattleDatas { get; } = [];

    /// <summary>A player of a local battle was registered.</summary>
    public Signal OnBattleReportAdd { get; } = new();

    public static long GetBattleReportItemItem(BattleReportItem item, string keyname)
    {
        // Items are stored by id, so the key name is resolved first. The result is 0 both for an
        // unknown key, which is logged, and for an item that the player does not hold.
        if (ItemManager.ItemDictionaryByKey.TryGetValue(keyname, out Rules.Catalogue.Item? definition))
            return item.PlayerItems?.Items.Find(entry => entry.Id == definition.Id)?.Value ?? 0;
        Log.Default.ErrorFormat("GetBattleReportItemItem keyname {0} not found", keyname);
        return 0;
    }

    public static void UpdateBattleReportItemItem(BattleReportItem item, PlayerItems? playerItems)
    {
        foreach (PlayerItem added in playerItems?.Items ?? [])
        {
            List<PlayerItem> held = (item.PlayerItems ??= new()).Items;
            // Amounts merge by id: 3 held and 2 added make 5. An item not held yet goes in as the
            // passed object itself, so later additions change that object too.
            if (held.Find(entry => entry.Id == added.Id) is { } known)
                known.Value += added.Value;
            else
                held.Add(added);
        }
    }

    /// <summary>Adds one of a statistic's item to the report of a player.</summary>
    public void CountInReport(long playerId, [ItemKey] string item)
    {
        // Builds a new item for each count, because the report may keep the object and add to it.
        // A player without a report item is skipped.
        if (FindReportItem(playerId) is { } entry)
            UpdateBattleReportItemItem(
                entry,
                new()
                {
                    Items =
                    {
                        new() { Id = ItemManager.ItemDictionaryByKey[item].Id, Value = 1 },
                    },
                }
            );
    }

    public void AddPvpBattlePlayers(IEnumerable<BattlePlayer> players)
    {
        PlayerBattleDatas.Clear();
        _players.Clear();
        _report.Items.Clear();
        foreach (BattlePlayer player in players)
        {
            // A player without a seat gets alliance 0, which is also what GetPlayerAlliance
            // answers for an unknown player.
            PlayerBattleData data = Register(
                new BattleReportItem
                {
                    PlayerId = player.Id,
                    Name = DisplayName(player.Id, player.Name),
                    Nation = player.Nation,
                    Alliance = player.Seat?.Alliance ?? 0,
                    BattleRobotId = player.BattleRobotId,
                    BattlePlayerShip = player.BattlePlayerShip,
                }
            );
            data.PlayerVipLevel = UserData.Instance.GetCurrentPlayerVipLevel(player.VipExperience);
            data.Merit = player.Merit;
            data.ShipData.InitSailorData();
            if (GameDataManager.ShareManager.GetShipProto(data.ShipData.PiShipId) is { } type)
                ShipPrefab.BuildAhead(Engine, type.KeyName, data.ShipData.ShipData);
        }
    }

    /// <summary>Registers a player of a local battle; a second registration replaces the first.</summary>
    public void AddBattleReportItem(BattleReportItem item)
    {
        // The earlier entry must leave the list and the report as well. Otherwise FindReportItem
        // would still return the old item, and counts over the list would include the player
        // twice.
        if (PlayerBattleDatas.Remove(item.PlayerId, out PlayerBattleData? earlier))
        {
            Log.Default.WarnFormat("duplicate battle player report item of player {0}", item.PlayerId);
            _players.Remove(earlier);
            _report.Items.RemoveAll(known => known.PlayerId == item.PlayerId);
        }
        Register(item);
        // Runs after Register, so that a callback can already look the player up, and before the
        // signal.
        if (_waitingForPlayer.Remove(item.PlayerId, out Action<BattleReportItem>? waiting))
            waiting(item);
        OnBattleReportAdd.Raise();
    }

    /// <summary>Logs an error for an unknown player.</summary>
    public PlayerBattleData? GetPlayerBattleData(long playerId)
    {
        // Use this where a missing player is an error; the lookups below that read the dictionary
        // directly answer with a default and log nothing.
        if (PlayerBattleDatas.TryGetValue(playerId, out PlayerBattleData? data))
            return data;
        Log.Default.ErrorFormat("Get battle data error! Can't find player: {0} 's playerbattleData", playerId);
        return null;
    }

    public long GetPlayerVIPLevel(long playerId) => GetPlayerBattleData(playerId)?.PlayerVipLevel ?? 0;

    /// <summary>
    /// Hands out the live report, not a copy. Adding or removing items here would bypass the
    /// dictionary and the list.
    /// </summary>
    public BattleReport UnsafeGetReport() => _report;

    public BattleReportItem? FindReportItem(long playerId)
    {
        foreach (BattleReportItem item in _report.Items)
            if (item.PlayerId == playerId)
                return item;
        return null;
    }

    /// <summary>Calls back at once, or when the player is registered.</summary>
    public void GetPlayerBattleReportItem(long playerId, Action<BattleReportItem> callback)
    {
        // Callbacks for the same missing player are chained and later run in the order they were
        // added.
        if (FindReportItem(playerId) is { } item)
            callback(item);
        else
            _waitingForPlayer[playerId] = _waitingForPlayer.GetValueOrDefault(playerId) + callback;
    }

    public BattlePlayerShip? GetPlayerBattlePlayerShip(long playerId) => FindReportItem(playerId)?.BattlePlayerShip;

    public string GetPlayerName(long playerId) => PlayerBattleDatas.GetValueOrDefault(playerId)?.PlayerName ?? "player";

    public double GetShipPropertyValue(long playerId, long propertyId) =>
        PlayerBattleDatas.GetValueOrDefault(playerId)?.ShipData.GetProertyValue(propertyId) ?? 0;

    public bool IsMyShipSunk() => PlayerBattleDatas.GetValueOrDefault(LocalPlayerId)?.ShipData.IsSunk == true;

    /// <summary>0 for an unknown player.</summary>
    public long GetPlayerAlliance(long playerId) => PlayerBattleDatas.GetValueOrDefault(playerId)?.Alliance ?? 0;

    /// <summary>
    /// Outside a match the answer is fixed, so it holds even before the local player is registered.
    /// </summary>
    public long GetMyAlliance() => IsMatch ? GetPlayerAlliance(LocalPlayerId) : AlliesCamp;

    public bool IsMyAlliance(long playerId) => IsPlayersTheSameAlliance(LocalPlayerId, playerId);

    /// <summary>
    /// Both players must be registered: an unknown id is on nobody's side, not even its own. A
    /// torpedo whose owner has no entry is therefore marked as an enemy's.
    /// </summary>
    public bool IsPlayersTheSameAlliance(long a, long b) =>
        PlayerBattleDatas.TryGetValue(a, out PlayerBattleData? first)
        && PlayerBattleDatas.TryGetValue(b, out PlayerBattleData? second)
        && first.Alliance == second.Alliance;

    /// <summary>A robot's name is a text key.</summary>
    private static string DisplayName(long playerId, string? name) =>
        playerId < 1 ? GameDataManager.ShareManager.GetLocalizedString(name ?? "") : name ?? "";

    private PlayerBattleData Register(BattleReportItem item)
    {
        // Throws before any collection is touched, so a player without a ship is never half
        // registered.
        BattlePlayerShip ship = item.BattlePlayerShip ?? throw new ArgumentException($"Player {item.PlayerId} has no ship");
        string type = GameDataManager.ShareManager.GetShipProto(ship.PlayerShip!.PiShipId)?.ShipType ?? "";
        var data = new PlayerBattleData
        {
            ShipData = new PlayerShipData(Rules, ship, type, item.PlayerId),
            PlayerName = DisplayName(item.PlayerId, item.Name),
            Alliance = item.Alliance,
            ItemData = new PlayerItemData(Rules.Tables.Items, ship.PlayerShip.ConsumeSlots),
            AllChannelPlayers = _players,
        };
        // Only the dictionary overwrites an existing id; the list and the report would hold it
        // twice. Callers clear or remove the earlier entry first.
        _report.Items.Add(item);
        _players.Add(data);
        return PlayerBattleDatas[item.PlayerId] = data;
    }
}
