namespace Ostrel;

/// <summary>Where the game's files are.</summary>
internal static class Places
{
    /// <summary>Beside the program, or in the source tree that it was built in.</summary>
    public static string Content { get; } = FindAbove("content");

    /// <summary>What the player's machine remembers.</summary>
    public static string PlayerFiles { get; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Ostrel");

    private static string FindAbove(string folder)
    {
        for (string? at = AppContext.BaseDirectory; at != null; at = Path.GetDirectoryName(at))
            if (Directory.Exists(Path.Combine(at, folder))) return Path.Combine(at, folder);
        throw new DirectoryNotFoundException($"The game's folder '{folder}' is missing");
    }
}
