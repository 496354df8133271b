using Concentus;
using Concentus.Enums;
using Hawser;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Cuts what a microphone records into Opus frames, and leaves out silence.</summary>
internal sealed class VoiceRecorder(ISampleQueue microphone) : IDisposable
{
    /// <summary>20 ms.</summary>
    public const int FrameSamples = IVoiceDevices.SampleRate / 50;

    private const int QuietPeak = 300,
        Bitrate = 24_000;

    /// <summary>Frames sent after the last loud one, so that the ends of words are not cut off.</summary>
    private const int Hangover = 25;

    /// <summary>After a stall, older speech than this is dropped instead of being sent late.</summary>
    private const int LongestBacklog = 15 * FrameSamples;

    private readonly IOpusEncoder _encoder = NewEncoder();
    private readonly short[] _samples = new short[FrameSamples];
    private readonly byte[] _frame = new byte[RelayConnection.LongestVoiceFrame];
    private int _quietFrames = Hangover;

    /// <summary>The next frame, valid until the next call; empty when there is none.</summary>
    public ReadOnlySpan<byte> Take()
    {
        while (microphone.Count is >= FrameSamples and int waiting)
        {
            microphone.Read(_samples);
            _quietFrames = _samples.AsSpan().ContainsAnyExceptInRange((short)-QuietPeak, (short)QuietPeak)
                ? 0
                : Math.Min(_quietFrames + 1, Hangover);
            if (_quietFrames < Hangover && waiting <= LongestBacklog)
                return _frame.AsSpan(0, _encoder.Encode(_samples, FrameSamples, _frame, _frame.Length));
        }
        return [];
    }

    public void Dispose()
    {
        microphone.Dispose();
        _encoder.Dispose();
    }

    private static IOpusEncoder NewEncoder()
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        IOpusEncoder encoder = OpusCodecFactory.CreateEncoder(IVoiceDevices.SampleRate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        (encoder.Bitrate, encoder.Complexity) = (Bitrate, 3);
        return encoder;
    }
}

/// <summary>Plays the Opus frames of one team mate.</summary>
internal sealed class VoicePlayer(ISampleQueue playback) : IDisposable
{
    /// <summary>Speech that begins after a pause waits so many frames, which evens out the network's jitter.</summary>
    private const int Cushion = 4;

    private const int LongestBacklog = 25 * VoiceRecorder.FrameSamples;

    private readonly IOpusDecoder _decoder = NewDecoder();
    private readonly short[] _samples = new short[VoiceRecorder.FrameSamples];

    /// <exception cref="InvalidDataException">The bytes are no Opus frame of our length.</exception>
    public void Play(ReadOnlySpan<byte> frame)
    {
        if (playback.Count == 0)
        {
            Array.Clear(_samples);
            for (int i = 0; i < Cushion; i++)
                playback.Write(_samples);
        }
        int count = Decode(frame);
        if (playback.Count < LongestBacklog)
            playback.Write(_samples.AsSpan(0, count));
    }

    public void Dispose()
    {
        playback.Dispose();
        _decoder.Dispose();
    }

    private static IOpusDecoder NewDecoder()
    {
        // The frames come from other players, so they are decoded in managed code.
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        return OpusCodecFactory.CreateDecoder(IVoiceDevices.SampleRate, 1);
    }

    private int Decode(ReadOnlySpan<byte> frame)
    {
        try
        {
            return _decoder.Decode(frame, _samples, _samples.Length);
        }
        catch (Exception e) when (e is OpusException or ArgumentException or IndexOutOfRangeException)
        {
            throw new InvalidDataException("A voice frame cannot be decoded", e);
        }
    }
}
