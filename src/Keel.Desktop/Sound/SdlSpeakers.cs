using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Keel.Desktop;

/// <summary>
/// Brings the game's sounds to the loudspeakers or headphones that the system uses, also when these change. A thread of its own mixes a
/// little ahead, so that neither a long frame nor the garbage collector leaves a gap.
/// </summary>
internal sealed unsafe class SdlSpeakers : ISoundOutput, IDisposable
{
    private const int BytesAFrame = 2 * sizeof(float);

    /// <summary>In seconds. A new sound is late by as much.</summary>
    private const double LeastAhead = 0.03,
        MostAhead = 0.3,
        LongFrame = 0.05;

    private const double SecondsBetweenTries = 5;

    private readonly Mixer _mixer = new();
    private readonly float[] _samples = new float[256];
    private readonly string _name;
    private readonly EngineLog _log;
    private readonly Thread _thread;
    private volatile bool _isClosed;
    private long _lastFrame = Stopwatch.GetTimestamp();

    /// <param name="name">What the system's volume control calls the game.</param>
    public SdlSpeakers(string name, EngineLog log)
    {
        (_name, _log) = (name, log);
        _thread = new Thread(Run) { Name = "Sound", IsBackground = true };
        _thread.Start();
    }

    public ISoundVoice Start(SoundClip clip, bool loops) => _mixer.Start(clip, loops);

    public void Update() => Volatile.Write(ref _lastFrame, Stopwatch.GetTimestamp());

    public void Dispose()
    {
        _isClosed = true;
        _thread.Join();
    }

    private void Run()
    {
        Prepare();
        SDL_AudioStream* stream = Open();
        if (stream is null)
            _log.Warn("There is no sound device: the game is silent until one is connected");
        // Without a device the sounds pass by the clock, so that all are in the right place when there is one.
        var clock = Stopwatch.StartNew();
        double mixed = 0;
        while (!_isClosed)
        {
            if (stream is null && clock.Elapsed.TotalSeconds > SecondsBetweenTries)
            {
                stream = Open();
                mixed = 0;
                clock.Restart();
            }
            double ahead = stream is null ? mixed - clock.Elapsed.TotalSeconds : Queued(stream);
            if (ahead > Wanted())
            {
                Thread.Sleep(3);
                continue;
            }
            _mixer.Mix(_samples);
            mixed += _samples.Length / 2.0 / SoundClip.Rate;
            fixed (float* first = _samples)
                if (stream is not null)
                    SDL_PutAudioStreamData(stream, (nint)first, _samples.Length * sizeof(float));
        }
        if (stream is not null)
            Close(stream);
    }

    private void Prepare()
    {
        AlsaLog.Silence();
        SDL_SetAppMetadata(_name, null, null);
        // SDL asks PulseAudio for a buffer that runs dry at every hiccup, and other systems for one that makes all sounds late.
        SDL_setenv_unsafe("PULSE_LATENCY_MSEC", "30", 0);
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "512");
        SDL_SetCurrentThreadPriority(SDL_ThreadPriority.SDL_THREAD_PRIORITY_TIME_CRITICAL);
    }

    /// <summary>Null if there is no device. The system may replace it by another later.</summary>
    private static SDL_AudioStream* Open()
    {
        var format = new SDL_AudioSpec
        {
            format = SDL_AUDIO_F32,
            channels = 2,
            freq = SoundClip.Rate,
        };
        // The sound system is started anew each time, because it may be what was missing.
        if (!SdlAudio.Enter())
            return null;
        SDL_AudioStream* stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (stream is null)
            SdlAudio.Leave();
        else
            SDL_ResumeAudioStreamDevice(stream);
        return stream;
    }

    private static void Close(SDL_AudioStream* stream)
    {
        SDL_DestroyAudioStream(stream);
        SdlAudio.Leave();
    }

    private static double Queued(SDL_AudioStream* stream) => (double)SDL_GetAudioStreamQueued(stream) / BytesAFrame / SoundClip.Rate;

    /// <summary>How far to mix ahead. In a long frame, as when a battle loads, the garbage collector may hold up this thread for longer.</summary>
    private double Wanted()
    {
        double frame = Stopwatch.GetElapsedTime(Volatile.Read(ref _lastFrame)).TotalSeconds;
        return frame < LongFrame ? LeastAhead : Math.Min(frame * 2, MostAhead);
    }
}
