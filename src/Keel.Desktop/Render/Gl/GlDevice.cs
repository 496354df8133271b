using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Distinguishes a graphics card from a driver that draws with the main processor.</summary>
internal static unsafe class GlDevice
{
    private const int RendererName = 0x1F01;

    private static readonly string[] s_software = ["llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render"];

    public static GraphicsDevice Describe()
    {
        var getString = (delegate* unmanaged<int, nint>)GlLoader.Find("glGetString");
        string name = Marshal.PtrToStringUTF8(getString(RendererName)) ?? "";
        return s_software.Any(name.Contains) ? GraphicsDevice.Software : GraphicsDevice.Card;
    }
}
