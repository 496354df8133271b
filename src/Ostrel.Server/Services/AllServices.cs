using Ostrel.Server.Accounts;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

internal static class AllServices
{
    public static IEnumerable<object> Make(GameWorld world, AccountOffice accounts) =>
    [
        new PlayerService(world, accounts),
        new GameService(world),
        new SailorService(world),
        new SystemService(world),
        new SeasonService(world),
        new TaskService(world),
    ];
}
