using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>This part takes the player's state from the login. No event tells of it: nobody shows the player yet.</remarks>
public sealed partial class UserData
{
    /// <summary>Fills a new state from the server's answer to the login.</summary>
    /// <exception cref="ProtoException">A part cannot be read. The state is of no use then.</exception>
    public void Fill(PlayerAuthResponse response)
    {
        PlayerAchievesInfo = Decode<PlayerAchievements>(response.PlayerAchievements);
        Info = Decode<PlayerInfo>(response.PlayerInfo);
        Fuel = Decode<PlayerFuel>(response.PlayerFuel);
        PlayerItems = Decode<PlayerItems>(response.PlayerItems);
        Ships = Decode<PlayerShips>(response.PlayerShips);
        PlayerAccessories = Decode<PlayerAccessories>(response.PlayerAccessories);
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
        SetPlayerSailors(Decode<PlayerSailors>(response.PlayerSailors).Sailors);
        InitEquipedAccessoryIdSet();
        InitBagItems();
    }

    /// <summary>Takes what the server tells when the player comes back to a running session: what is missing stays as it is.</summary>
    public void Refresh(RecheckSessionResponse response)
    {
        PlayerItems = response.PlayerItems ?? PlayerItems;
        if (response.PlayerShip is { } ship)
            UpdatePlayerShip(ship);
    }

    private static T Decode<T>(byte[]? bytes) => Protobuf.Deserialize<T>(bytes);
}
