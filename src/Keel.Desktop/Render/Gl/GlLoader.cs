using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Finds the driver's functions. A context must be current, as it is once the window is open.</summary>
internal static unsafe class GlLoader
{
    private static readonly nint Library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "opengl32"
        : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
        : "libGL.so.1"
    );

    private static readonly delegate* unmanaged<byte*, nint> Ask = (delegate* unmanaged<byte*, nint>)AskingFunction();

    public static nint Find(string name)
    {
        if (Ask != null)
        {
            nint text = Marshal.StringToCoTaskMemUTF8(name);
            nint found = Ask((byte*)text);
            Marshal.FreeCoTaskMem(text);
            // Some drivers for Windows answer -1 to 3 where they know nothing.
            if (found > 3)
                return found;
        }
        return NativeLibrary.GetExport(Library, name);
    }

    private static nint AskingFunction() =>
        OperatingSystem.IsMacOS()
            ? 0
            : NativeLibrary.GetExport(Library, OperatingSystem.IsWindows() ? "wglGetProcAddress" : "glXGetProcAddressARB");
}
