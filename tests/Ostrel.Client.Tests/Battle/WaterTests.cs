/*
 * Tests the sea in its several forms: the quality settings of Sea, the underwater blur, the wave
 * simulations and the tiled ocean, and the reflectance table. The tests run on a bare engine
 * without a battle, and nodes created after it are played for a moment so that they take up the
 * new settings. Log lines are collected in a list, which lets a test count the warnings about
 * corrected input.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public sealed class WaterTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly List<string> _log = [];

    public WaterTests() => _engine.Log.Write = (_, text) => _log.Add(text);

    public void Dispose()
    {
        _engine.Dispose();
    }

    [Fact]
    public void The_sea_follows_the_quality_level()
    {
        Sea sea = new Node("sea").Add<Sea>();
        Camera camera = new Node("camera").Add<Camera>();
        new Node("water").Add<WaterSurface>();
        _engine.Graphics.Quality = QualityLevel.Best;
        _engine.Play(0.1);
        Assert.True(sea is { HasShadows: true, HasFoam: true, HasSunRays: true, HasShortWaves: true, GridResolution: 254 });

        // A narrow view drops the short waves and brings the grid from 254 down to 128, although
        // the quality is still Best.
        camera.FieldOfView = 20;
        _engine.Play(0.1);
        Assert.True(sea is { HasShortWaves: false, GridResolution: 128 });

        camera.FieldOfView = 60;
        _engine.Graphics.Quality = QualityLevel.Medium;
        _engine.Play(0.1);
        Assert.True(
            sea
                is {
                    HasShadows: false,
                    HasFoam: false,
                    HasSunRays: false,
                    HasShortWaves: false,
                    GridResolution: 128,
                    Reflection: SeaReflection.Scene
                }
        );

        // Going back up matters as much as going down: what Medium switched off has to return.
        _engine.Graphics.Quality = QualityLevel.Best;
        _engine.Play(0.1);
        Assert.True(sea is { HasShadows: true, HasFoam: true, HasSunRays: true });
    }

    [Fact]
    public void A_blur_that_a_menu_lays_over_a_dived_camera_stays_when_it_comes_up()
    {
        new Node("surroundings").Add<Underwater>();
        Camera camera = new Node("camera") { Position = new Vector3(0, -3, 0) }.Add<Camera>();
        _engine.Play(0.1);
        // The camera was under water for a moment before the menu's blur is switched on. Surfacing
        // must end only the diving effect and leave this blur at full strength.
        camera.Node.GetOrAdd<BlurEffect>().Enabled = true;
        camera.Node.Position = new Vector3(0, 3, 0);
        _engine.Play(0.1);
        Assert.True(camera.Node.Get<BlurEffect>() is { Enabled: true, Strength: 1 });
    }

    [Fact]
    public void Impossible_waves_are_corrected()
    {
        // Four arguments are out of bounds and each is replaced with one log line: size 20 becomes
        // 32, wind speed 12 becomes 8, amplitude 1.5 becomes 1 and omega 0.5 becomes 0.8.
        var waves = new WaveSpectrumCPU(20, 12, 1.5f, 0.5f, 2, new Vector4(5488, 392, 28, 2), _engine.Log);
        Assert.Equal((32, 8f, 1f, 0.8f), (waves.Size, waves.m_windSpeed, waves.m_waveAmp, waves.m_omega));
        Assert.Equal(4, _log.Count(l => l.StartsWith("WaveSpectrumCPU::WaveSpectrumCPU\t- ")));
    }

    [Fact]
    public void Staged_waves_are_the_same_ones_later()
    {
        WaveSpectrumCPU Waves() => new(64, 8, 1, 0.84f, 2, new Vector4(5488, 392, 28, 2), _engine.Log);
        WaveSpectrumCPU whole = Waves(),
            staged = Waves();
        whole.SimulateWaves(3);
        // Five calls with the same time make up one full staged pass, whose result must match the
        // single call above.
        for (int i = 0; i < 5; i++)
            staged.SimulateWavesStaged(3);
        var point = new Vector3(-130, 0, 77);
        // Guards the comparison below, which two flat seas would pass as well.
        Assert.NotEqual(0, whole.SampleHeight(point, staged: false));
        Assert.Equal(whole.SampleHeight(point, staged: false), staged.SampleHeight(point, staged: true), 1e-4f);
        Assert.Equal(whole.GetMap1.Pixels, staged.GetMap1.Pixels);
    }

    [Fact]
    public void Tiles_of_the_sea_join()
    {
        const int n = 32;
        var waves = new PhillipsWaves(n, 64, 0.0002f, new Vector2(32, 32), _engine.Log);
        waves.Simulate(5);
        Assert.InRange(waves.Positions.Max(p => p.Y), 0.05f, 20);
        for (int i = 0; i <= n; i++)
        {
            // A row has n + 1 = 33 points, so row i starts at i * 33 and ends 32 later. The last
            // column must equal the first moved by 64 in X, and the last row, from index 1056, the
            // first moved by 64 in Z. Otherwise gaps open between tiles.
            int row = i * (n + 1);
            Assert.True(Vector3.Distance(waves.Positions[row] + new Vector3(64, 0, 0), waves.Positions[row + n]) < 1e-3f);
            Assert.True(Vector3.Distance(waves.Positions[i] + new Vector3(0, 0, 64), waves.Positions[n * (n + 1) + i]) < 1e-3f);
        }
        // The middle index is the wave vector of length zero, by which the Phillips formula would
        // divide. The entry has to be exactly 0.
        Assert.Equal(0, waves.Energy(n / 2, n / 2));
        // Three steps along X and minus three along Z lie at right angles to the wind of (32, 32),
        // and waves across the wind carry no energy.
        Assert.Equal(0, waves.Energy(n / 2 + 3, n / 2 - 3), 1e-9f);
    }

    [Fact]
    public void A_sea_of_tiles_follows_the_camera_and_is_coarse_far_away()
    {
        Camera camera = new Node("camera") { LocalPosition = new Vector3(100, 10, -40) }.Add<Camera>();
        OceanPhillips ocean = new Node("ocean").Add<OceanPhillips>(o =>
        {
            o.N = 32;
            o.M = 32;
            o.m_numGridsX = 20;
            o.m_numGridsZ = 20;
        });
        _engine.Play(0.05);
        // The ocean moves in whole steps of 64 and stays at height 0: 100 rounds to 128 and -40 to
        // -64.
        Assert.Equal(new Vector3(128, 0, -64), ocean.Node.Position);
        Assert.Equal((0, 3), (ocean.GetGridLod(0), ocean.GetGridLod(10)));
        Assert.Equal(400, ocean.Node.Children.Count);
        int Points(string tile) => ocean.Node.Child(tile)!.Need<MeshView>().Mesh!.Positions.Length;
        // Tile 210 is row 10, column 10 of the 20 by 20 tiles, in the middle, with the full 33
        // points a side. Tile 0 is a corner at level 3, where 32 / 8 + 1 leaves 5 points a side.
        Assert.Equal((33 * 33, 5 * 5), (Points("Ocean grid 210"), Points("Ocean grid 0")));
    }

    [Fact]
    public void Water_mirrors_all_light_from_the_side_and_little_from_above()
    {
        // The argument is the cosine of the angle to the surface normal: 0 is a glancing look and
        // 1 is straight down.
        Assert.Equal(1, FresnelLookUp.Reflectance(0), 0.01f);
        Assert.Equal(0.021111844f, FresnelLookUp.Reflectance(1));
        // Pixels have four bytes, so 511 * 4 is the texel for the look straight down, where 0.0211
        // * 255 is stored as 5.
        Assert.Equal((255, 5), (FresnelLookUp.Texture.Pixels[0], FresnelLookUp.Texture.Pixels[511 * 4]));
    }
}
