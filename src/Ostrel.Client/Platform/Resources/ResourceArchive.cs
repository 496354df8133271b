using System.Security.Cryptography;
using System.Text.Json.Nodes;

namespace Ostrel.Client.Platform;

/// <summary>An archive of new files. It is named after the MD5 of its bytes.</summary>
/// <param name="Address">Where it can be fetched.</param>
/// <param name="Contents">A JSON object with the MD5 of every file in it, by the file's path.</param>
public sealed record ResourceArchive(Uri Address, string Contents)
{
    public string Name => Path.GetFileName(Address.AbsolutePath);

    /// <summary>True when some of its files are missing or older.</summary>
    public bool IsNews(GameFiles files)
    {
        if (Json.TryParse(Contents) is JsonObject contents)
            return contents.Any(file => file.Key.Length > 0 && !files.Has(file.Key, file.Value?.ToString() ?? ""));
        Log.Default.ErrorFormat("Invalid info data. {0}", Contents);
        return true;
    }

    /// <summary>Unpacks the archive's bytes.</summary>
    /// <exception cref="InvalidDataException">The bytes are not the archive's, or one of its files leads elsewhere.</exception>
    public void Unpack(byte[] bytes, GameFiles files)
    {
        if (Convert.ToHexString(MD5.HashData(bytes)) != Path.GetFileNameWithoutExtension(Name))
            throw new InvalidDataException("文件下载不完整！");
        files.Unpack(new MemoryStream(bytes));
    }
}
