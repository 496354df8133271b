using System.Runtime.InteropServices;
using Raylib_cs;

namespace Keel.Desktop;

/// <summary>Makes sounds heard on the machine's sound device.</summary>
internal sealed unsafe class RaylibSound : ISoundOutput, IDisposable
{
    private readonly List<Stream> _streams = [];

    // Held for as long as the audio thread may call it.
    private readonly Processor _limit;

    private RaylibSound()
    {
        var limiter = new Limiter();
        _limit = (samples, frames) => limiter.Process(new Span<float>(samples, (int)frames * 2));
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
            return StartStream(clip, loops);
        Prepare(clip);
        if (clip.Uploaded is not Sound sound || !Raylib.IsSoundValid(sound))
            return null;
        // An alias shares the samples and has its own place in them: one clip can sound several times at once.
        Sound alias = Raylib.LoadSoundAlias(sound);
        Raylib.PlaySound(alias);
        return new Effect(alias);
    }

    public void Prepare(SoundClip clip)
    {
        if (clip.Uploaded != null)
            return;
        Wave wave = Raylib.LoadWaveFromMemory(clip.Extension, clip.Data);
        clip.Uploaded = Raylib.LoadSoundFromWave(wave);
        Raylib.UnloadWave(wave);
    }

    public void Update()
    {
        foreach (Stream stream in _streams)
            Raylib.UpdateMusicStream(stream.Music);
    }

    public void Dispose()
    {
        foreach (Stream stream in _streams.ToArray())
            stream.Stop();
        Raylib.DetachAudioMixedProcessor(LimitPointer);
        Raylib.CloseAudioDevice();
    }

    private Stream? StartStream(SoundClip clip, bool loops)
    {
        Music music = Raylib.LoadMusicStreamFromMemory(clip.Extension, clip.Data);
        if (!Raylib.IsMusicValid(music))
            return null;
        music.Looping = loops;
        Raylib.PlayMusicStream(music);
        var stream = new Stream(music, _streams);
        _streams.Add(stream);
        return stream;
    }

    /// <summary>Raylib counts from 0 at the right to 1 at the left.</summary>
    private static float Balance(float pan) => 0.5f - pan / 2;

    private sealed class Effect(Sound alias) : ISoundVoice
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
        }
    }

    private sealed class Stream(Music music, List<Stream> all) : ISoundVoice
    {
        public Music Music => music;

        public void Set(float volume, float pitch, float pan)
        {
            Raylib.SetMusicVolume(music, volume);
            Raylib.SetMusicPitch(music, pitch);
            Raylib.SetMusicPan(music, Balance(pan));
        }

        public void Stop()
        {
            all.Remove(this);
            Raylib.StopMusicStream(music);
            Raylib.UnloadMusicStream(music);
        }
    }
}
