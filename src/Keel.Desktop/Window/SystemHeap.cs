using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>The memory of the C library, from which a software renderer takes large buffers for every draw call.</summary>
internal static unsafe class SystemHeap
{
    private const int TrimThreshold = -1,
        TopPad = -2,
        MapThreshold = -3,
        Megabyte = 1 << 20;

    /// <summary>
    /// Lets Linux keep freed buffers for the next call. Handed back to the system each time, they cost a third of the frame.
    /// </summary>
    public static void KeepLargeBuffers()
    {
        if (!NativeLibrary.TryLoad("libc.so.6", out nint library))
            return;
        if (!NativeLibrary.TryGetExport(library, "mallopt", out nint found))
            return;
        var set = (delegate* unmanaged<int, int, int>)found;
        set(MapThreshold, 32 * Megabyte);
        set(TrimThreshold, 256 * Megabyte);
        set(TopPad, 16 * Megabyte);
    }
}
