using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Finds the driver's functions. A context must be current, as it is once the window is open.</summary>
internal static unsafe class GlLoader
{
    private static readonly nint s_library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "opengl32"
        : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
        : "libGL.so.1"
    );

    private static readonly delegate* unmanaged<byte*, nint> s_ask = (delegate* unmanaged<byte*, nint>)AskingFunction();

    public static nint Find(string name)
    {
        if (s_ask is not null)
        {
            nint text = Marshal.StringToCoTaskMemUTF8(name);
            nint found = s_ask((byte*)text);
            Marshal.FreeCoTaskMem(text);
            // Some drivers for Windows answer -1 to 3 where they know nothing.
            if (found > 3)
                return found;
        }
        return NativeLibrary.GetExport(s_library, name);
    }

    private static nint AskingFunction() =>
        OperatingSystem.IsMacOS()
            ? 0
            : NativeLibrary.GetExport(s_library, OperatingSystem.IsWindows() ? "wglGetProcAddress" : "glXGetProcAddressARB");
}
