using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>Fills the player's state at the login. It raises no events: no screen shows the player yet.</remarks>
public sealed partial class UserData
{
    /// <summary>Fills a new state from the server's answer to the login.</summary>
    /// <exception cref="ProtoException">A part cannot be read. The state is of no use then.</exception>
    public void Fill(PlayerAuthResponse response)
    {
        Take(response);
        InitBagItems();
    }

    /// <summary>
    /// Takes the state anew when the player comes back to a running session: what was pushed to him meanwhile is lost. What is
    /// missing stays as it is.
    /// </summary>
    public void Refresh(RecheckSessionResponse response)
    {
        PlayerItems? before = PlayerItems;
        if (response.State is { } state)
        {
            var known = (PlayerAccessories?.Accessories ?? []).Select(accessory => accessory.Id).ToHashSet();
            Take(state);
            NewAccessoryIds.UnionWith(PlayerAccessories!.Accessories.Select(accessory => accessory.Id).Where(id => !known.Contains(id)));
        }
        else if (response.PlayerShip is { } ship)
            UpdatePlayerShip(ship);
        PlayerItems = response.PlayerItems ?? PlayerItems;
        RefreshBagItems();
        AnnounceChanges(before);
    }

    /// <summary>Items may have come and gone without a push.</summary>
    private void AnnounceChanges(PlayerItems? before)
    {
        PlayerItem[] items = [.. before?.Items ?? [], .. PlayerItems?.Items ?? []];
        foreach (long id in items.Select(static item => item.Id).Distinct())
            if (GetItem(id) - (Find(before, id)?.Value ?? 0) is not 0 and var change)
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.ItemChanged, id, change);
    }

    private void Take(PlayerAuthResponse response)
    {
        PlayerAchievesInfo = Decode<PlayerAchievements>(response.PlayerAchievements);
        Info = Decode<PlayerInfo>(response.PlayerInfo);
        Fuel = Decode<PlayerFuel>(response.PlayerFuel);
        PlayerItems = Decode<PlayerItems>(response.PlayerItems);
        PlayerShips ships = Decode<PlayerShips>(response.PlayerShips);
        KeepHeld(ships.Ships, Ships?.Ships, ship => ship.Id);
        Ships = ships;
        PlayerAccessories accessories = Decode<PlayerAccessories>(response.PlayerAccessories);
        KeepHeld(accessories.Accessories, PlayerAccessories?.Accessories, accessory => accessory.Id);
        PlayerAccessories = accessories;
        RechargeRebateData = Decode<RechargeRebate>(response.RechargeRebaseInfo);
        RechargeRebateRecord = Decode<List<string>>(response.RechargeRebaseMessages);
        OpenPackageTimes = Decode<List<OpenPackageInfo>>(response.OpenPackageTimes);
        Researches = Decode<PlayerResearches>(response.PlayerResearches);
        VIPInfo = Decode<PlayerVIP>(response.PlayerVIP);
        Accounts = Decode<PlayerAccounts>(response.PlayerAccounts);
        CurrentNotice = Decode<Notice>(response.CurrentNotice);
        PlayerActivitys = Decode<PlayerActivitys>(response.PlayerActivitys).Activities;
        ItemEffects = Decode<PlayerItemEffects>(response.PlayerItemEffects).ItemEffects;
        PlayerDayPvpInfo = Decode<PlayerDayPvpInfo>(response.PlayerDayPvp);
        UsedInviteCode = response.UsedInviteCode;

        // The tables may lack a ship that the server's newer ones have: nothing could be shown of it.
        Ships.Ships.RemoveAll(ship => !GameTables.Catalogue.ShipsById.ContainsKey(ship.PiShipId));
        List<PlayerSailor> sailors = Decode<PlayerSailors>(response.PlayerSailors).Sailors;
        KeepHeld(sailors, PlayerSailors.Values, sailor => sailor.PlayerSailorId);
        SetPlayerSailors(sailors);
        SailorLessons = response.SailorLessons;
        InitEquipedAccessoryIdSet();
    }

    /// <summary>Screens may hold a record for long: it stays the same object, with its new values.</summary>
    private static void KeepHeld<T>(List<T> records, IEnumerable<T>? held, Func<T, long> id)
        where T : WireMessage
    {
        var heldById = (held ?? []).ToDictionary(id);
        for (int i = 0; i < records.Count; i++)
            if (heldById.TryGetValue(id(records[i]), out T? record))
            {
                record.Become(records[i]);
                records[i] = record;
            }
    }

    private static T Decode<T>(byte[]? bytes) => Protobuf.Deserialize<T>(bytes);
}
