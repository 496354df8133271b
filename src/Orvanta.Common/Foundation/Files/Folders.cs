namespace Orvanta.Common;

/// <summary>Where the program's files lie. The program may set them at its start, before anything reads them.</summary>
public static class Folders
{
    private static readonly ProgramValue<string> s_config = new(Path.Combine(AppContext.BaseDirectory, "Config"));
    private static readonly ProgramValue<string> s_data = new(
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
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
}
