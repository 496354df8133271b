/*
 * Checks the sea maps: what blocks a ship or a shell, how far each side has to sail, and where
 * ships start. Load plays a map's scene for a moment before it hands out the SeaMap, while the
 * distance test builds its geometry from the battle files and needs no scene. The layout test uses
 * a bare Node.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public sealed class SeaMapTests : IDisposable
{
    private readonly Engine _engine = new();

    public SeaMapTests() => _engine.Assets.Files.AddFolder(ContentFolder.Find());

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void An_island_stops_ships_at_its_shore_and_shells_on_its_slopes()
    {
        SeaMap map = Load("TwinIslands");
        Vector3 sound = map.Field.Center,
            beyond = sound + new Vector3(-380, 0, 0),
            high = new(0, 12, 0),
            deep = new(0, -8, 0);
        uint terrain = _engine.Layers.Mask("Terrain"),
            walls = _engine.Layers.Mask("rock");

        // Eight below the surface the ray runs west into rock, so three to the east of the hit is
        // water and three to the west is land.
        Assert.True(_engine.Physics.Linecast(sound + deep, beyond + deep, out RayHit shore, walls));
        Assert.True(map.IsWater(shore.Point + new Vector3(3, 0, 0)));
        Assert.False(map.IsWater(shore.Point - new Vector3(3, 0, 0)));
        // At height 12 the same line misses the rock and meets only the terrain.
        Assert.False(_engine.Physics.Linecast(sound + high, beyond + high, out _, walls));
        Assert.True(_engine.Physics.Linecast(sound + high, beyond + high, out RayHit slope, terrain));
        Assert.Equal(high.Y, map.HeightAt(slope.Point), 1f);
        Assert.False(map.Navigation(8).IsClear(sound, beyond));
    }

    [Fact]
    public void Both_sides_sail_about_equally_far_to_the_circles_of_every_map()
    {
        var path = new List<Vector3>();
        foreach (BattleField field in BattleField.ReadAll(_engine.Assets.Files))
        {
            NavMesh water = MapGeometry.Of(field, _engine.Assets.Files).Navigation(MapGeometry.WideClearance);
            float Voyages(int side) =>
                field.Starts(side, grade: 5).Sum(start => field.Circles.Sum(circle => Voyage(start.Position, circle.Center)));
            // A missing path gives NaN, which passes through both sums and the ratio and fails the
            // range check, as no comparison with NaN is true.
            float Voyage(Vector3 from, Vector3 to) =>
                water.FindPath(from, to, path) ? path.Zip(path.Skip(1), Vector3.Distance).Sum() : float.NaN;

            float ratio = Voyages(BattleField.South) / Voyages(BattleField.North);

            Assert.True(ratio is > 0.97f and < 1.03f, $"{field.Key}: {ratio}");
        }
    }

    [Theory]
    [InlineData(3, 3, 0, 9, -30, -30)]
    [InlineData(2, 1, 90, 2, 0, 15)]
    public void A_player_start_lays_out_a_turned_grid_around_its_node(int columns, int rows, float direction, int count, float x, float z)
    {
        PlayerStart start = new Node("Start") { Position = new Vector3(100, 0, 200) }.Add<PlayerStart>();
        (start.Col, start.Row, start.Direction) = (columns, rows, direction);

        Assert.Equal(count, start.SpawnLocations.Count);
        // Spots lie 30 apart: three columns begin at -30. Two begin at (-15, 0), which a turn by
        // 90 degrees brings to (0, 15).
        Assert.True(Vector3.Distance(new Vector3(100 + x, 0, 200 + z), start.SpawnLocations[0]) < 0.01f);
    }

    private SeaMap Load(string key)
    {
        _engine.Scenes.Load(key);
        _engine.Play(seconds: 0.1);
        return _engine.Singles.Need<SeaMap>();
    }
}
