/*
 * Opens the default microphone or playback device as a queue of 16-bit mono samples, which the
 * caller fills or empties itself. Each open queue holds one entry into the shared sound system,
 * given back when it is disposed. Failure gives null and a warning, so callers must manage without
 * a device.
 */
using SDL;
using static SDL.SDL3;

namespace Keel.Desktop;

/// <summary>Speech has streams of its own; SDL mixes them with the game's sounds.</summary>
public sealed unsafe class SdlVoiceDevices(EngineLog log) : IVoiceDevices
{
    public ISampleQueue? OpenMicrophone() => Open(isRecording: true);

    public ISampleQueue? OpenPlayback() => Open(isRecording: false);

    private Queue? Open(bool isRecording)
    {
        try
        {
            if (!SdlAudio.Enter())
                return Fail(SDL_GetError());
            var format = new SDL_AudioSpec
            {
                format = SDL_AudioFormat.SDL_AUDIO_S16LE,
                channels = 1,
                freq = IVoiceDevices.SampleRate,
            };
            // No callback is given: the samples move only when Read or Write is called.
            SDL_AudioStream* stream = SDL_OpenAudioDeviceStream(
                isRecording ? SDL_AUDIO_DEVICE_DEFAULT_RECORDING : SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK,
                &format,
                null,
                0
            );
            if (stream is null)
            {
                // The reason is fetched before leaving, since shutting the sound system down may
                // replace SDL's last error.
                string? reason = SDL_GetError();
                SdlAudio.Leave();
                return Fail(reason);
            }
            // A device opened this way starts paused.
            SDL_ResumeAudioStreamDevice(stream);
            return new Queue(stream, isRecording);
        }
        catch (Exception e) when (e is DllNotFoundException or TypeInitializationException)
        {
            // The SDL library itself is missing or can't be loaded; speech is then treated like an
            // absent device.
            return Fail(e.Message);
        }
    }

    private Queue? Fail(string? reason)
    {
        log.Warn($"No device for speech: {reason}");
        return null;
    }

    private sealed class Queue(SDL_AudioStream* stream, bool isRecording) : ISampleQueue
    {
        private SDL_AudioStream* _stream = stream;

        /// <summary>Our format is on the stream's output side when recording, and on its input side when playing.</summary>
        public int Count =>
            Math.Max(0, isRecording ? SDL_GetAudioStreamAvailable(_stream) : SDL_GetAudioStreamQueued(_stream)) / sizeof(short);

        /// <summary>
        /// If fewer samples are waiting than asked for, the rest of the span keeps its old content,
        /// so look at Count first.
        /// </summary>
        public void Read(Span<short> samples)
        {
            fixed (short* first = samples)
                SDL_GetAudioStreamData(_stream, (nint)first, samples.Length * sizeof(short));
        }

        public void Write(ReadOnlySpan<short> samples)
        {
            fixed (short* first = samples)
                SDL_PutAudioStreamData(_stream, (nint)first, samples.Length * sizeof(short));
        }

        public void Dispose()
        {
            // A second call does nothing; otherwise Leave would run twice for one Enter and could
            // end the sound system for its other users.
            if (_stream is null)
                return;
            SDL_DestroyAudioStream(_stream);
            _stream = null;
            SdlAudio.Leave();
        }
    }
}
