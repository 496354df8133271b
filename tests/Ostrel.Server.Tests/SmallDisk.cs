using System.ComponentModel;
using System.Diagnostics;

namespace Ostrel.Server.Tests;

/// <summary>Runs shell scripts that may mount disks, which nobody else sees and which are gone when the script ends.</summary>
internal static class SmallDisk
{
    /// <summary>Null on systems that don't let this user mount anything.</summary>
    public static string? WhyNot { get; } =
        Run("mount -t tmpfs none /tmp && echo mounted").Contains("mounted") ? null : "No disk can be mounted here";

    /// <returns>All that it printed.</returns>
    public static string Run(string script, params string[] arguments)
    {
        string[] all = ["-rm", "sh", "-c", $"exec 2>&1\n{script}", "sh", .. arguments];
        try
        {
            using Process process = Process.Start(new ProcessStartInfo("unshare", all) { RedirectStandardOutput = true })!;
            string printed = process.StandardOutput.ReadToEnd();
            process.WaitForExit();
            return printed;
        }
        catch (Win32Exception missing)
        {
            return missing.Message;
        }
    }
}

/// <summary>A test that needs a <see cref="SmallDisk"/>.</summary>
public sealed class SmallDiskFactAttribute : FactAttribute
{
    public SmallDiskFactAttribute() => Skip = SmallDisk.WhyNot;
}
