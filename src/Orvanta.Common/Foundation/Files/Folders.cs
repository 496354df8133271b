namespace Orvanta.Common;

/// <summary>Where the program's files lie. The program may set them at its start, before anything reads them.</summary>
public static class Folders
{
    /// <summary>Configuration files packaged with the program; never written.</summary>
    public static string Config { get; set; } = Path.Combine(AppContext.BaseDirectory, "Config");

    /// <summary>What the program keeps for its user.</summary>
    public static string Data { get; set; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
            "Ostrel"
        );

    /// <summary>Game data that updates replace.</summary>
    public static string Resources => Path.Combine(Data, "res");
}
