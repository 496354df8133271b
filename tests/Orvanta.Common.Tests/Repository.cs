namespace Orvanta.Common.Tests;

internal static class Repository
{
    /// <summary>The folder above the tests that holds the solution.</summary>
    public static string Root { get; } = Find();

    private static string Find()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Ostrel.slnx")))
            folder = Path.GetDirectoryName(folder)!;
        return folder;
    }
}
