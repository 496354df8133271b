using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>
/// Keeps Linux's sound library quiet. Without a sound device it writes dozens of lines to the terminal; the game says it
/// in one.
/// </summary>
internal static unsafe partial class AlsaLog
{
    public static void Silence()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetHandler(&Ignore);
        }
        catch (DllNotFoundException)
        {
            // Then nothing will write either.
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }
}
