using System.Diagnostics;
using Orvanta.Common.proto;
using Ostrel.Server.Accounts;
using Ostrel.Server.Captains;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Bench;

/// <summary>Opens the season's rank lists on a server with ten thousand ranked players. Each should be there within 200 ms.</summary>
internal static class RankLoad
{
    private const int Players = 10_000;

    public static void Run()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("ostrel-ranks-");
        string database = Path.Combine(folder.FullName, "db");
        using (var server = LocalServer.Start(new ServerSettings { Database = database }))
            Fill(server.World);
        // A server that has just started knows none of them yet.
        using (var server = LocalServer.Start(new ServerSettings { Database = database }))
            Open(server.World);
        folder.Delete(recursive: true);
    }

    private static void Fill(GameWorld world)
    {
        world.Get<ComputerCaptains>().Ready.Wait();
        AccountOffice accounts = world.Get<AccountOffice>();
        for (int number = 0; number < Players; number++)
        {
            long id = accounts.LogIn(AccountOffice.DeviceDomain, $"player {number}", static () => true);
            world.Do(
                id,
                player =>
                {
                    PlayerSeasonData standing = world.Get<SeasonOffice>().Standing(player);
                    standing.Merit = standing.MostMerit = 1 + (id * 7919 % 5000);
                    world.Get<SeasonBoards>().KeepMerit(player, standing);
                    return standing;
                }
            );
        }
    }

    private static void Open(GameWorld world)
    {
        world.Get<ComputerCaptains>().Ready.Wait();
        RankLists lists = world.Get<RankLists>();
        long season = world.Get<SeasonOffice>().Running.Id;
        for (int number = 0; number < 5; number++)
        {
            long id = world.Get<AccountOffice>().LogIn(AccountOffice.DeviceDomain, $"player {number}", static () => true);
            long start = Stopwatch.GetTimestamp();
            PlayerRanklist list = world.Do(
                id,
                player => lists.OfSeason(player, new RankListRequest { RankListId = season, Type = RankType2.ALL })
            );
            double took = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            Console.WriteLine($"{Players:N0} ranked players: {list.Items.Count - 1} rows for player {number} in {took:N0} ms");
        }
    }
}
