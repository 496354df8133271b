/*
 * Builds the reply that tells a client the whole state of a player. OnLogin first settles what
 * waits for him, such as stored cards and rewards, and then hands over to Read, which gathers
 * saved records and the parts that other offices work out, most of them serialized into a field of
 * their own. Read can also be called alone, and it changes state too, since it ends leases before
 * it looks.
 */
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Crew;
using Ostrel.Server.Live;
using Ostrel.Server.Ships;
using Ostrel.Server.Store;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerResearches), "PlayerResearches")]
[assembly: MessageSavedAs(typeof(RechargeRebate), "RechargeRebate")]

namespace Ostrel.Server.Players;

/// <summary>Sends a client everything about its player at once.</summary>
public sealed class PlayerState(GameWorld world)
{
    /// <summary>What a ship costs of its price while the player has it on loan, by the hours that are left.</summary>
    public static IReadOnlyList<ShipDiscountRate> ShipDiscounts { get; } =
    [new() { RemainingTime = 24, Ratio = 0.9 }, new() { RemainingTime = 72, Ratio = 0.8 }, new() { RemainingTime = 168, Ratio = 0.7 }];

    /// <summary>
    /// The steps come before Read because the reply is a snapshot: whatever a later step gave or
    /// changed would be missing from it.
    /// </summary>
    public PlayerAuthResponse OnLogin(Player player)
    {
        (player.Info.Online, player.Info.LastLoginTime) = (true, world.Clock.UnixNow);
        world.Grants.RedeemStoredCards(player);
        world.Get<TaskOffice>().Arrive(player);
        // The lost link of an earlier client may still wait there.
        world.Get<Matchmaker>().Dequeue(player);
        world.Get<Matches>().Arrive(player);
        world.Get<Invitations>().Prepare(player);
        world.Post.ForwardRewards(player);
        return Read(player);
    }

    /// <summary>
    /// Leases must end before PlayerInfo is serialized, or the reply could name a ship that the
    /// player has just lost.
    /// </summary>
    public PlayerAuthResponse Read(Player player)
    {
        // Whoever has to ask again gets to know what is so by then.
        player.Transaction.KeepsReply = false;
        // It may give the player another current ship.
        world.Get<Leases>().End(player);
        // ToBytes takes each record as it stands at that moment, so a change made further down
        // doesn't reach a field that is already filled.
        return new PlayerAuthResponse
        {
            Success = true,
            SystemConfig = MakeSystem().ToBytes(),
            PlayerInfo = player.Info.ToBytes(),
            PlayerFuel = world.Get<FuelTank>().Read(player).ToBytes(),
            PlayerItems = player.Get<PlayerItems>().ToBytes(),
            PlayerShips = player.Get<PlayerShips>().ToBytes(),
            PlayerResearches = player.Get<PlayerResearches>().ToBytes(),
            PlayerAccessories = player.Get<PlayerAccessories>().ToBytes(),
            PlayerVIP = player.Get<PlayerVIP>().ToBytes(),
            PlayerAccounts = player.Get<PlayerAccounts>().ToBytes(),
            PlayerAchievements = world.Get<AchievementOffice>().Read(player).ToBytes(),
            PlayerActivitys = player.Get<PlayerActivitys>().ToBytes(),
            PlayerSailors = player.Get<PlayerSailors>().ToBytes(),
            PlayerItemEffects = player.Get<PlayerItemEffects>().ToBytes(),
            PlayerDayPvp = world.Get<BattleDay>().Read(player).ToBytes(),
            RechargeRebaseInfo = player.Get<RechargeRebate>().ToBytes(),
            CurrentNotice = new Notice().ToBytes(),
            RechargeRebaseMessages = Protobuf.Serialize(player.Shared<RebateNews>().Lines),
            OpenPackageTimes = Protobuf.Serialize(player.Get<PackageOpenTimesResponse>().OpenInfo),
            SailorLessons = DayLessons.Read(world, player),
            UsedInviteCode = world.Get<Invitations>().UsedBy(player),
        };
    }

    /// <summary>
    /// Built anew for each reply, so the first-win ratio is the one that BattleDay gives at that
    /// moment.
    /// </summary>
    private SystemConfig MakeSystem()
    {
        var system = new SystemConfig { OpenSailorSystem = true };
        // From 0 to the milliseconds of a day covers all hours, so a single entry is enough.
        system.FirstWinRewards.Add(
            new BattleFirstWinRewardConfig
            {
                Ratio = world.Get<BattleDay>().FirstWinRatio,
                WeekendRatio = BattleDay.WeekendFirstWinRatio,
                BeginAt = 0,
                EndAt = Constants.DayMilliSeconds,
            }
        );
        // This adds the shared rate objects themselves, so changing one through the message would
        // change it for later replies too.
        system.ShipDiscountRates.AddRange(ShipDiscounts);
        return system;
    }
}
