namespace Orvanta.Common;

/// <summary>Why nothing can be saved in a folder.</summary>
public enum FolderProblem
{
    None,
    NotWritable,
    Full,
}

/// <summary>Where the program's files lie. The program may set them at its start, before anything reads them.</summary>
public static class Folders
{
    /// <summary>What a file of the game needs at most, apart from large saved games.</summary>
    public const int EnoughRoom = 1 << 20;

    private static readonly ProgramValue<string> s_config = new(Path.Combine(AppContext.BaseDirectory, "Config"));
    private static readonly ProgramValue<string> s_data = new(
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "Ostrel"
        )
    );

    /// <summary>Configuration files packaged with the program; never written.</summary>
    public static string Config
    {
        get => s_config.Value;
        set => s_config.Value = value;
    }

    /// <summary>What the program keeps for its user.</summary>
    public static string Data
    {
        get => s_data.Value;
        set => s_data.Value = value;
    }

    /// <summary>Game data that updates replace.</summary>
    public static string Resources => Path.Combine(Data, "res");

    /// <summary>
    /// Writes into a folder to see what is wrong with it: systems and libraries report a full disk or a missing right in too
    /// many ways.
    /// </summary>
    /// <param name="room">How many bytes must fit.</param>
    public static FolderProblem ProblemOf(string folder, long room = EnoughRoom)
    {
        FileStream probe;
        try
        {
            Directory.CreateDirectory(folder);
            string name = Path.Combine(folder, Path.GetRandomFileName());
            probe = new FileStream(name, FileMode.CreateNew, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose);
        }
        catch (Exception refused) when (refused is IOException or UnauthorizedAccessException)
        {
            return FolderProblem.NotWritable;
        }
        using (probe)
        {
            byte[] block = new byte[1 << 16];
            try
            {
                for (long written = 0; written < room; written += block.Length)
                    probe.Write(block);
                return FolderProblem.None;
            }
            catch (IOException)
            {
                return FolderProblem.Full;
            }
        }
    }
}
