using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Keel.Desktop;

/// <summary>
/// Listens to the window library while a window opens. The library goes on after a failure and crashes a moment later,
/// so its warning is the last chance to tell the player what is missing.
/// </summary>
internal static unsafe partial class WindowLog
{
    private const string NoPlatform = "65550",
        NoApi = "65542",
        NoVersion = "65543",
        NoFormat = "65545";
    private const uint ErrorIcon = 0x10;

    public static void Listen()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Hear);
    }

    public static void Stop() => Raylib.SetTraceLogLevel(TraceLogLevel.None);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* format, sbyte* arguments)
    {
        string text = Logging.GetLogMessage((IntPtr)format, (IntPtr)arguments);
        if (!text.StartsWith("GLFW: Error: "))
            return;
        string? missing = text.Substring("GLFW: Error: ".Length, 5) switch
        {
            NoPlatform => "no display was found (a Wayland desktop needs Xwayland)",
            NoApi or NoVersion or NoFormat => "the graphics driver lacks OpenGL 3.3",
            _ => null,
        };
        if (missing is not null)
            GiveUp(missing);
    }

    /// <summary>Ends the program with one sentence for the player.</summary>
    public static void GiveUp(string missing)
    {
        string sentence = $"The game's window can't be opened: {missing}.";
        Console.Error.WriteLine(sentence);
        // The console that Windows opens for the game closes with it.
        if (OperatingSystem.IsWindows())
            MessageBox(0, sentence, null, ErrorIcon);
        Environment.Exit(1);
    }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string? title, uint kind);
}
