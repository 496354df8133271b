using System.Reflection;
using Keel.Studio;
using Keel.Studio.Effects;
using Keel.Studio.Scores;

namespace Ostrel.Content.Sounds;

/// <summary>Plays one text of <c>content/sounds</c>, a score or a set of effects, into the files that the game plays.</summary>
public sealed class SoundsStep(string path) : IContentStep
{
    private string Title => Path.GetFileNameWithoutExtension(path);

    public string Name => $"sounds-{Title}";

    public IEnumerable<string> Inputs => [path];

    public Assembly Code => typeof(Score).Assembly;

    public IEnumerable<string> Outputs => (IsScore ? [Title] : EffectReader.Names(File.ReadAllText(path))).Select(Clip);

    private bool IsScore => Path.GetExtension(path) == ".score";

    /// <summary>One step a text: a new tune doesn't make all others play again.</summary>
    public static IEnumerable<IContentStep> All(string root) =>
        Directory
            .GetFiles(Path.Combine(root, "content", "sounds"))
            .Order(StringComparer.Ordinal)
            .Where(static path => Path.GetExtension(path) is ".score" or ".effects")
            .Select(static path => new SoundsStep(path));

    /// <summary>Deletes clips that no text makes any more: one that has moved would make its name ambiguous.</summary>
    public static void RemoveStale(string root, string output)
    {
        HashSet<string> made =
        [
            .. All(root).SelectMany(static step => step.Outputs).Select(clip => Path.GetFullPath(Path.Combine(output, clip))),
        ];
        foreach (string file in Directory.GetFiles(Path.GetFullPath(Path.Combine(output, "sounds")), "*.qoa", SearchOption.AllDirectories))
            if (!made.Contains(file))
                File.Delete(file);
    }

    public void Run(ContentBuild build, string output)
    {
        string text = File.ReadAllText(path);
        try
        {
            if (IsScore)
                Save(Title, Performance.Record(ScoreReader.Read(text)));
            else
                foreach ((string name, Tape[] takes) in EffectReader.Read(text))
                    Save(name, takes);
        }
        catch (SoundTextException e)
        {
            throw new ContentException(new Source(Path.GetRelativePath(build.Root, path), e.Line), e.Message);
        }

        void Save(string name, params Tape[] takes)
        {
            string file = Path.Combine(output, Clip(name));
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, [.. takes.SelectMany(QuiteOkAudio.Encode)]);
        }
    }

    private static string Clip(string name) => $"sounds/{name}.qoa";
}
