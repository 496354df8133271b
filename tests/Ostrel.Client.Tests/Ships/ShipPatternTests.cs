/*
 * Checks the textures that ShipPatterns draws from a one-pattern sheet, reading their raw pixels,
 * and that repeated requests for the same paint and ship return one material.
 */
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Tests.Ships;

public class ShipPatternTests
{
    private const string Sheet = "pattern banner\n  low color=FF0000 part=0.5 soft=0\n";

    [Fact]
    public void A_pattern_covers_what_its_sheet_says_and_soot_covers_more()
    {
        ShipPatterns patterns = Patterns();

        Texture banner = patterns.Texture("banner");
        Assert.Equal(Color.Clear.ToRgba(), Pixel(banner, 100, 10));
        // With part=0.5, row 10 stays clear while row 120 has the full colour.
        Assert.Equal(new Color(1, 0, 0).ToRgba(), Pixel(banner, 100, 120));

        Assert.InRange(Painted(patterns.Texture("Default_Damaged")), 0.1, 0.9);
        // An average of exactly 1 means that no pixel of the destroyed ship is left unpainted.
        Assert.Equal(1, Painted(patterns.Texture("Default_Destroyed")));
    }

    [Fact]
    public void Equal_ships_in_equal_paint_share_a_material()
    {
        ShipPatterns patterns = Patterns();
        ShipModel ship = ShipModelTests.Builder.Build(ShipModelTests.Plans[0]);

        Assert.Same(patterns.Paint("banner", ship), patterns.Paint("banner", ship));
        Assert.Empty(patterns.Paint("Default", ship).Textures);
    }

    private static ShipPatterns Patterns()
    {
        var sheets = new ModelSheets();
        sheets.Add(Sheet, "patterns.txt");
        return new ShipPatterns(sheets);
    }

    /// <summary>
    /// Pixels run row by row with four bytes each.
    /// </summary>
    private static uint Pixel(Texture t, int x, int y) => BitConverter.ToUInt32(t.Pixels, (y * t.Width + x) * 4);

    /// <summary>
    /// The share of pixels, from 0 to 1, whose fourth byte, the alpha, is above 20; fainter ones
    /// count as unpainted.
    /// </summary>
    private static double Painted(Texture t) => Enumerable.Range(0, t.Width * t.Height).Average(i => t.Pixels[i * 4 + 3] > 20 ? 1.0 : 0);
}
