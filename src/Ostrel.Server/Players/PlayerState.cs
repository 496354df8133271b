using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Players;

/// <summary>Tells a client that logs in everything about its player at once.</summary>
public sealed class PlayerState(GameWorld world)
{
    private static readonly byte[] System = new SystemConfig
    {
        OpenSailorSystem = true,
        FirstWinRewards = { new BattleFirstWinRewardConfig { Ratio = 1.5, WeekendRatio = 2, BeginAt = 0, EndAt = Constants.DayMilliSeconds } },
        ShipDiscountRates =
        {
            new ShipDiscountRate { RemainingTime = 24, Ratio = 0.9 }, new ShipDiscountRate { RemainingTime = 72, Ratio = 0.8 },
            new ShipDiscountRate { RemainingTime = 168, Ratio = 0.7 },
        },
    }.ToBytes();

    public PlayerAuthResponse OnLogin(Player player)
    {
        (player.Info.Online, player.Info.LastLoginTime) = (true, world.Clock.UnixNow);
        return new PlayerAuthResponse
        {
            Success = true,
            SystemConfig = System,
            PlayerInfo = player.Info.ToBytes(),
            PlayerFuel = world.Fuel.Read(player).ToBytes(),
            PlayerItems = player.Get<PlayerItems>().ToBytes(),
            PlayerShips = player.Get<PlayerShips>().ToBytes(),
            PlayerResearches = player.Get<PlayerResearches>().ToBytes(),
            PlayerAccessories = player.Get<PlayerAccessories>().ToBytes(),
            PlayerVIP = player.Get<PlayerVIP>().ToBytes(),
            PlayerAccounts = player.Get<PlayerAccounts>().ToBytes(),
            PlayerAchievements = player.Get<PlayerAchievements>().ToBytes(),
            PlayerActivitys = player.Get<PlayerActivitys>().ToBytes(),
            PlayerSailors = player.Get<PlayerSailors>().ToBytes(),
            PlayerDayPvp = player.Get<PlayerDayPvpInfo>().ToBytes(),
            RechargeRebaseInfo = player.Get<RechargeRebate>().ToBytes(),
            CurrentNotice = new Notice().ToBytes(),
            RechargeRebaseMessages = [],
            OpenPackageTimes = [],
            UsedInviteCode = "",
        };
    }
}
