using System.Security.Cryptography;

namespace Ostrel.Client.Online;

/// <summary>Random bytes that are drawn once and kept in the user's folder, where only he may read them.</summary>
internal static class SecretFile
{
    public static byte[] ReadOrMake(string name, int size)
    {
        string path = Path.Combine(Folders.Data, name);
        if (File.Exists(path) && File.ReadAllBytes(path) is var kept && kept.Length == size)
            return kept;
        byte[] secret = RandomNumberGenerator.GetBytes(size);
        Directory.CreateDirectory(Folders.Data);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(path, options);
        file.Write(secret);
        file.Flush(flushToDisk: true);
        return secret;
    }
}
