using System.Diagnostics;
using Keel;
using Ostrel.Client.Bench;
using Ostrel.Client.Tests.Data;

// What the player waits for at a login, and what every ship screen does. On one core: taskset -c 0 dotnet run -c Release ...
using var engine = new Engine();
DB.DbConfigs = [BuiltTables.Database];
Sql.Client = BuiltTables.Statements;

var watch = Stopwatch.StartNew();
var steps = GameTables.Read().Select(percent => $"{percent}% at {watch.ElapsedMilliseconds} ms").ToList();
Console.WriteLine($"the game's tables, in a new process: {string.Join(", ", steps)}");

Orvanta.Common.proto.PlayerAuthResponse login = RichPlayer.Login();
watch.Restart();
UserData.Instance.Fill(login);
Console.WriteLine($"a rich player's state, the first time: {watch.Elapsed.TotalMilliseconds:F1} ms");
Measure("a rich player's state", 200, () => UserData.Instance.Fill(login));

Orvanta.Common.proto.PlayerShip ship = UserData.Instance.Ships!.Ships[0];
Measure("a ship's properties with skin, accessories and crew", 20_000, () => UserData.GetShipPropToDisplayShipInfo(ship));

static void Measure(string name, int rounds, Action action)
{
    double best = double.MaxValue;
    for (int run = 0; run < 10; run++)
    {
        var watch = Stopwatch.StartNew();
        for (int i = 0; i < rounds; i++)
            action();
        best = Math.Min(best, watch.Elapsed.TotalMicroseconds / rounds);
    }
    long before = GC.GetAllocatedBytesForCurrentThread();
    action();
    Console.WriteLine($"{name}: {best:F1} µs, {GC.GetAllocatedBytesForCurrentThread() - before:N0} bytes");
}
