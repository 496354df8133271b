/*
 * Builds and checks the game's content by running the steps in order into one output folder, then
 * prints the collected errors and returns 1 if there are any.
 */
using Orvanta.Db;
using Ostrel.Content;
using Ostrel.Content.Maps;
using Ostrel.Content.Names;
using Ostrel.Content.Screens;
using Ostrel.Content.Sounds;
using Ostrel.Content.Tables;

// Usage: dotnet run --project tools/Ostrel.Content [output folder]
string root = ContentBuild.FindRoot();
string output = args.FirstOrDefault() ?? Path.Combine(root, "out", "config");
// The key is part of each step's fingerprint, so another key makes every step run again.
var build = new ContentBuild(root, output) { DatabaseKey = DatabaseKey.ReadOrCreate(output) };

// In code that was not compiled, no text can be found.
string[] missing = CompiledProjects.Missing(root);
if (missing.Length > 0)
    Console.WriteLine($"Unused texts are looked for once these are built, too: {string.Join(", ", missing)}");

// Tables come first because the names and unused-texts steps read the database; those two also
// refuse to run after an earlier error.
bool good = build.Run([
    new TablesStep(),
    new CommandsStep(),
    new ScreensStep(),
    new MapsStep(),
    NamesStep.ForSources(root),
    .. missing.Length == 0 ? [UnusedTextsStep.ForSources(root)] : Array.Empty<IContentStep>(),
    .. SoundsStep.All(root),
]);
// After a failed run the old clips stay.
if (good)
    SoundsStep.RemoveStale(root, output);
foreach (string error in build.Report.Errors)
    Console.Error.WriteLine(error);
Console.WriteLine(good ? $"Content is in {output}" : $"{build.Report.Errors.Count} errors in the content");
return good ? 0 : 1;
