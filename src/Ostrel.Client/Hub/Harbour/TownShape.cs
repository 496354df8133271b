/*
 * Adds one quarter of the town to the ShapeBuilder it is given. Build sets the tall front row,
 * then walks a jittered grid up the slope, where Plot decides from the land and the distance
 * whether a house, a tree, both or nothing stands. Positions are in scene units and the sizes of
 * buildings in metres. All choices draw from one random sequence, so an added or removed draw
 * changes everything built after it.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Models;

namespace Ostrel.Client.Hub;

/// <summary>
/// The town behind the quay: a row of tall houses along the harbour, and behind it small ones among trees, as far up the slope
/// as it is not too steep. It comes in quarters from south to north.
/// </summary>
public sealed class TownShape(LandForm land, int quarter, ShapeBuilder houses)
{
    public const int Quarters = 4;

    private const float Metres = 10,
        South = -118,
        QuarterLength = 56;

    /// <summary>The shader draws windows in storeys from sea level, so houses stand on whole ones.</summary>
    private const float Storey = 3;

    private const float Front = LandForm.QuayX - LandForm.QuayDepth;

    private static readonly Color[] s_walls =
    [
        new(0.7f, 0.64f, 0.53f),
        new(0.62f, 0.57f, 0.5f),
        new(0.7f, 0.68f, 0.63f),
        new(0.55f, 0.41f, 0.33f),
        new(0.58f, 0.61f, 0.6f),
        new(0.68f, 0.57f, 0.4f),
    ];

    private static readonly Color[] s_roofs =
    [
        new(0.42f, 0.24f, 0.17f),
        new(0.35f, 0.22f, 0.17f),
        new(0.47f, 0.3f, 0.21f),
        new(0.24f, 0.25f, 0.27f),
    ];

    /// <summary>
    /// Each quarter has its own seed, so it comes out the same whichever quarters are built before
    /// it.
    /// </summary>
    private readonly Random _random = new(11 + quarter);

    public void Build()
    {
        float south = South + quarter * QuarterLength,
            north = south + QuarterLength;
        for (float z = south; z < north; z += 2.8f)
            if (z is > LandForm.QuaySouth and < LandForm.QuayNorth)
                House(Front + 0.6f, z, 24, 26, 6 + _random.Next(4), 0);
        for (float x = Front - 4; x > -140; x -= 3.1f)
        for (float z = south; z < north; z += 2.7f)
            Plot(x + _random.NextSingle() * 1.6f, z + _random.NextSingle() * 1.6f);
        // Quarters 1 and 3 have a church, at z = -62 + 43 = -19 and 50 + 43 = 93.
        if (quarter % 2 == 1)
            Church(-78, south + 43);
    }

    private void Plot(float x, float z)
    {
        if (land.HeightAt(x, z) < 0.5f)
            return;
        // aside is 0 from z = -63 to 47, the middle of the town, and grows beyond that.
        float behind = Front - x,
            aside = MathF.Max(MathF.Abs(z + 8) - 55, 0);
        // Crowding thins out uphill and to the sides. With noise 0.5, 50 behind the front and
        // aside 0 it is 0.35 + 0.75 - 0.4 = 0.7, which beats the random threshold of 0.62 to 0.82
        // in about 40 of 100 cases. Ground steeper than about 33 degrees gets no house.
        float crowd = land.Noise(x * 0.07f + 3, z * 0.07f) * 0.7f + 0.75f - behind * 0.008f - aside * 0.011f;
        if (crowd > 0.62f + _random.NextSingle() * 0.2f && land.NormalAt(x, z).Y > 0.84f)
        {
            float yaw = _random.Next(-14, 14) + (_random.Next(3) == 0 ? 90 : 0);
            House(x, z, 9 + _random.NextSingle() * 5, 11 + _random.NextSingle() * 11, 3 + _random.Next(behind < 18 ? 3 : 2), yaw);
        }
        if (crowd > 0.35f && _random.Next(4) > 0)
            Tree(x + 1.3f, z + _random.NextSingle() * 2 - 1);
    }

    private void House(float x, float z, float width, float length, int storeys, float yaw)
    {
        // Rounds down to a whole storey at least 1.2 m under the ground, so that the downhill side
        // doesn't hang free: ground at 8.5 m gives 2.83 - 0.4, rounded to 2, and a floor at 6 m.
        float floor = MathF.Floor(land.HeightAt(x, z) * Metres / Storey - 0.4f) * Storey;
        var walls = new Paint(s_walls[_random.Next(s_walls.Length)], Surface.Steel);
        var tiles = new Paint(s_roofs[_random.Next(s_roofs.Length)], Surface.Bare);
        using ShapeBuilder.Frame _ = houses.At(new Vector3(x * Metres, floor, z * Metres), yaw);
        houses.Gabled(width, length, storeys * Storey, MathF.Min(width * 0.4f, 7), walls, tiles);
    }

    private void Tree(float x, float z)
    {
        float high = 9 + _random.NextSingle() * 8,
            wide = 4.5f + _random.NextSingle() * 3.5f;
        var leaves = Color.Mix(new Color(0.15f, 0.23f, 0.12f), new Color(0.27f, 0.33f, 0.15f), _random.NextSingle());
        // The height is read anew, since the tree stands beside its plot's point.
        Vector3 foot = new Vector3(x, land.HeightAt(x, z), z) * Metres;
        houses.Turned(foot, [new(wide * 0.8f, 0), new(wide, high * 0.6f), new(0, high)], new Paint(leaves, Surface.Bare), 5);
    }

    private void Church(float x, float z)
    {
        var stone = new Paint(new Color(0.64f, 0.6f, 0.52f), Surface.Bare);
        using ShapeBuilder.Frame _ = houses.At(new Vector3(x, land.HeightAt(x, z), z) * Metres - new Vector3(0, 2, 0), 20);
        houses.Gabled(18, 42, 17, 11, stone, new Paint(s_roofs[3], Surface.Bare));
        // The nave ends at z = 21 and the tower begins at 20.5, so they join. The spire starts at
        // the tower's 46 m and tapers over 26 m more.
        houses.Box(new(0, 0, 26), new(11, 46, 11), stone);
        houses.Block(new(0, 46, 26), new(11.6f, 11.6f), new(0.4f, 0.4f), 26, 0, stone with { Color = new Color(0.3f, 0.46f, 0.41f) });
    }
}
