using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <remarks>Counts of items. Everything that is counted is an item: currencies, experience, skins, boxes.</remarks>
public sealed partial class UserData
{
    private const string EquippedShip = "equiped_ship_id";

    /// <summary>The boxes and crates that the player keeps: their counts by item id.</summary>
    public IReadOnlyDictionary<long, long> mBagItems => Bag.Counts;

    public long PlayerExperience => GetItem("experience");

    public long PlayerLevel => GameDataManager.ShareManager.GetCurrentRank(PlayerExperience).Level;

    public long BattleExperience => GetItem("battle_experience");

    /// <summary>The player's current ship; the first one when that is gone, 0 without ships.</summary>
    public long EquipedShipId => (GetShip(GetItem(EquippedShip)) ?? Ships?.Ships.FirstOrDefault())?.Id ?? 0;

    private SupplyBag Bag => field ??= new SupplyBag(Engine.Current.Preferences);

    /// <summary>How many of an item a list holds, by its key name. Merit is the season's, whatever the list.</summary>
    public static long GetItem(PlayerItems? playerItems, [ItemKey] string keyname, long def = 0)
    {
        if (keyname == "merit")
            return Instance.SeasonInfo?.SeasonData?.Merit ?? def;
        return ItemId.Get(keyname) is not 0 and var id ? Find(playerItems, id)?.Value ?? def : def;
    }

    public static long SumItems(PlayerItems? playerItems, IEnumerable<string> keynames) =>
        keynames.Sum(keyname => GetItem(playerItems, keyname));

    /// <summary>The items of a reward text by their ids.</summary>
    public static Dictionary<long, PlayerItem> ArrayString(string reward) => GameTables.Catalogue.ParseRewards(reward);

    public long GetItem(long itemProtoId, long def = 0) => GetItemData(itemProtoId)?.Value ?? def;

    public long GetItem([ItemKey] string keyname, long def = 0) => GetItem(PlayerItems, keyname, def);

    public PlayerItem? GetItemData(long itemProtoId) => Find(PlayerItems, itemProtoId);

    /// <summary>Counts of all items of a sub-family, also of those that the player lacks.</summary>
    public Dictionary<long, long> GetItemsBySubFamilyKeyName(string subFamilyKeyName) =>
        ItemManager
            .ItemDictionary.Values.Where(item => item.SubFamilie.KeyName == subFamilyKeyName)
            .ToDictionary(item => item.Id, item => GetItem(item.KeyName));

    /// <summary>The player's skins.</summary>
    public Dictionary<long, PlayerItem> GetPlayerPatternItems() =>
        (PlayerItems?.Items ?? []).Where(item => ItemManager.PatternDictionary.ContainsKey(item.Id)).ToDictionary(item => item.Id);

    public long GetCommonPartItemValue() => GetItem("item_310001");

    public long GetPrecisionPartItemValue() => GetItem("precision_parts");

    public long GetRoomCardValue() => GetItem("fleet_room_card");

    /// <summary>The one place where an item gets new values. It notifies the observers when any of them has changed.</summary>
    public void SetItem(long id, long value, long duration, string? attributes)
    {
        if (PlayerItems is not { } items)
            return;
        if (Find(items, id) is not { } item)
            items.Items.Add(item = new PlayerItem { Id = id, Attributes = "" });
        attributes ??= "";
        if (item.Value == value && item.Duration == duration && (item.Attributes ?? "") == attributes)
            return;
        long change = value - item.Value;
        (item.Value, item.Duration, item.Attributes) = (value, duration, attributes);
        RefreshBagItems();
        NotificationCenter.DefaultCenter.Announce(PlayerTopics.ItemChanged, id, change);
    }

    public void SetItem([ItemKey] string keyname, long value, long duration, string? attributes)
    {
        if (ItemId.Get(keyname) is not 0 and var id)
            SetItem(id, value, duration, attributes);
        else
            Log.Default.ErrorFormat("invalid item keyname={0}", keyname);
    }

    public void SetItem(PlayerItem? item)
    {
        if (item is null)
            return;
        SetItem(item.Id, item.Value, item.Duration, item.Attributes);
        // What else the server remembers of it, such as how worn a coat of paint is.
        GetItemData(item.Id)?.ExtraData = item.ExtraData;
    }

    /// <summary>Adds to the player's items without telling anybody: for callers that show the gain themselves.</summary>
    public void IncreaseItem(PlayerItem? playerItem)
    {
        if (playerItem is null)
            return;
        if (playerItem.Id == ItemId.Get("fuel") && Fuel is { } fuel)
            fuel.Value += playerItem.Value;
        else if (GetItemData(playerItem.Id) is { } item)
            item.Value += playerItem.Value;
        else
            PlayerItems?.Items.Add(
                new PlayerItem
                {
                    Id = playerItem.Id,
                    Value = playerItem.Value,
                    Attributes = "",
                }
            );
    }

    public void DecreaseItem(PlayerItem? playerItem)
    {
        if (playerItem is not null && GetItemData(playerItem.Id) is { } item)
            item.Value -= playerItem.Value;
    }

    /// <summary>Against other players, in the modes that are open to everybody.</summary>
    public long BattlesFought => GetItem("regular_battle") + GetItem("ladder_battle");

    /// <summary>On his first evening, which a player who has all guides behind him has had, or who rose by campaigns alone.</summary>
    public bool IsNewcomer => ScreensIntroduced <= 0;

    /// <summary>How many screens may call a player who has not opened them yet: one more after each battle from the fifth on.</summary>
    public long ScreensIntroduced => GetItem("rank") >= 8 || GetItem("newbie_step") == long.MaxValue ? int.MaxValue : BattlesFought - 4;

    public void InitBagItems() => Bag.Fill(PlayerItems?.Items ?? []);

    public bool IsUnseenBagItem(long itemId) => Bag.Unseen.Contains(itemId);

    public void SeeBagItem(long itemId) => Bag.See(itemId);

    public void RefreshBagItems() => Bag.Refresh(PlayerItems?.Items ?? []);

    public void SetEquipedShipId(long value)
    {
        if (value == 0 || GetShip(value) is not { } ship)
        {
            Log.Default.WarnFormat("invalid {0} for equiped_ship_id", value);
            return;
        }
        SetItem(EquippedShip, ship.Id, 0, ship.Attributes);
    }

    /// <summary>The player's season pass while it is on offer; it can be used for a week after its end.</summary>
    public PlayerItem? GetValidPlayerSeasonPass(long seasonPassItemID) =>
        GetPlayerAllSeasonPass().Find(pass => pass.Id == seasonPassItemID);

    public List<PlayerItem> GetPlayerAllSeasonPass() =>
        [
            .. ItemManager
                .GetVaildSeasonPassConfigs()
                .Select(pass => GetItemData(pass.SeasonPassItemID))
                .OfType<PlayerItem>()
                .Where(pass => pass.LeaseExpirationTime > _deviceTime.GetLocalNow().DateTime.AddDays(-SeasonPassProto.DaysOfGrace)),
        ];

    /// <summary>How many points of a season pass the player has.</summary>
    public long GetSeasonPassPoint(long seasonPassItemID) =>
        ItemManager.GetItemProto(seasonPassItemID) is { } pass ? GetItem($"season_pass_point_{pass.SeasonPassNumber}") : 0;

    private static PlayerItem? Find(PlayerItems? items, long id)
    {
        foreach (PlayerItem item in items?.Items ?? [])
            if (item.Id == id)
                return item;
        return null;
    }
}
