/*
 * Finds the packages that go into the game for one system and writes each one's licence text into
 * a folder, with the font licence beside them. Write takes the packages from Libraries, which
 * reads NuGet's assets file, and asks TextOf for the words; a library without any is yielded by
 * name. The project must have been restored for that system first, or its target is missing from
 * the assets file.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Ostrel.Package;

/// <summary>Collects the notices that the licences of the game's libraries ask for: one file for each library.</summary>
internal static partial class Licences
{
    /// <returns>Libraries whose licence is unknown.</returns>
    public static IEnumerable<string> Write(string root, string system, string folder)
    {
        // As an iterator, Write does nothing until its result is enumerated, and copies the font
        // licence only when the caller goes through to the end.
        Directory.CreateDirectory(folder);
        JsonNode assets = JsonNode.Parse(File.ReadAllText(Path.Combine(root, "src", "Ostrel", "obj", "project.assets.json")))!;
        string packages = assets["packageFolders"]!.AsObject().First().Key;
        foreach ((string name, string path) in Libraries(assets, system).DistinctBy(library => library.Name))
        {
            if (TextOf(root, Path.Combine(packages, path)) is { } text)
                File.WriteAllText(Path.Combine(folder, name + ".txt"), text);
            else
                yield return name;
        }
        // File.Copy does not overwrite, so the folder must not hold a fonts.txt yet.
        File.Copy(Path.Combine(root, "content", "fonts", "OFL.txt"), Path.Combine(folder, "fonts.txt"));
    }

    private static IEnumerable<(string Name, string Path)> Libraries(JsonNode assets, string system)
    {
        // Keys have the form "Name/1.2.3". Packages with neither runtime nor native files add
        // nothing to the program and are passed over.
        foreach ((string library, JsonNode? target) in assets["targets"]![$"net10.0/{system}"]!.AsObject())
            if (target!["type"]!.ToString() == "package" && (HasFiles(target["runtime"]) || HasFiles(target["native"])))
                yield return (library.Split('/')[0], assets["libraries"]![library]!["path"]!.ToString());
        // Runtime packs are listed as downloads, not among the targets. Their version is a range:
        // "[1.2.3, 1.2.3]" is cut to "1.2.3". NuGet's package folders are in lower case, hence the
        // lowered name.
        foreach (JsonNode? download in assets["project"]!["frameworks"]!["net10.0"]!["downloadDependencies"]!.AsArray())
            if (download!["name"]!.ToString() is var name && name.EndsWith($".Runtime.{system}", StringComparison.Ordinal))
                yield return (name, $"{name.ToLowerInvariant()}/{download["version"]!.ToString().Trim('[').Split(',')[0]}");
    }

    /// <summary>A package for another system is there by name, with an empty file.</summary>
    private static bool HasFiles(JsonNode? files) =>
        files?.AsObject().Any(file => !file.Key.EndsWith("_._", StringComparison.Ordinal)) == true;

    /// <summary>The package's own notices, or its copyright with the text of the licence that it names.</summary>
    private static string? TextOf(string root, string package)
    {
        // Sorted, because the file system promises no order and the joined text should not vary.
        string[] notices =
        [
            .. Directory.GetFiles(package).Where(file => Notice().IsMatch(Path.GetFileName(file))).Order(StringComparer.OrdinalIgnoreCase),
        ];
        if (notices.Length > 0)
            return string.Join("\n\n", notices.Select(File.ReadAllText));
        // The first child of a nuspec's root is its metadata. Elements are matched by local name
        // since the XML namespace differs between packages.
        XElement about = XElement.Load(Directory.GetFiles(package, "*.nuspec").Single()).Elements().First();
        string? Value(string element) => about.Elements().FirstOrDefault(child => child.Name.LocalName == element)?.Value;
        string text = Path.Combine(root, "tools", "Ostrel.Package", "licences", $"{Value("license")}.txt");
        return File.Exists(text) ? $"{Value("copyright") ?? $"Copyright {Value("authors")}"}\n\n{File.ReadAllText(text)}" : null;
    }

    /// <summary>
    /// Matches the start of a file name in any letter case: "LICENSE.txt" and
    /// "Third-Party-Notices.txt" count, "README.md" does not.
    /// </summary>
    [GeneratedRegex("^(licen[cs]e|third-party|notice|copying)", RegexOptions.IgnoreCase)]
    private static partial Regex Notice();
}
