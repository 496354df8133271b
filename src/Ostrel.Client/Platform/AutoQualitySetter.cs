using System.Numerics;
using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Chooses how much the picture may cost when the game first runs on a machine; later it keeps to what is stored.</summary>
public sealed class AutoQualitySetter : Component
{
    private const string LevelKey = "VisualEffect",
        DefaultKey = "VisualEffectDefault";

    /// <summary>What the levels above the lowest ask of the fill rate. The best is only ever chosen by the player.</summary>
    private static readonly int[] s_costs = [200, 320];

    /// <summary>The level in use, from 0 to 3. One that is set is shown at once, and kept.</summary>
    public static int Level
    {
        get => (int)Engine.Current.Graphics.Quality;
        set
        {
            int level = Math.Clamp(value, (int)QualityLevel.Low, (int)QualityLevel.Best);
            Engine.Current.Graphics.Quality = (QualityLevel)level;
            Engine.Current.Preferences.Set(LevelKey, level);
        }
    }

    /// <summary>The level that was chosen for this machine.</summary>
    public static int DefaultLevel => Engine.Current.Preferences.GetInt(DefaultKey);

    public static void SetGameQuality()
    {
        Engine engine = Engine.Current;
        int level = engine.Preferences.GetInt(LevelKey, -1);
        if (level == -1)
            engine.Preferences.Set(DefaultKey, level = Choose(engine.Graphics.Device, engine.Graphics.MonitorSize));
        Level = level;
    }

    protected override void OnStarted() => SetGameQuality();

    /// <param name="screen">The monitor's size: the first window is small, and soon fills it.</param>
    private static int Choose(GraphicsDevice device, Vector2 screen)
    {
        int fillRate = device.FillRate >= 0 ? device.FillRate : EstimateFillRate(device);
        double need = (screen.X * screen.Y + 120_000) * 0.00003;
        return s_costs.Count(cost => need * cost < fillRate);
    }

    private static int EstimateFillRate(GraphicsDevice device)
    {
        int rate = device.ShaderLevel switch
        {
            < 10 => 1000,
            < 20 => 1300,
            < 30 => 2000,
            _ => 3000,
        };
        rate *= device.Processors switch
        {
            >= 6 => 3,
            >= 3 => 2,
            _ => 1,
        };
        return device.Memory switch
        {
            >= 800 => rate * 2,
            <= 512 => rate / 2,
            _ => rate,
        };
    }
}
