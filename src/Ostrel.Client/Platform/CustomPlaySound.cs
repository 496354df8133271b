using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Plays a clip some times over whenever its node is shown.</summary>
public sealed class CustomPlaySound : Component
{
    public string Clip = "";
    public int RepeatCount = 1;

    /// <summary>Seconds before the first play.</summary>
    public float DelayTime;

    /// <summary>Seconds of silence after each play.</summary>
    public float Interval;

    public float Volume = 1;
    public float Pitch = 1;

    protected override void OnShown()
    {
        if (Clip.Length > 0) Run(Play());
    }

    private IEnumerable<Wait> Play()
    {
        yield return Wait.Seconds(DelayTime);
        var sounds = GameSoundManager.Instance.Platform;
        for (var played = 0; played < Math.Max(RepeatCount, 1); played++)
        {
            sounds.PlayEffect(Clip, volume: Volume, pitch: Pitch);
            yield return Wait.Seconds(Interval + (sounds.EffectLength(Clip)?.TotalSeconds ?? 0));
        }
    }
}
