using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Guesses from the driver's name how fast the machine draws.</summary>
internal static unsafe class GlDevice
{
    private const int RendererName = 0x1F01;

    /// <summary>What an ordinary card with memory of its own fills, in millions of pixels a second.</summary>
    private const int CardFillRate = 60_000;

    /// <summary>Parts of names with the fill rates of such devices, roughly. The first that fits counts.</summary>
    private static readonly (string Part, int FillRate)[] s_known =
    [
        .. new[] { "llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render" }.Select(static name =>
            (name, GraphicsDevice.Software.FillRate)
        ),
        ("Arc(TM) A", CardFillRate),
        ("Arc(TM) B", CardFillRate),
        ("Arc", 20_000),
        ("Iris", 15_000),
        ("Intel", 7000),
        ("SVGA3D", 7000),
        ("virgl", 7000),
        ("Apple", 30_000),
        // Of AMD's names only those of chips in the processor have this word.
        ("Graphics", 15_000),
    ];

    public static GraphicsDevice Describe()
    {
        var getString = (delegate* unmanaged<int, nint>)GlLoader.Find("glGetString");
        return Describe(Marshal.PtrToStringUTF8(getString(RendererName)) ?? "");
    }

    internal static GraphicsDevice Describe(string name)
    {
        (string? part, int fillRate) = s_known.FirstOrDefault(known => name.Contains(known.Part));
        return GraphicsDevice.Card with { FillRate = part is null ? CardFillRate : fillRate };
    }
}
