using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What is always heard in a battle: the sea or the deep, and the engine and wash of the player's ship.</summary>
public sealed class BattleAmbience : Component
{
    private static readonly SoundOptions s_silent = new() { Loops = true, Volume = 0 };

    private PlayingSound? _sea,
        _deep,
        _engine,
        _wash;

    protected override void OnFrame()
    {
        if (Engine.Sound.Output is null)
            return;
        bool isDived = Engine.Sound.Ear?.Position.Y < 0;
        GameShip? ship = GameShip.playerShip is { isSunk: false } own ? own : null;
        float speed = ship is null ? 0 : MathF.Min(MathF.Abs(ship.Physics.ForwardSpeed) / MathF.Max(ship.Physics.TopSpeed, 0.1f), 1),
            load = ship is null ? 0 : MathF.Abs(ship.Physics.Stall) / 2;
        Blend(ref _sea, "Sounds/Music/water1", isDived ? 0 : 0.4f);
        Blend(ref _deep, "under_water", isDived ? 0.7f : 0);
        Blend(ref _wash, "ship_wash", isDived ? 0 : speed * 0.4f);
        // The engine answers the telegraph at once, long before the ship does.
        Blend(ref _engine, "ship_engine", ship is null ? 0 : 0.2f + 0.35f * load, pitch: 0.8f + 0.2f * load + 0.2f * speed);
    }

    protected override void OnHidden()
    {
        foreach (PlayingSound? loop in (ReadOnlySpan<PlayingSound?>)[_sea, _deep, _engine, _wash])
            loop?.Stop();
    }

    private void Blend(ref PlayingSound? loop, string clip, float volume, float pitch = 1)
    {
        if (loop is not { IsPlaying: true })
            loop = Engine.Sound.Play(clip, s_silent);
        float step = MathF.Min(Engine.Time.RealDelta * 2.5f, 1);
        loop?.Volume = float.Lerp(loop.Volume, volume, step);
        loop?.Pitch = float.Lerp(loop.Pitch, pitch, step);
    }
}
