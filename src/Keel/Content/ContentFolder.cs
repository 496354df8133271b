namespace Keel;

/// <summary>Where the game's content is: beside the program, or in the source tree that it was built in.</summary>
public static class ContentFolder
{
    public static string Find()
    {
        for (string? at = AppContext.BaseDirectory; at is not null; at = Path.GetDirectoryName(at))
            if (Directory.Exists(Path.Combine(at, "content")))
                return Path.Combine(at, "content");
        throw new DirectoryNotFoundException("The game's folder 'content' is missing");
    }
}
