using System.Diagnostics;
using Orvanta.Common.proto;
using Ostrel.Server.Bench;

// Loads a stand-alone server over loopback for about a minute: honest clients first, then hostile ones beside a bystander.
// With "honest" as its argument it does only the first part; with "battles" it loads the relay instead, with "ranks" it opens rank lists.
const int Clients = 200,
    Attackers = 8;
bool onlyHonest = args is ["honest"];
int accounts = onlyHonest ? Clients : 10_000;

using IDisposable silence = Log.RedirectTo((_, _) => { });
if (args is ["ranks"])
{
    RankLoad.Run();
    return;
}
using var server = new MeasuredServer();
if (args is ["battles"])
{
    await BattleLoad.Run(server);
    return;
}
for (int account = 0; account < accounts; account++)
    await LoadClient.Register(server, account);
Console.WriteLine($"{accounts} accounts: {server.Footprint}");

LoadClient[] clients = await Task.WhenAll(Enumerable.Range(0, Clients).Select(account => LoadClient.LogIn(server, account)));
await Mix(TimeSpan.FromSeconds(3));
TimeSpan processor = server.ProcessorTime;
var clock = Stopwatch.StartNew();
double[] waits = [.. (await Mix(TimeSpan.FromSeconds(10))).SelectMany(own => own).Order()];
Console.WriteLine(
    $"{Clients} clients: {waits.Length / clock.Elapsed.TotalSeconds:N0} mixed calls a second, "
        + $"{(server.ProcessorTime - processor).TotalMicroseconds / waits.Length:N0} µs of the server's processor time each; "
        + $"waits: median {waits[waits.Length / 2]:N0} ms, longest {waits[^1]:N0} ms; {server.Footprint}"
);
if (onlyHonest)
    return;

LoadClient bystander = clients[0];
foreach ((string name, Func<int, CancellationToken, Task> attack) in new Attacks(server, bystander.Place, bystander.Id + 1000).All)
{
    using var end = new CancellationTokenSource(TimeSpan.FromSeconds(3));
    var running = Task.WhenAll(Enumerable.Range(Clients, Attackers).Select(account => Task.Run(() => attack(account, end.Token))));
    double longest = 0;
    for (; !running.IsCompleted; await Task.Delay(10))
        longest = Math.Max(longest, await Time(bystander, "Player.GetPlayerInfo", null));
    await running;
    Console.WriteLine($"{Attackers} x {name, -30} a bystander waits at most {longest, 4:N0} ms; {server.Footprint}");
}

// Six reads and two writes in turn, each sent when the one before is answered.
Task<List<double>[]> Mix(TimeSpan duration) =>
    Task.WhenAll(
        clients.Select(
            async (client, index) =>
            {
                var own = new List<double>();
                for (var running = Stopwatch.StartNew(); running.Elapsed < duration; )
                {
                    (string Command, object? Body)[] calls =
                    [
                        ("System.Timestamp", 0L),
                        ("Player.GetPlayerItems", ""),
                        ("Player.EnterScene", own.Count),
                        ("Player.GetPlayerShips", ""),
                        ("Player.GetInfo", clients[(index + 1) % Clients].Id),
                        ("Player.GetPlayerSailors", ""),
                        ("System.Feedback", new FeedbackInfo { Content = "more islands" }),
                        ("Season.GetSeason", null),
                    ];
                    foreach ((string command, object? body) in calls)
                        own.Add(await Time(client, command, body));
                }
                return own;
            }
        )
    );

static async Task<double> Time(LoadClient client, string command, object? body)
{
    long start = Stopwatch.GetTimestamp();
    _ = await client.Call(command, body) ?? throw new InvalidOperationException($"{command} failed");
    return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}
