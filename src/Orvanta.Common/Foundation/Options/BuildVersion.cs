using System.Runtime.InteropServices;

namespace Orvanta.Common;

/// <summary>What players quote when they ask for help. The program's own version stands in Directory.Build.props.</summary>
public static class BuildVersion
{
    /// <summary>The program's version, and the protocol's in brackets.</summary>
    public static string Text => $"{typeof(BuildVersion).Assembly.GetName().Version?.ToString(3)}({GameConstants.ProtocolVersion})";

    /// <summary>The same after the channel.</summary>
    public static string Line => $"{GameConstants.Channel} {Text}";

    /// <summary>The first line of a program's log.</summary>
    public static void Log(string program) =>
        Common.Log.Default.Info($"{program} {Text} on {RuntimeInformation.OSDescription}, {DateTimeOffset.Now:yyyy-MM-dd HH:mm zzz}");
}
