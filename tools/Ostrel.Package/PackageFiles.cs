using Orvanta.Db;
using Ostrel.Client.App;

namespace Ostrel.Package;

/// <summary>Lays a package out: scripts that start it and a guide, and the folder "game" with the program and all that it opens.</summary>
internal sealed class PackageFiles(string root, string system, string folder)
{
    private const UnixFileMode Executable =
        UnixFileMode.UserRead
        | UnixFileMode.UserWrite
        | UnixFileMode.UserExecute
        | UnixFileMode.GroupRead
        | UnixFileMode.GroupExecute
        | UnixFileMode.OtherRead
        | UnixFileMode.OtherExecute;

    private readonly string _game = Path.Combine(folder, "game");

    private bool IsWindows => system.StartsWith("win", StringComparison.Ordinal);

    public static string Tables(string root) => Path.Combine(root, "out", "config");

    /// <summary>
    /// Without the content compiler, which is published beside the game, and without the symbols of native libraries: those for Windows
    /// take a third of the package.
    /// </summary>
    public void AddProgram(string published)
    {
        foreach (string file in Directory.EnumerateFiles(published, "*", SearchOption.AllDirectories))
            if (!Path.GetFileName(file).StartsWith("Ostrel.Content", StringComparison.Ordinal) && !IsSymbolsOfLibrary(file))
                Copy(file, Path.Combine(_game, Path.GetRelativePath(published, file)));
        if (IsWindows || OperatingSystem.IsWindows())
            return;
        foreach (string program in new[] { "Ostrel", "Ostrel.Server" })
            File.SetUnixFileMode(Path.Combine(_game, program), Executable);
    }

    /// <summary>What the game opens of the content, and the built tables with their key.</summary>
    public void AddContent()
    {
        string content = Path.Combine(root, "content");
        foreach (string file in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories))
        {
            string path = Path.GetRelativePath(content, file);
            if (GameContent.IsOpened(path.Replace('\\', '/')))
                Copy(file, Path.Combine(_game, "content", path));
        }

        string tables = Tables(root),
            config = Path.Combine(_game, "Config");
        foreach (string file in Directory.EnumerateFiles(tables, "*", SearchOption.AllDirectories))
            if (!Path.GetFileName(file).StartsWith('.'))
                Copy(file, Path.Combine(config, Path.GetRelativePath(tables, file)));
        // The key may have come from the environment.
        File.WriteAllText(Path.Combine(config, DatabaseKey.FileName), DatabaseKey.Read(tables));
    }

    public void AddGuide()
    {
        string files = Path.Combine(root, "tools", "Ostrel.Package", "files");
        AddText(Path.Combine(files, "README.txt"));
        foreach (string script in Directory.GetFiles(Path.Combine(files, IsWindows ? "windows" : "unix")))
            AddText(script);
    }

    private void AddText(string file)
    {
        string name = Path.GetFileName(file);
        // macOS runs a script of this name on a double click.
        if (system.StartsWith("osx", StringComparison.Ordinal))
            name = name.Replace(".sh", ".command");
        string text = File.ReadAllText(file).ReplaceLineEndings(IsWindows ? "\r\n" : "\n"),
            copy = Path.Combine(folder, name);
        File.WriteAllText(copy, text);
        if (!OperatingSystem.IsWindows() && !name.EndsWith(".txt", StringComparison.Ordinal))
            File.SetUnixFileMode(copy, Executable);
    }

    private static bool IsSymbolsOfLibrary(string file) =>
        Path.GetExtension(file) == ".pdb" && Path.GetFileName(file).StartsWith("lib", StringComparison.Ordinal);

    private static void Copy(string file, string copy)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
        File.Copy(file, copy);
    }
}
