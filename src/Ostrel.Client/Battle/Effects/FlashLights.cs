using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The light that an effect throws on the ships around it for a moment.</summary>
public sealed class EffectFlash : Component
{
    public float Intensity { get; set; } = 2;

    public float Range { get; set; } = 6;

    public float Seconds { get; set; } = 0.25f;
}

/// <summary>The few lights that all flashes share; the oldest is taken for the next.</summary>
internal sealed class FlashLights : Component
{
    private static readonly Color s_firelight = new(1, 0.5f, 0.18f);

    private readonly (Light? Light, float Fading)[] _flashes = new (Light?, float)[3];
    private int _next;

    public void Show(EffectFlash flash, in Pose pose)
    {
        // Each light costs every pixel of every ship, so one that is out of sight or lost in daylight on a slow machine is left out.
        GraphicsWorld world = Engine.Graphics;
        if (world.Quality == QualityLevel.Low && world.Sky is not { Light.IsNight: true })
            return;
        if (world.MainCamera?.WorldToViewport(pose.Position) is not { Z: > 0, X: > -0.2f and < 1.2f })
            return;
        Light light =
            _flashes[_next].Light ?? new Node("Flash", Node).Add<Light>(static l => (l.Kind, l.Color) = (LightKind.Point, s_firelight));
        light.Node.Position = pose.Position;
        (light.Intensity, light.Range) = (flash.Intensity, flash.Range * pose.Scale.Y);
        _flashes[_next] = (light, flash.Intensity / flash.Seconds);
        _next = (_next + 1) % _flashes.Length;
    }

    protected override void OnFrame()
    {
        foreach ((Light? light, float fading) in _flashes)
            light?.Intensity = MathF.Max(light.Intensity - fading * Engine.Time.Delta, 0);
    }
}
