using System.Reflection;
using Keel;

namespace Ostrel.Content.Screens;

/// <summary>Checks all scenes, screens and atlases against the program's classes, the style sheet, the pictures and the texts.</summary>
public sealed class ScreensStep : IContentStep
{
    private static readonly Assembly[] _programs = [typeof(Engine).Assembly, Assembly.Load("Ostrel.Client")];

    public string Name => "screens";

    /// <summary>A renamed field in the program breaks a screen as much as a change of the screen does.</summary>
    public IEnumerable<string> Inputs => ["content", .. _programs.Select(p => p.Location)];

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
        foreach (var problem in ContentCheck.Run(engine.Assets))
            build.Report.Error(new Source($"content/{problem.File}", problem.Line), problem.Text);
    }

    /// <summary>Topics are constants that stand anywhere in the client.</summary>
    private static HashSet<string> StringConstants() =>
        [
            .. _programs
                .SelectMany(program => program.GetExportedTypes())
                .SelectMany(type => type.GetFields())
                .Where(field => field.IsLiteral)
                .Select(field => field.GetRawConstantValue())
                .OfType<string>(),
        ];
}
