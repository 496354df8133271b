using System.Text;
using System.Xml.Linq;

namespace Orvanta.Common;

public static partial class Util
{
    public static string ConfigPath => Folders.Config;

    public static string ExePath => Environment.ProcessPath ?? throw new InvalidOperationException("the program has no entry module");

    /// <summary>The path under which the program was started, where that differs from <see cref="ExePath"/>.</summary>
    [ProcessWide("Describes the process")]
    public static string StartupExePath
    {
        get => field ?? ExePath;
        set;
    }

    public static string ExeDir => Path.GetDirectoryName(ExePath)!;

    public static string DocumentPath => "";

    /// <summary>The root element of an XML file of the configuration folder.</summary>
    public static XElement LoadXmlConfig(string xmlfile)
    {
        string path = Path.Combine(ConfigPath, xmlfile);
        Log.Default.InfoFormat("LoadXmlConfig {0}", path);
        if (!File.Exists(path))
            throw new InvalidOperationException("Xml file " + path + " no exists");
        return XElement.Load(path, LoadOptions.PreserveWhitespace);
    }

    /// <summary>A path of the data folder, unless it is absolute already.</summary>
    public static string FilePath(string raw) => Path.Combine(Folders.Data, raw);

    public static void CopyTo(Stream s, Stream dest) => s.CopyTo(dest, 4096);

    public static byte[] ReadBytes(Stream s)
    {
        using var bytes = new MemoryStream();
        s.CopyTo(bytes);
        return bytes.ToArray();
    }

    public static void WriteUTF8String(Stream s, string text) => s.Write(Encoding.UTF8.GetBytes(text));

    /// <summary>Copies a stream into a file, a new temporary one when none is named, and returns its name.</summary>
    public static string WriteFile(Stream stream, string? filename = null)
    {
        filename ??= Path.GetTempFileName();
        using FileStream file = File.Create(filename);
        stream.CopyTo(file);
        return filename;
    }

    /// <summary>Finds a program the way a shell does: as it stands, then in the folders of PATH.</summary>
    public static string? GetFullPath(string bin)
    {
        if (File.Exists(bin))
            return Path.GetFullPath(bin);
        string folders = Environment.GetEnvironmentVariable("PATH") ?? "";
        return folders.Split(Path.PathSeparator).Select(folder => Path.Combine(folder, bin)).FirstOrDefault(File.Exists);
    }
}
