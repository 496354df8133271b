namespace Keel;

/// <summary>Microphone and playback for live speech: one channel of 16-bit samples at <see cref="SampleRate"/>.</summary>
public interface IVoiceDevices
{
    const int SampleRate = 16_000;

    /// <summary>Null if there is no microphone or the system refuses it. It records until it is disposed.</summary>
    ISampleQueue? OpenMicrophone();

    /// <summary>Null without a sound device. Several may be open; they are mixed.</summary>
    ISampleQueue? OpenPlayback();
}

/// <summary>Samples on their way from a microphone or to a loudspeaker.</summary>
public interface ISampleQueue : IDisposable
{
    /// <summary>Samples that were recorded and not read, or written and not played.</summary>
    int Count { get; }

    /// <summary>Fills the span; there must be that many samples.</summary>
    void Read(Span<short> samples);

    void Write(ReadOnlySpan<short> samples);
}
