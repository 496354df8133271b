/*
 * Checks which graphics level is worked out from the device's figures and the screen size, and
 * that a stored level wins afterwards. Each row gets a fresh engine.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Tests.App;

public sealed class QualityTests
{
    /// <summary>
    /// The second and third rows differ only in screen size: 1280x720 gives 2, 1920x1080 gives 1.
    /// </summary>
    [Theory]
    [InlineData(5000, 8, 1024, 1920, 1080, 0)]
    [InlineData(-1, 8, 1024, 1280, 720, 2)]
    [InlineData(-1, 8, 1024, 1920, 1080, 1)]
    [InlineData(-1, 4, 512, 1280, 720, 0)]
    public void The_first_start_chooses_a_level_and_later_ones_keep_the_players(
        int fillRate,
        int processors,
        int memory,
        int width,
        int height,
        int chosen
    )
    {
        using var host = new TestEngine();
        Engine engine = host.Engine;
        engine.Graphics.Device = new GraphicsDevice(fillRate, ShaderLevel: 35, memory, processors);
        engine.Graphics.MonitorSize = new Vector2(width, height);
        AutoQualitySetter.SetGameQuality();
        Assert.Equal((QualityLevel)chosen, engine.Graphics.Quality);

        // A stored 3 means Best, while DefaultLevel still tells the row's own level.
        engine.Preferences.Set("VisualEffect", 3);
        AutoQualitySetter.SetGameQuality();
        Assert.Equal((QualityLevel.Best, chosen), (engine.Graphics.Quality, AutoQualitySetter.DefaultLevel));
    }
}
