namespace Keel;

/// <summary>Plays sounds on the machine. Without one the game runs on as if it did.</summary>
public interface ISoundOutput
{
    /// <summary>A voice begins when its volume is first set, and ends with its clip or when it is stopped.</summary>
    ISoundVoice? Start(SoundClip clip, bool loops);

    /// <summary>Once a frame.</summary>
    void Update() { }
}

/// <summary>One clip that plays.</summary>
public interface ISoundVoice
{
    /// <param name="volume">0..1.</param>
    /// <param name="pan">-1 is left, 1 right.</param>
    void Set(float volume, float pitch, float pan);

    void Stop();
}
