/*
 * Paints a top view of a battle field, one pixel to every four units. Register lets the asset
 * system ask for a chart by path; Draw then builds a relief, climate and ground cover of its own
 * at the picture's resolution, and ColorAt colors each pixel. The ground rules are those of the
 * battle's land, so the chart shows the same woods, beaches and lava.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Draws a map for the mini-map: dark water on which icons stand out, pale shallows, and land with shaded relief.</summary>
public static class MapChart
{
    private const string Folder = "picture/miniMap/";
    private const float UnitsPerPixel = 4;

    private static readonly Color s_deep = new(0.05f, 0.13f, 0.21f),
        s_coast = new(0.86f, 0.85f, 0.76f);
    /// <summary>
    /// Light comes from the chart's upper left, as larger Z is drawn higher up.
    /// </summary>
    private static readonly Vector3 s_toLight = Vector3.Normalize(new Vector3(-1, 1.3f, 1));

    /// <summary>Makes each map's chart an asset: the folder's name followed by the map's key.</summary>
    public static void Register(Engine engine) =>
        engine.Assets.AddMaker(path =>
            path.StartsWith(Folder, StringComparison.OrdinalIgnoreCase)
            && BattleField.Find(engine.Assets.Files, path[Folder.Length..]) is { } field
                ? Draw(field, engine)
                : null
        );

    /// <summary>Without a window the picture has a size but no pixels.</summary>
    internal static Texture Draw(BattleField field, Engine engine)
    {
        (int width, int height) = ((int)(field.Size.X / UnitsPerPixel), (int)(field.Size.Y / UnitsPerPixel));
        var chart = new Texture(Folder + field.Key, width, height) { Repeats = false };
        if (!engine.Graphics.HasWindow)
            return chart;
        MapSheet sheet = MapGeometry.Of(field, engine.Assets.Files).Sheet;
        var climate = Climate.Of(sheet, engine.Assets.Files);
        // One cell is one pixel, so the loops can use column and row for both. The negative margin
        // draws the grid in by half a pixel, to the pixels' centres.
        var relief = new Relief(sheet.Land, field.Size, UnitsPerPixel, margin: -UnitsPerPixel / 2);
        var ground = new GroundCover(relief, sheet, climate);
        byte[] pixels = new byte[width * height * 4];
        // Rows are written from the last to the first, which turns the picture so that larger Z is
        // at the top.
        for (int row = 0; row < height; row++)
        for (int column = 0; column < width; column++)
            LandPictures.Put(pixels, (height - 1 - row) * width + column, ColorAt(relief, ground, climate, column, row));
        return chart.SetPixels(pixels);
    }

    private static Color ColorAt(Relief relief, GroundCover ground, Climate climate, int column, int row)
    {
        float height = relief[column, row];
        if (height <= 0)
        {
            var water = Color.Mix(s_deep, climate.Shallows, relief.Shallowness(column, row) * 0.45f);
            // A pale rim marks the coast: it fades in from a depth of 2.2 up to the waterline,
            // where it covers 85 percent.
            return Color.Mix(water, s_coast, GradientNoise.Step(-2.2f, 0, height) * 0.85f);
        }
        GroundCover.Cover cover = ground.At(column, row);
        Vector3 normal = relief.NormalAt(column, row);
        var land = Color.Mix(cover.Color, climate.Leaves, GradientNoise.Step(0.3f, 0.7f, cover.Woods) * 0.5f);
        // The edges are given high to low, so rock grows as the ground gets steeper: with Steep at
        // 0.68, from none at a normal Y of 0.78 to all at 0.58.
        land = Color.Mix(land, climate.Rock, GradientNoise.Step(climate.Steep + 0.1f, climate.Steep - 0.1f, normal.Y));
        // Slopes turned away keep 0.62, level ground gets about 0.96 and slopes that face the
        // light up to 1.12.
        float light = 0.62f + 0.5f * MathF.Max(Vector3.Dot(normal, s_toLight), 0);
        // Lava is mixed in after the light, so that it glows on dark slopes too.
        return Color.Mix(Color.Mix(land, s_coast, 0.18f) * new Color(light, light, light), new Color(1, 0.4f, 0.1f), cover.Lava);
    }
}
