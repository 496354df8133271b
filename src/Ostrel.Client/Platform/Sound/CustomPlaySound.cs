using Keel;

namespace Ostrel.Client.Platform;

/// <summary>Plays a clip some times over whenever its node is shown.</summary>
public sealed class CustomPlaySound : Component
{
    public SoundClip? Clip;
    public int RepeatCount = 1;

    /// <summary>Seconds before the first play.</summary>
    public float DelayTime;

    /// <summary>Seconds of silence after each play.</summary>
    public float Interval;

    public float Volume = 1;
    public float Pitch = 1;

    protected override void OnShown()
    {
        if (Clip is { } clip)
            Run(Play(clip));
    }

    private IEnumerable<Wait> Play(SoundClip clip)
    {
        yield return Wait.Seconds(DelayTime);
        for (int played = 0; played < Math.Max(RepeatCount, 1); played++)
        {
            Engine.Sound.Play(clip, new SoundOptions { Volume = Volume, Pitch = Pitch });
            yield return Wait.Seconds(Interval + clip.Length);
        }
    }
}
