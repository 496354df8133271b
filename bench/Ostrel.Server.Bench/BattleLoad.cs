using System.Diagnostics;
using Orvanta.Common.proto;

namespace Ostrel.Server.Bench;

/// <summary>Fills the server with battles of ten people each, and measures how long a remote call takes from one client to another.</summary>
internal static class BattleLoad
{
    private const int Battles = 50,
        PeopleOfBattle = 10;

    private const long RegularMode = 1;

    public static async Task Run(MeasuredServer server)
    {
        var players = new LoadClient[Battles * PeopleOfBattle];
        for (int account = 0; account < players.Length; account++)
            players[account] = await LoadClient.LogIn(server, account);
        // A side takes three destroyers and three cruisers at most, so the players take turns with their first two ships.
        foreach ((int index, LoadClient player) in players.Index())
        {
            var ships = (PlayerShips)(await player.Call("Player.GetPlayerShips", ""))!;
            await player.Call(
                "Game.Queue",
                new GameQueueRequest { ModeId = RegularMode, PlayerShipId = ships.Ships[index % PeopleOfBattle < 6 ? 0 : 1].Id }
            );
        }
        GameGo[] invitations = await Task.WhenAll(players.Select(player => player.Invitation));
        LoadFighter[] fighters = [.. players.Select((player, index) => new LoadFighter(player.Id, invitations[index]))];
        await Task.WhenAll(fighters.Select(fighter => fighter.Started));

        await Sail(fighters, TimeSpan.FromSeconds(5));
        Array.ForEach(fighters, fighter => fighter.TakeDelays());
        TimeSpan processor = server.ProcessorTime,
            length = TimeSpan.FromSeconds(20);
        await Sail(fighters, length);

        double[] delays = [.. fighters.SelectMany(fighter => fighter.TakeDelays()).Order()];
        Console.WriteLine(
            $"{invitations.DistinctBy(go => go.Channel!.ChannelId).Count()} battles, {fighters.Length} clients: "
                + $"{delays.Length / length.TotalSeconds:N0} calls delivered a second, {fighters.Sum(fighter => fighter.HitsSeen):N0} hits seen, "
                + $"{(server.ProcessorTime - processor) / length:N2} cores of the server; "
                + $"delay: median {delays[delays.Length / 2]:N1} ms, 99th percentile {delays[delays.Length * 99 / 100]:N1} ms, "
                + $"longest {delays[^1]:N0} ms; {server.Footprint}"
        );
    }

    /// <summary>Every client sends ten calls a second, twice what a ship's pose takes, and reports a hit every few seconds.</summary>
    private static Task Sail(LoadFighter[] fighters, TimeSpan length) =>
        Task.WhenAll(
            fighters.Select(async fighter =>
            {
                await Task.Delay(Random.Shared.Next(100));
                using var timer = new PeriodicTimer(TimeSpan.FromMilliseconds(100));
                for (var clock = Stopwatch.StartNew(); clock.Elapsed < length && await timer.WaitForNextTickAsync(); )
                {
                    fighter.SendCall();
                    if (Random.Shared.Next(40) == 0)
                        fighter.ReportHit();
                }
            })
        );
}
