using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// A sound of an effect, at its place. An effect may have several: a crack that carries a short way and a boom that carries far
/// make a gun sound dull from afar.
/// </summary>
public sealed class EffectSound : Component
{
    /// <summary>In units a second: slow enough to notice, fast enough to tell which flash a boom belongs to.</summary>
    private const float SpeedOfSound = 450;

    /// <summary>The player's own guns are heard as they fire.</summary>
    private const float Near = 40;

    private PlayingSound? _loop;

    public string Clip { get; set; } = "";

    public float Volume { get; set; } = 1;

    /// <summary>How far it is heard, in units.</summary>
    public float Reach { get; set; } = 300;

    /// <summary>The sizes of the effect that have this sound: from, and up to but not including.</summary>
    public Vector2 Sizes { get; set; } = new(0, float.MaxValue);

    /// <summary>Sounds for as long as the node is active and within reach.</summary>
    public bool Loops { get; set; }

    public void PlayAt(Vector3 position, float size)
    {
        float distance = DistanceFromEar(position);
        if (distance >= Reach || size < Sizes.X || size >= Sizes.Y)
            return;
        Engine.Sound.Play(
            Clip,
            new SoundOptions
            {
                At = position,
                Reach = Reach,
                Volume = Volume,
                Pitch = Detuned() / MathF.Pow(size, 0.12f),
                Delay = MathF.Max(0, distance - Near) / SpeedOfSound,
                IsExpendable = true,
            }
        );
    }

    protected override void OnFrame()
    {
        if (!Loops)
            return;
        // A loop out of earshot gives its voice back.
        if (DistanceFromEar(Node.Position) >= Reach)
            StopLoop();
        else
            _loop ??= Engine.Sound.Play(
                Clip,
                new SoundOptions
                {
                    On = Node,
                    Reach = Reach,
                    Volume = Volume,
                    Pitch = Detuned(),
                    Loops = true,
                }
            );
    }

    protected override void OnHidden() => StopLoop();

    private static float Detuned() => 0.92f + Random.Shared.NextSingle() * 0.16f;

    private float DistanceFromEar(Vector3 position) =>
        Engine.Sound is { Output: not null, Ear: { } ear } ? Vector3.Distance(ear.Position, position) : float.MaxValue;

    private void StopLoop()
    {
        _loop?.Stop();
        _loop = null;
    }
}
