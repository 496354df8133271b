using System.Diagnostics.CodeAnalysis;
using System.Text.RegularExpressions;
using Ostrel.Content.Tables;

namespace Ostrel.Content.Tests;

/// <summary>A copy of the game's tables and texts, and of what they refer to, that a test may break.</summary>
public sealed class ContentFolder : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("ostrel-content-test-").FullName;

    public ContentFolder()
    {
        string source = Path.Combine(ContentBuild.FindRoot(), "content");
        foreach (string folder in new[] { "tables", "texts", "Prefabs", "models", "scenes", "screens/events" })
        {
            foreach (string file in Directory.GetFiles(Path.Combine(source, folder), "*", SearchOption.AllDirectories))
            {
                string copy = Path.Combine(_root, "content", Path.GetRelativePath(source, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        }
    }

    public string Output => Path.Combine(_root, "out");

    public ContentBuild Build(string key = "", params IEnumerable<IContentStep> furtherSteps)
    {
        var build = new ContentBuild(_root, Output) { DatabaseKey = key };
        build.Run([new TablesStep(), .. furtherSteps]);
        return build;
    }

    /// <summary>Writes a file below the root and returns its full path.</summary>
    public string Write(string file, string text)
    {
        string path = Path.Combine(_root, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return path;
    }

    /// <summary>Replaces the first match in the file and gives the line it stood on.</summary>
    /// <param name="pattern">A regular expression, in which <c>^</c> is the start of a line. It names no number that may be tuned.</param>
    public int Replace(string file, [StringSyntax(StringSyntaxAttribute.Regex)] string pattern, string replacement)
    {
        string path = Path.Combine(_root, "content", file);
        string text = File.ReadAllText(path);
        Match match = Regex.Match(text, pattern, RegexOptions.Multiline);
        Assert.True(match.Success, $"{file} has nothing like \"{pattern}\"");
        File.WriteAllText(path, text[..match.Index] + replacement + text[(match.Index + match.Length)..]);
        return text[..match.Index].Count(c => c == '\n') + 1;
    }

    public void Dispose() => Directory.Delete(_root, recursive: true);
}
