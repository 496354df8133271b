// Plays new accounts through whole careers against the real server. docs/matches.md tells what the figures should be.
using Ostrel.Career.Bench;
using Ostrel.Client.Battle.Bench;

var commandLine = new CommandLine(
    "Ostrel.Career.Bench",
    new("styles", "A,B", $"only these players: {string.Join(", ", PlayStyle.All.Select(style => style.Name))}"),
    new("seed", "N", "other luck")
);
// Null means go on; a number means that the command line has already settled the run, and it
// becomes the exit code.
if (commandLine.Read(args, Console.Out, Console.Error) is { } exitCode)
    return exitCode;

// Stays null without the option, and the filter below compares with false, so null lets every
// style through. The parts are not trimmed: "usual, loser" would miss the second name.
string[]? chosen = commandLine["styles"]?.Split(',');
int seed = int.Parse(commandLine["seed"] ?? "0");
using IDisposable log = Log.RedirectTo(
    (type, text) =>
    {
        // The player's own client notes that it has left the relay.
        if (type == Log.LogType.Error && !text.Contains("receive failed"))
            Console.Error.WriteLine(text);
    }
);
// Loaded once and shared by the players, who run in parallel. Draw only reads the array, and the
// Random comes from the caller.
var outcomes = new Outcomes();
(string Name, Milestones Milestones)[] players =
[
    .. PlayStyle
        .All.Where(style => chosen?.Contains(style.Name) != false)
        .AsParallel()
        .AsOrdered()
        .Select(style =>
        {
            // Each style gets its own player, disposed as soon as its career is over; only the
            // name and the milestones outlive it. AsOrdered keeps the table columns in the order
            // of PlayStyle.All, whoever finishes first.
            using var player = new SimulatedPlayer(style, outcomes, seed);
            player.Play();
            return (style.Name, player.Milestones);
        }),
];

Print(
    "reached after battles, hours, day",
    milestones => milestones.Reached.Keys,
    (milestones, row) => milestones.Reached.TryGetValue(row, out Milestones.Moment at) ? $"{at}" : ""
);
Print(
    "held up by: times, and the first",
    milestones => milestones.Stops.Keys,
    (milestones, row) =>
        milestones.Stops.TryGetValue(row, out (int Times, Milestones.Moment First) stop) ? $"{stop.Times}: {stop.First}" : ""
);
// Rows are the grades that occur in the matches. The pattern on Count keeps Average from running
// on an empty list, which would throw.
Print(
    "a match pays: gold, ship experience",
    milestones => milestones.Matches.Select(match => $"grade {match.Grade}"),
    (milestones, row) =>
        milestones.Matches.FindAll(match => $"grade {match.Grade}" == row) is { Count: > 0 } matches
            ? $"{matches.Average(match => match.Gold):N0}, {matches.Average(match => match.ShipExperience):N0}"
            : ""
);
return 0;

// The rows are the union of what the players have, in order of first appearance, so a player may
// lack a row and the cell functions must then return an empty text. The first column is the row
// name itself, under the title.
void Print(string title, Func<Milestones, IEnumerable<string>> rows, Func<Milestones, string, string> cell) =>
    Table.Print(
        players.SelectMany(player => rows(player.Milestones)).Distinct(),
        [(title, row => row), .. players.Select(player => (player.Name, (Func<string, string>)(row => cell(player.Milestones, row))))]
    );
