using System.IO.Compression;
using System.Text.Json;
using Keel;

namespace Ostrel.Client.Platform;

/// <summary>
/// Zip archives of content files, which take the place of the program's own files of the same paths. The bundle
/// "client_config" lists which bundle has an asset, the bundle "assetBundles" which others a bundle needs.
/// </summary>
internal sealed class AssetBundles(GameFiles files, Assets assets)
{
    public const string FolderName = "assetBundles";

    private readonly HashSet<string> _loaded = [];

    private Dictionary<string, string> BundleConfig => field ??= ReadJson<string>("client_config", "bundleConfig.json");

    private Dictionary<string, string[]> Manifest => field ??= ReadJson<string[]>(FolderName, "BundleManifest.json");

    /// <summary>Takes in the bundle of an asset, if it has one. Where that fails, the program's own files still serve.</summary>
    public void Provide(string path)
    {
        try
        {
            if (BundleConfig.TryGetValue(path, out string? bundle))
                LoadBundleAndDependencies(bundle);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or JsonException)
        {
            Log.Default.ErrorFormat("no bundle for {0}: {1}", path, error.Message);
        }
    }

    private void LoadBundleAndDependencies(string name)
    {
        if (!_loaded.Add(name))
            return;
        Log.Default.InfoFormat("LoadBundle:{0}", name);
        foreach (string needed in Manifest.GetValueOrDefault(name, []))
            LoadBundleAndDependencies(needed);
        assets.Replace(
            Open(name).Entries.Where(entry => entry.Name.Length > 0).Select(entry => new ContentFile(entry.FullName, entry.Open))
        );
    }

    /// <summary>It is read whole, so that an update can replace its file.</summary>
    private ZipArchive Open(string name) => new(new MemoryStream(File.ReadAllBytes(files.PathOf($"{FolderName}/{FileName(name)}"))));

    private static string FileName(string bundle) => bundle == FolderName ? bundle : bundle.ToLowerInvariant();

    private Dictionary<string, T> ReadJson<T>(string bundle, string file)
    {
        using ZipArchive zip = Open(bundle);
        using Stream text = (zip.GetEntry(file) ?? throw new InvalidDataException($"{bundle} has no {file}")).Open();
        return JsonSerializer.Deserialize<Dictionary<string, T>>(text) ?? [];
    }
}
