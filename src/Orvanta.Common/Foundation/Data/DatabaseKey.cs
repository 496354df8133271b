using System.Security.Cryptography;
using Orvanta.Common;

namespace Orvanta.Db;

/// <summary>
/// The key of the configuration database: a setting that the build which makes the database keeps in a file beside
/// the packaged configuration, or that the environment gives. It stands in no source and no log.
/// </summary>
public static class DatabaseKey
{
    public const string EnvironmentVariable = "OSTREL_DATABASE_KEY";
    public const string FileName = "database.key";

    /// <summary>The key; empty when there is none, so that opening the database says what is wrong.</summary>
    public static string Read(string? configFolder = null)
    {
        if (Environment.GetEnvironmentVariable(EnvironmentVariable) is { Length: > 0 } key)
            return key;
        string file = Path.Combine(configFolder ?? Folders.Config, FileName);
        return File.Exists(file) ? File.ReadAllText(file).Trim() : "";
    }

    /// <summary>For the build: the key of the folder's database, drawn at random the first time.</summary>
    public static string ReadOrCreate(string configFolder)
    {
        string key = Read(configFolder);
        if (key.Length > 0)
            return key;
        key = "0x" + Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        Directory.CreateDirectory(configFolder);
        File.WriteAllText(Path.Combine(configFolder, FileName), key);
        return key;
    }
}
