namespace Orvanta.Common;

/// <summary>
/// Readers of configuration files say here what they would read again. The files are read once in a process, so
/// the request is only logged.
/// </summary>
public static class ConfigFile
{
    public delegate void ConfigFileHandler(string filename);

    public static void Watch(string filename, ConfigFileHandler handler) => Log.Default.InfoFormat("ConfigFile.Watch {0}", filename);
}
