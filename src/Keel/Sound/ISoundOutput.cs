namespace Keel;

/// <summary>What makes sounds heard. Without one all goes on as if they were.</summary>
public interface ISoundOutput
{
    /// <summary>Starts a clip; none if that can't be done. A long one is read bit by bit.</summary>
    ISoundVoice? Start(SoundClip clip, bool loops, bool isLong);

    /// <summary>Decodes a clip before it is needed.</summary>
    void Prepare(SoundClip clip) { }

    /// <summary>Once a frame.</summary>
    void Update();
}

/// <summary>One clip that sounds. Stopping it lets go of it.</summary>
public interface ISoundVoice
{
    /// <param name="volume">0..1.</param>
    /// <param name="pan">-1 is left, 1 right.</param>
    void Set(float volume, float pitch, float pan);

    void Stop();
}
