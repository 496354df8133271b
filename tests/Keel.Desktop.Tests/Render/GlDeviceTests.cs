/*
 * Checks that GlDevice.Describe estimates a fill rate from the driver's name alone, within bounds
 * that include both ends.
 */
namespace Keel.Desktop.Tests.Render;

public sealed class GlDeviceTests
{
    /// <summary>
    /// Single words are not enough: "LLVM" stands in both the slowest name and a fast one.
    /// </summary>
    [Theory]
    [InlineData("llvmpipe (LLVM 15.0.6, 256 bits)", 0, 100)]
    [InlineData("Mesa Intel(R) UHD Graphics 620 (KBL GT2)", 5000, 10_000)]
    [InlineData("AMD Radeon(TM) Graphics", 14_000, 20_000)]
    [InlineData("Intel(R) Arc(TM) A750 Graphics", 50_000, 100_000)]
    [InlineData("AMD Radeon RX 6600 (radeonsi, navi23, LLVM 15.0.7, DRM 3.49, 6.1.0)", 50_000, 100_000)]
    [InlineData("NVIDIA GeForce RTX 3060/PCIe/SSE2", 50_000, 100_000)]
    public void The_drivers_name_tells_cards_from_chips_in_the_processor(string name, int least, int most) =>
        Assert.InRange(GlDevice.Describe(name).FillRate, least, most);
}
