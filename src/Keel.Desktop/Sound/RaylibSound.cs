using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Keel.Desktop;

/// <summary>Makes sounds heard on the machine's sound device.</summary>
internal sealed unsafe class RaylibSound : ISoundOutput, IDisposable
{
    private static readonly ConcurrentQueue<Sound> s_unused = new();

    private readonly int _rate;

    // The audio thread reads this array, so it is replaced and never changed.
    private volatile MixedVoice[] _mixed = [];

    // Held for as long as the audio thread may call it.
    private readonly Processor _limit;

    private RaylibSound()
    {
        // Raylib tells the rate of its mix only with a sound.
        short silence = 0;
        var wave = new Wave
        {
            Data = &silence,
            SampleCount = 1,
            SampleRate = 44100,
            SampleSize = 16,
            Channels = 1,
        };
        Sound probe = Raylib.LoadSoundFromWave(wave);
        _rate = (int)probe.Stream.SampleRate;
        Raylib.UnloadSound(probe);

        var limiter = new Limiter();
        _limit = (samples, frames) =>
        {
            var mix = new Span<float>(samples, (int)frames * 2);
            foreach (MixedVoice voice in _mixed)
                voice.AddTo(mix);
            limiter.Process(mix);
        };
        Raylib.AttachAudioMixedProcessor(LimitPointer);
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate void Processor(void* samples, uint frames);

    private delegate* unmanaged[Cdecl]<void*, uint, void> LimitPointer =>
        (delegate* unmanaged[Cdecl]<void*, uint, void>)Marshal.GetFunctionPointerForDelegate(_limit);

    /// <summary>None, with one line in the log, where there is no device: the game goes on without sound.</summary>
    public static RaylibSound? Open(EngineLog log)
    {
        AlsaLog.Silence();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
            return new RaylibSound();
        log.Warn("There is no sound device: the game is silent");
        return null;
    }

    public ISoundVoice? Start(SoundClip clip, bool loops, bool isLong)
    {
        if (isLong || loops)
            return Mix(clip, loops);
        Prepare(clip);
        if (clip.Uploaded is not Samples samples || !Raylib.IsSoundValid(samples.Sound))
            return null;
        // An alias shares the samples and has its own place in them: one clip can sound several times at once.
        Sound alias = Raylib.LoadSoundAlias(samples.Sound);
        Raylib.PlaySound(alias);
        return new Effect(alias, samples);
    }

    public void Prepare(SoundClip clip)
    {
        if (clip.Uploaded != null)
            return;
        Wave wave = Raylib.LoadWaveFromMemory(clip.Extension, clip.Data);
        clip.Uploaded = new Samples(Raylib.LoadSoundFromWave(wave));
        Raylib.UnloadWave(wave);
    }

    public void Update()
    {
        while (s_unused.TryDequeue(out Sound unused))
            Raylib.UnloadSound(unused);
        if (Array.Exists(_mixed, static voice => voice.IsOver))
            _mixed = Array.FindAll(_mixed, static voice => !voice.IsOver);
    }

    public void Dispose()
    {
        Raylib.DetachAudioMixedProcessor(LimitPointer);
        Raylib.CloseAudioDevice();
    }

    /// <summary>Raylib can't stream QOA from memory: it plays the bytes behind its buffer, until the program crashes.</summary>
    private MixedVoice Mix(SoundClip clip, bool loops)
    {
        var voice = new MixedVoice(loops);
        _mixed = [.. _mixed, voice];
        // A piece of music takes longer to decode than a frame may.
        Task.Run(() => voice.Begin(Decode(clip)));
        return voice;
    }

    private short[] Decode(SoundClip clip)
    {
        Wave wave = Raylib.LoadWaveFromMemory(clip.Extension, clip.Data);
        if (!Raylib.IsWaveValid(wave))
            return [];
        Raylib.WaveFormat(ref wave, _rate, 16, 2);
        short[] samples = new Span<short>(wave.Data, (int)wave.SampleCount * 2).ToArray();
        Raylib.UnloadWave(wave);
        return samples;
    }

    /// <summary>Raylib counts from 0 at the right to 1 at the left.</summary>
    private static float Balance(float pan) => 0.5f - pan / 2;

    /// <summary>Decoded samples. They end with their clip, on the window's thread.</summary>
    private sealed class Samples(Sound sound)
    {
        ~Samples() => s_unused.Enqueue(sound);

        public Sound Sound => sound;
    }

    private sealed class Effect(Sound alias, Samples samples) : ISoundVoice
    {
        public void Set(float volume, float pitch, float pan)
        {
            Raylib.SetSoundVolume(alias, volume);
            Raylib.SetSoundPitch(alias, pitch);
            Raylib.SetSoundPan(alias, Balance(pan));
        }

        public void Stop()
        {
            Raylib.StopSound(alias);
            Raylib.UnloadSoundAlias(alias);
            // The alias has played them until now.
            GC.KeepAlive(samples);
        }
    }
}
