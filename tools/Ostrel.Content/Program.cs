using Ostrel.Content;
using Ostrel.Content.Tables;

// Usage: dotnet run --project tools/Ostrel.Content [output folder]
// The environment variable OSTREL_DATABASE_KEY gives the key that encrypts the database.
var root = ContentBuild.FindRoot();
var build = new ContentBuild(root, args.FirstOrDefault() ?? Path.Combine(root, "out", "config"))
{
    DatabaseKey = Environment.GetEnvironmentVariable("OSTREL_DATABASE_KEY") ?? "",
};

var good = build.Run([new TablesStep()]);
foreach (var error in build.Report.Errors) Console.Error.WriteLine(error);
Console.WriteLine(good ? $"Content is in {build.Output}" : $"{build.Report.Errors.Count} errors in the content");
return good ? 0 : 1;
