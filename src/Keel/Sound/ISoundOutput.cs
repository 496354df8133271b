namespace Keel;

/// <summary>Plays sounds on the machine. Without one the game runs on as if it did.</summary>
public interface ISoundOutput
{
    /// <summary>Starts a clip; null if that fails. A long one is streamed.</summary>
    ISoundVoice? Start(SoundClip clip, bool loops, bool isLong);

    /// <summary>Decodes a clip before it is needed.</summary>
    void Prepare(SoundClip clip) { }

    /// <summary>Once a frame.</summary>
    void Update();
}

/// <summary>One clip that plays. Stopping it releases it.</summary>
public interface ISoundVoice
{
    /// <param name="volume">0..1.</param>
    /// <param name="pan">-1 is left, 1 right.</param>
    void Set(float volume, float pitch, float pan);

    void Stop();
}
