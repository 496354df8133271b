/*
 * Bakes the ground's color, woods, lava, slope, sunlight and openness into textures, one texel to
 * a grid point. The constructor fills the two land pictures and hands them to the Terrain
 * material; Shore makes the sea's picture from the same relief and shadows when it is called. Both
 * write their pixels through Put, which MapChart uses too.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The land seen from above, baked into the pictures that the terrain and sea shaders read. They carry all fine relief, so the
/// meshes can be coarse.
/// </summary>
internal sealed class LandPictures
{
    /// <summary>The sea is smooth enough for a picture of half the resolution.</summary>
    private const int ShoreStride = 2;

    /// <summary>In the cover's alpha, woods lie above this value and lava below.</summary>
    private const float Bare = 0.25f;

    private readonly Relief _relief;
    private readonly Climate _climate;
    private readonly LandShadows _shadows;

    public LandPictures(Relief relief, Climate climate, GroundCover ground, LandShadows shadows)
    {
        (_relief, _climate, _shadows) = (relief, climate, shadows);
        byte[] cover = new byte[relief.Columns * relief.Rows * 4],
            shape = new byte[cover.Length];
        // Rows can run in parallel because each writes only its own texels and the relief, ground
        // and shadows are only read.
        Parallel.For(
            0,
            relief.Rows,
            row =>
            {
                for (int column = 0, at = row * relief.Columns; column < relief.Columns; column++, at++)
                {
                    GroundCover.Cover here = ground.At(column, row);
                    // Moves the normal from -1..1 to 0..1. Only X and Z are stored; land points
                    // upwards, so Y follows from them.
                    Vector3 normal = relief.NormalAt(column, row) / 2 + new Vector3(0.5f);
                    // Full woods give an alpha of 1, bare ground 0.25 and full lava 0. The two can
                    // share a channel because GroundCover sets woods to 0 wherever there is lava.
                    Put(cover, at, here.Color.WithAlpha(Bare + here.Woods * (1 - Bare) - here.Lava * Bare));
                    Put(shape, at, new Color(normal.X, normal.Z, shadows.SunAt(column, row), here.Openness * 0.8f));
                }
            }
        );
        // The area turns a place into texture coordinates: subtract its first two parts, multiply
        // by the last two. It starts half a cell before the origin because grid points lie at the
        // centres of texels.
        Terrain = new Material("terrain") { CastsShadow = false }
            .Set("cover", Picture("Land cover", relief.Columns, relief.Rows, cover))
            .Set("shape", Picture("Land shape", relief.Columns, relief.Rows, shape))
            .Set(
                "area",
                new Vector4(
                    relief.Origin - new Vector2(relief.Cell / 2),
                    1 / (relief.Columns * relief.Cell),
                    1 / (relief.Rows * relief.Cell)
                )
            )
            .Set("rock", climate.Rock.WithAlpha(climate.Strata))
            .Set("leaves", climate.Leaves)
            .Set("steep", climate.Steep);
    }

    public Material Terrain { get; }

    /// <summary>
    /// The index counts pixels, not bytes; each takes four bytes.
    /// </summary>
    public static void Put(byte[] pixels, int index, Color color) => BitConverter.TryWriteBytes(pixels.AsSpan(index * 4), color.ToRgba());

    public Shore Shore()
    {
        int columns = _relief.Columns / ShoreStride,
            rows = _relief.Rows / ShoreStride;
        byte[] pixels = new byte[columns * rows * 4];
        for (int y = 0; y < rows; y++)
        for (int x = 0; x < columns; x++)
        {
            (int column, int row) = (x * ShoreStride, y * ShoreStride);
            // This is 1 at the waterline and falls to 0 where the water is as deep as the seabed
            // gets at Reach from the shore.
            float near = 1 + _relief[column, row] / (Landmass.SeabedSlope * Keel.Shore.Reach);
            // The rim's texels go on for ever, so they must be open sea.
            bool isRim = x == 0 || y == 0 || x == columns - 1 || y == rows - 1;
            Put(
                pixels,
                y * columns + x,
                isRim ? new Color(0, 0, 1) : new Color(_relief.Shallowness(column, row), near, _shadows.SunAt(column, row))
            );
        }
        float cell = _relief.Cell * ShoreStride;
        // As with the land's area, the corner lies half a texel before the origin, here with
        // texels two cells wide.
        return new Shore(
            Picture("Shore", columns, rows, pixels),
            _relief.Origin - new Vector2(cell / 2),
            new Vector2(columns, rows) * cell,
            _climate.Shallows
        );
    }

    private static Texture Picture(string name, int width, int height, byte[] pixels) =>
        new Texture(name, width, height) { Repeats = false }.SetPixels(pixels);
}
