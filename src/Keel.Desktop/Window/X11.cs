using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>What the window library doesn't pass on of a Linux desktop. Each call has a connection of its own.</summary>
internal static unsafe partial class X11
{
    private const string Library = "libX11.so.6";
    private const uint CoreKeyboard = 0x100;

    public static void ResetScreenSaver()
    {
        nint display = XOpenDisplay(0);
        if (display == 0)
            return;
        XResetScreenSaver(display);
        XCloseDisplay(display);
    }

    /// <summary>The symbol on a key in the layout that is in use; for ASCII characters it is their code.</summary>
    public static uint SymbolOn(byte keyCode)
    {
        nint display = XOpenDisplay(0);
        if (display == 0)
            return 0;
        // The first byte of the state is the layout's number.
        byte* state = stackalloc byte[64];
        uint symbol = XkbGetState(display, CoreKeyboard, state) == 0 ? (uint)XkbKeycodeToKeysym(display, keyCode, state[0], 0) : 0;
        XCloseDisplay(display);
        return symbol;
    }

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(Library)]
    private static partial int XResetScreenSaver(nint display);

    [LibraryImport(Library)]
    private static partial int XkbGetState(nint display, uint device, byte* state);

    [LibraryImport(Library)]
    private static partial nuint XkbKeycodeToKeysym(nint display, byte keyCode, int group, int level);
}
