using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Holds off the system's screen saver by telling it now and then that somebody is there. Nothing has to be undone.</summary>
internal sealed partial class ScreenSaver
{
    private const double EverySeconds = 20;
    private const uint DisplayRequired = 2;
    private const byte UserActivity = 1;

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
                X11.ResetScreenSaver();
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException)
        {
            // This system offers no way to change it.
            _next = double.MaxValue;
        }
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint flags);

    [LibraryImport("/System/Library/Frameworks/CoreServices.framework/CoreServices")]
    private static partial short UpdateSystemActivity(byte activity);
}
