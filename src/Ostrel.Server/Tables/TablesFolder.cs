namespace Ostrel.Server.Tables;

/// <summary>Where the built tables are: beside the program, or in the source tree that it was built in.</summary>
public static class TablesFolder
{
    public static string Find()
    {
        if (Directory.Exists(Folders.Config))
            return Folders.Config;
        for (string? at = AppContext.BaseDirectory; at is not null; at = Path.GetDirectoryName(at))
            if (Directory.Exists(Path.Combine(at, "out", "config")))
                return Path.Combine(at, "out", "config");
        throw new DirectoryNotFoundException("The game's tables are missing: build the content");
    }
}
