using System.Numerics;

namespace Keel;

/// <summary>How a sound is played. Without a place it is heard everywhere alike.</summary>
public sealed record SoundOptions
{
    internal static readonly SoundOptions Plain = new();

    public float Volume { get; init; } = 1;

    public float Pitch { get; init; } = 1;

    /// <summary>Seconds until it begins.</summary>
    public float Delay { get; init; }

    public bool Loops { get; init; }

    public Vector3? At { get; init; }

    /// <summary>The sound stays with the node and ends with it.</summary>
    public Node? On { get; init; }

    /// <summary>Where a sound with a place can't be heard any more, in units.</summary>
    public float Reach { get; init; } = 600;

    /// <summary>One of many like it, as the shots of a battle are: it gives way to louder ones, and leaves room for all others.</summary>
    public bool IsExpendable { get; init; }

    /// <summary>All else is silent as long as it plays.</summary>
    public bool Ducks { get; init; }

    /// <summary>Called when it has played to its end, not when it was stopped.</summary>
    public Action? Ended { get; init; }
}

/// <summary>A sound that plays or is about to.</summary>
public sealed class PlayingSound
{
    internal PlayingSound(SoundClip clip, SoundOptions options, double now)
    {
        Clip = clip;
        Options = options;
        Volume = options.Volume;
        Pitch = options.Pitch;
        UntilStart = options.Delay;
        StartTime = now + options.Delay;
        Left = clip.Length;
    }

    public SoundClip Clip { get; }

    public SoundOptions Options { get; }

    public float Volume { get; set; }

    public float Pitch { get; set; }

    public bool IsPlaying { get; private set; } = true;

    /// <summary>Seconds of the clip that are still to come.</summary>
    public float Left { get; internal set; }

    internal float UntilStart { get; set; }

    internal double StartTime { get; }

    internal ISoundVoice? Voice { get; set; }

    public void Stop()
    {
        Voice?.Stop();
        End();
    }

    internal void End()
    {
        IsPlaying = false;
        Voice = null;
    }
}
