using System.Security.Cryptography;
using System.Text;
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>Pictures of goods that the server keeps on the web. Each is fetched once, and stays on this machine while a good has it.</summary>
public sealed class GoodPictures
{
    private const string Packed = "assetbundle://";
    private const int Largest = 8 << 20;

    private readonly Dictionary<string, Download> _coming = [];

    /// <summary>By address; null for what turned out to be no picture.</summary>
    private readonly Dictionary<string, Texture?> _known = [];

    public static GoodPictures Instance => Scope.Login.Get<GoodPictures>();

    private static string Folder => Path.Combine(Folders.Data, "pictures");

    /// <summary>The web address that stands in place of a sprite's name; null for a sprite.</summary>
    public static Uri? AddressOf(string icon)
    {
        string text = icon.StartsWith(Packed, StringComparison.Ordinal) ? icon[Packed.Length..] : icon;
        return Uri.TryCreate(text, UriKind.Absolute, out Uri? address) && ResourceList.CanTrust(address) ? address : null;
    }

    /// <summary>Ask again later: the first time it is only sent for.</summary>
    public Texture? Find(Uri address)
    {
        string name = address.AbsoluteUri;
        if (_known.TryGetValue(name, out Texture? known))
            return known;
        string file = FileOf(name);
        if (File.Exists(file))
            return _known[name] = Read(name, File.ReadAllBytes(file));
        if (!_coming.TryGetValue(name, out Download? download))
            _coming[name] = download = new Download(address);
        if (!download.IsDone)
            return null;
        _coming.Remove(name);
        if (download.Error is { } error)
            Log.Default.Warn($"no picture from {name}: {error}");
        else if ((_known[name] = Read(name, download.Bytes)) is not null)
            Keep(file, download.Bytes);
        return _known[name] = _known.GetValueOrDefault(name);
    }

    /// <summary>Deletes the pictures that no good has any more.</summary>
    public static void Tidy(IEnumerable<string> icons)
    {
        if (!Directory.Exists(Folder))
            return;
        HashSet<string> wanted = [.. icons.Select(AddressOf).OfType<Uri>().Select(address => FileOf(address.AbsoluteUri))];
        foreach (string file in Directory.EnumerateFiles(Folder).Where(file => !wanted.Contains(file)))
            File.Delete(file);
    }

    /// <summary>No address can name a file of its own choice.</summary>
    private static string FileOf(string address) =>
        Path.Combine(Folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(address))));

    private static Texture? Read(string name, byte[] data)
    {
        try
        {
            return data.Length <= Largest ? Engine.Current.Pictures.Read(name, data) : throw new InvalidDataException("it is too large");
        }
        catch (InvalidDataException error)
        {
            Log.Default.Warn($"no picture from {name}: {error.Message}");
            return null;
        }
    }

    private static void Keep(string file, byte[] data)
    {
        Directory.CreateDirectory(Folder);
        File.WriteAllBytes(file + ".new", data);
        File.Move(file + ".new", file, overwrite: true);
    }
}
