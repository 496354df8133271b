/*
 * Builds one set of service objects over a single GameWorld and hands each the offices it works
 * with.
 */
using Ostrel.Server.Accounts;
using Ostrel.Server.Battles;
using Ostrel.Server.Seasons;
using Ostrel.Server.Shop;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

internal static class AllServices
{
    public static IEnumerable<object> Make(GameWorld world, AccountOffice accounts, OrderOffice orders, string notice)
    {
        // GameService and PlayerService get the same ReportOffice, so a battle acknowledged
        // through one is looked up in the same office by the other.
        var reports = new ReportOffice();
        // The list is filled at once, not while it is read, and each call makes new services.
        return
        [
            new FriendService(world, new FriendOffice(world, world.Words)),
            new GameService(world, reports),
            new MailService(world),
            new OrderService(world, orders),
            new PlayerService(world, accounts, reports),
            new SailorService(world),
            new SeasonService(world, new SeasonOffice(world)),
            new SystemService(world, notice),
            new TaskService(world),
            new WorldService(world, new WorldChat(world, world.Words)),
        ];
    }
}
