using System.Reflection;
using Keel;
using Ostrel.Content.Tables;

namespace Ostrel.Content.Screens;

/// <summary>Checks all scenes, screens and atlases against the program's classes, the style sheet, the pictures and the texts.</summary>
public sealed class ScreensStep : IContentStep
{
    private static readonly Assembly[] s_programs = [typeof(Engine).Assembly, Assembly.Load("Ostrel.Client")];

    public string Name => "screens";

    /// <summary>A renamed field in the program breaks a screen as much as a change of the screen does.</summary>
    public IEnumerable<string> Inputs => ["content", .. s_programs.Select(p => p.Location)];

    public IEnumerable<string> Outputs => [];

    public void Run(ContentBuild build, string output)
    {
        // Whatever the tables step says of the texts need not be said again.
        var texts = new Tables.Texts(new Report());
        texts.Load(build.Root);
        using var engine = new Engine();
        engine.Assets.Files.AddFolder(Path.Combine(build.Root, "content"));
        engine.Assets.KnownNames["text"] = texts.Contains;
        engine.Assets.KnownNames["topic"] = StringConstants().Contains;
        engine.Assets.KnownNames["save point"] = SavePoints(build).Contains;
        // Looking for a control reads all files, so that is done by an engine that checks none of them.
        using var other = new Engine();
        other.Assets.Files.AddFolder(Path.Combine(build.Root, "content"));
        engine.Assets.KnownNames["control"] = new NodeNames(other.Assets).Has;
        foreach (ContentProblem problem in ContentCheck.Run(engine.Assets))
            build.Report.Error(new Source($"content/{problem.File}", problem.Line), problem.Text);
        CheckShipPictures(build, engine.Ui.Sprites);
    }

    /// <summary>Cards and lists show a ship without a picture as an empty frame.</summary>
    private static void CheckShipPictures(ContentBuild build, SpriteLibrary sprites)
    {
        // The tables step tells mistakes of the table itself.
        if (TableReader.Read(build.Root, Path.Combine(build.Root, "content/tables/ships.tsv"), new Report()) is not { } ships)
            return;
        foreach (Row row in ships.Rows)
            if (ships.Get(row, "keyname") is var ship && sprites.Find(ship, "ShipIcon") is null)
                build.Report.Error(row.At, $"{ship} has no picture: take it with tools/shot ships \"{ship}\"");
    }

    private static HashSet<string> SavePoints(ContentBuild build) =>
        [
            .. File.ReadLines(Path.Combine(build.Root, "content/tables/newbie_step.tsv"))
                .Select(line => line.Split('\t'))
                .Where(cells => cells.Length > 1)
                .Select(cells => cells[1]),
        ];

    /// <summary>Topics are constants that stand anywhere in the client.</summary>
    private static HashSet<string> StringConstants() =>
        [
            .. s_programs
                .SelectMany(program => program.GetExportedTypes())
                .SelectMany(type => type.GetFields())
                .Where(field => field.IsLiteral)
                .Select(field => field.GetRawConstantValue())
                .OfType<string>(),
        ];
}
