using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Holds off the system's screen saver by telling it now and then that somebody is there. Nothing has to be undone.</summary>
internal sealed partial class ScreenSaver
{
    private const double EverySeconds = 20;
    private const uint DisplayRequired = 2;
    private const byte UserActivity = 1;
    private const string X11 = "libX11.so.6";

    private double _next;

    public void HoldOff(double now)
    {
        if (now < _next)
            return;
        _next = now + EverySeconds;
        try
        {
            if (OperatingSystem.IsWindows())
                SetThreadExecutionState(DisplayRequired);
            else if (OperatingSystem.IsMacOS())
                UpdateSystemActivity(UserActivity);
            else
                ResetX11();
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException)
        {
            // This system offers no way to change it.
            _next = double.MaxValue;
        }
    }

    private static void ResetX11()
    {
        nint display = XOpenDisplay(0);
        if (display == 0)
            return;
        XResetScreenSaver(display);
        XCloseDisplay(display);
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint flags);

    [LibraryImport("/System/Library/Frameworks/CoreServices.framework/CoreServices")]
    private static partial short UpdateSystemActivity(byte activity);

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial int XResetScreenSaver(nint display);

    [LibraryImport(X11)]
    private static partial int XCloseDisplay(nint display);
}
