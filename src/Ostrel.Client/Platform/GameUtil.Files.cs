using ICSharpCode.SharpZipLib.Zip;

namespace Ostrel.Client;

/// <remarks>Files and their addresses.</remarks>
public static partial class GameUtil
{
    /// <summary>Where the program keeps things for its user.</summary>
    public static string PathURL => Folders.Data;

    /// <summary>A web address that ends in a name without extension gets the platform's folder before that name.</summary>
    public static string GetRemoteUrl(string url)
    {
        int last = url.LastIndexOf('/');
        return !url.Contains("http") || last < 0 || url.IndexOf('.', last) >= 0
            ? url
            : url.Insert(last, "/" + ResourceManager.PlatformFolder);
    }

    /// <summary>Writes a line, after those that the file has or in their place.</summary>
    public static void WriteFile(string path, string info, bool overwrite)
    {
        using var file = new StreamWriter(path, append: !overwrite);
        file.WriteLine(info);
    }

    /// <summary>Packs a folder under its own name. False when it is missing, or one of its files can't be read.</summary>
    /// <param name="password">Empty for none.</param>
    public static bool ZipDirectory(string folderToZip, string zipedFile, string password)
    {
        var folder = new DirectoryInfo(Path.TrimEndingDirectorySeparator(folderToZip));
        if (!folder.Exists)
            return false;
        using var zip = new ZipOutputStream(File.Create(zipedFile)) { Password = password };
        zip.SetLevel(6);
        try
        {
            Pack(zip, folder, folder.Name + "/");
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Default.Error(error);
            return false;
        }
    }

    private static void Pack(ZipOutputStream zip, DirectoryInfo folder, string inside)
    {
        zip.PutNextEntry(new ZipEntry(inside));
        foreach (FileInfo file in folder.EnumerateFiles())
        {
            using FileStream content = file.OpenRead();
            zip.PutNextEntry(new ZipEntry(inside + file.Name) { DateTime = Util.Now(), Size = content.Length });
            content.CopyTo(zip);
        }
        foreach (DirectoryInfo below in folder.EnumerateDirectories())
            Pack(zip, below, $"{inside}{below.Name}/");
    }
}
