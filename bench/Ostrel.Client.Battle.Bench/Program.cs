// Seeded robot battles without a window; build it with -c Release. docs/robots.md tells what the figures should be.
using Ostrel.Client.Battle;
using Ostrel.Client.Battle.Bench;

var commandLine = new CommandLine(
    "Ostrel.Client.Battle.Bench",
    new("speed", "", "measure frames and memory instead of the balance"),
    new("beginner", "", "measure how long a helpless person survives instead of the balance"),
    new("first-battles", "", "measure what a new player's first battles leave to him instead of the balance"),
    new("duels", "A,B", "measure how long these ships need to sink each other with each shell instead of the balance"),
    new("maps", "A,B", "only these maps"),
    new("grades", "1,2", "only these grades"),
    new("rounds", "N", "pairs of battles for each map and grade; 1 by default"),
    new("seed", "N", "other teams and other luck"),
    new("threads", "N", "2 by default"),
    new("results", "FILE", "also write down how each ship did")
);
if (commandLine.Read(args, Console.Out, Console.Error) is { } exitCode)
    return exitCode;

string[] maps =
    commandLine["maps"]?.Split(',')
    ??
    [
        .. BattleField
            .ReadAll(new ContentFiles().AddFolder(ContentFolder.Find()))
            .Select(field => field.Key)
            .Where(key => key != "Novice Village"),
    ];
int[] grades = [.. commandLine["grades"]?.Split(',').Select(int.Parse) ?? Enumerable.Range(1, 10)];
if (commandLine.Has("speed"))
    Speed.Run();
else if (commandLine.Has("beginner"))
    Beginner.Run(maps, grades, Number("seed", 0));
else if (commandLine.Has("first-battles"))
    FirstBattles.Run(maps, Number("rounds", 1), Number("seed", 0), Number("threads", 2));
else if (commandLine["duels"] is { } ships)
    Duels.Run(ships.Split(','));
else
    Balance.Run(maps, grades, Number("rounds", 1), Number("seed", 0), Number("threads", 2), commandLine["results"]);
return 0;

int Number(string name, int otherwise) => commandLine[name] is { } text ? int.Parse(text) : otherwise;
