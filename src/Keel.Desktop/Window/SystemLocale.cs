using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Asks the system which language its user reads.</summary>
public static unsafe partial class SystemLocale
{
    private const int LongestName = 85;

    /// <summary>As "zh_TW.UTF-8" or "ko-KR"; English where the system doesn't say.</summary>
    public static string Read()
    {
        foreach (string variable in (ReadOnlySpan<string>)["LC_ALL", "LC_MESSAGES", "LANG"])
            if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } locale)
                return locale;
        char* name = stackalloc char[LongestName];
        // Not the default locale: that is the region, whose formats many use with another language.
        return OperatingSystem.IsWindows() && LCIDToLocaleName(GetUserDefaultUILanguage(), name, LongestName, 0) > 0
            ? new string(name)
            : "en";
    }

    [LibraryImport("kernel32")]
    private static partial ushort GetUserDefaultUILanguage();

    [LibraryImport("kernel32")]
    private static partial int LCIDToLocaleName(uint language, char* name, int room, uint flags);
}
