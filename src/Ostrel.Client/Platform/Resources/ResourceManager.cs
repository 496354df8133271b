using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Loads assets that updates may have replaced, and knows the folders of pictures that are downloaded.</summary>
public static class ResourceManager
{
    /// <summary>The folder in which web servers keep the files for this kind of machine.</summary>
    public const string PlatformFolder = "android";

    private static readonly ProgramValue<AssetBundles?> s_bundles = new();

    public static string AssetBundlePath => Path.Combine(Folders.Resources, AssetBundles.FolderName);

    public static string AssetBundlePathForGiftText => StoragePath("Gift", "Texture");

    public static string AssetBundlePathForActivityText => StoragePath("Activity", "Texture");

    /// <summary>The folder of the copies that were downloaded.</summary>
    public static string StoragePath(string fileType, string fileName) => Path.Combine(AssetBundlePath, fileType, fileName);

    /// <summary>The folder of those that came with the program.</summary>
    public static string LocalMemory(string fileType, string fileName) =>
        Path.Combine(Folders.Config, "AssetBundles", fileType, fileName) + Path.DirectorySeparatorChar;

    /// <summary>The asset from its bundle, where bundles are used and one has it; else the one that came with the program.</summary>
    public static T? Load<T>(string path)
        where T : class
    {
        Assets assets = Engine.Current.Assets;
        if (GameSettings.Current.UseAssetBundle)
            (s_bundles.Value ??= new AssetBundles(new GameFiles(Folders.Resources), assets)).Provide(path);
        return assets.Get<T>(path);
    }

    /// <summary>An update may have brought other bundles.</summary>
    internal static void Clear() => s_bundles.Value = null;
}
