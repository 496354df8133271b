using System.Numerics;

namespace Keel;

/// <summary>
/// Plays effects and music by name. Sounds take their time without an output too, so that waiting for their end works in tests.
/// </summary>
public sealed class SoundPlayer
{
    /// <summary>More at once is noise: further effects are left out.</summary>
    private const int MostEffects = 64;

    /// <summary>How many expendable sounds of one clip, and of all clips, play at once.</summary>
    private const int MostAlike = 5,
        MostExpendable = 36;

    /// <summary>In seconds. A click that comes twice so soon is one to the ear, only louder.</summary>
    private const double TooSoon = 0.05;

    private readonly Engine _engine;
    private readonly List<PlayingSound> _effects = [];

    internal SoundPlayer(Engine engine)
    {
        _engine = engine;
        Music = new MusicPlayer(engine);
        engine.Assets.AddReader(".qoa", static file => new SoundClip(file.Key, file.ReadBytes()));
    }

    /// <summary>Null as long as nobody listens. What loops is heard from then on, and the next piece of music.</summary>
    public ISoundOutput? Output
    {
        get;
        set
        {
            field = value;
            if (value is null)
                return;
            foreach (PlayingSound sound in _effects)
                if (sound.Options.Loops)
                    Start(sound);
            Music.NextTrack();
        }
    }

    /// <summary>Null in a host without a window.</summary>
    public IVoiceDevices? Voice { get; set; }

    public MusicPlayer Music { get; }

    public float MasterVolume { get; set; } = 1;

    public float EffectVolume { get; set; } = 0.7f;

    /// <summary>Where sounds are heard from: the newest listener that is shown, or else the main camera.</summary>
    public Node? Ear => Listeners.Count > 0 ? Listeners[^1].Node : _engine.Graphics.MainCamera?.Node;

    internal List<SoundListener> Listeners { get; } = [];

    /// <summary>Plays a clip by name; null if there is no such clip.</summary>
    public PlayingSound? Play(string name, SoundOptions? options = null) =>
        _engine.Assets.Get<SoundClip>(name) is { } clip ? Play(clip, options) : null;

    public PlayingSound? Play(SoundClip clip, SoundOptions? options = null)
    {
        var sound = new PlayingSound(clip, options ?? SoundOptions.Plain, _engine.Time.RealNow);
        if (HasJustBegun(sound) || (sound.Options.IsExpendable && !MakeRoomFor(sound)) || _effects.Count >= MostEffects)
            return null;
        _effects.Add(sound);
        if (sound.UntilStart <= 0)
            Start(sound);
        return sound;
    }

    /// <summary>What loops belongs to the scene and goes on.</summary>
    public void StopEffects()
    {
        foreach (PlayingSound sound in _effects)
            if (!sound.Options.Loops)
                sound.Stop();
    }

    internal void Update(float seconds)
    {
        float duck = _effects.Exists(static s => s.IsPlaying && s.Options.Ducks && s.UntilStart <= 0) ? 0 : 1;
        int count = _effects.Count;
        for (int i = 0; i < count; i++)
            Advance(_effects[i], seconds, duck);
        _effects.RemoveAll(static s => !s.IsPlaying);
        Music.Update(seconds, MasterVolume * duck);
        Output?.Update();
    }

    private void Advance(PlayingSound sound, float seconds, float duck)
    {
        if (!sound.IsPlaying)
            return;
        if (sound.Options.On is { IsDestroyed: true })
        {
            sound.Stop();
            return;
        }
        if (sound.UntilStart > 0)
        {
            sound.UntilStart -= seconds;
            if (sound.UntilStart <= 0)
                Start(sound);
            return;
        }
        Place(sound, duck);
        if (sound.Options.Loops)
            return;
        sound.Left -= seconds * sound.Pitch;
        if (sound.Left > 0)
            return;
        // Its voice ends by itself: a long frame must not cut off a short sound.
        sound.End();
        try
        {
            sound.Options.Ended?.Invoke();
        }
        catch (Exception e)
        {
            _engine.Log.Error($"What follows the sound {sound.Clip.Name} failed", e);
        }
    }

    private bool HasJustBegun(PlayingSound sound)
    {
        if (sound.Options is not { At: null, On: null })
            return false;
        foreach (PlayingSound other in _effects)
            if (
                other.Clip.Name == sound.Clip.Name
                && other.Options is { At: null, On: null }
                && Math.Abs(other.StartTime - sound.StartTime) < TooSoon
            )
                return true;
        return false;
    }

    private void Start(PlayingSound sound)
    {
        sound.Voice = Output?.Start(sound.Clip, sound.Options.Loops);
        Place(sound, 1);
    }

    /// <summary>Stops the faintest expendable sound if there are too many; false if the new one would be the faintest.</summary>
    private bool MakeRoomFor(PlayingSound sound)
    {
        int all = 0,
            alike = 0;
        foreach (PlayingSound other in _effects)
        {
            all += other.Options.IsExpendable ? 1 : 0;
            alike += other.Options.IsExpendable && other.Clip.Name == sound.Clip.Name ? 1 : 0;
        }
        if (all < MostExpendable && alike < MostAlike)
            return true;
        PlayingSound faintest = sound;
        foreach (PlayingSound other in _effects)
            if (
                other.Options.IsExpendable
                && (alike < MostAlike || other.Clip.Name == sound.Clip.Name)
                && Presence(other) < Presence(faintest)
            )
                faintest = other;
        faintest.Stop();
        return _effects.Remove(faintest);
    }

    /// <summary>Roughly how loud a sound is now, if it dies away as a shot does.</summary>
    private float Presence(PlayingSound sound) => Heard(sound).Volume * MathF.Pow(sound.Left / sound.Clip.Length, 3);

    private (float Volume, float Pan) Heard(PlayingSound sound)
    {
        if ((sound.Options.On?.Position ?? sound.Options.At) is not { } place || Ear is not { } ear)
            return (sound.Volume, 0);
        Vector3 way = place - ear.Position;
        float distance = way.Length(),
            near = MathF.Max(0, 1 - distance / sound.Options.Reach);
        return (sound.Volume * near * near, distance > 0.01f ? Vector3.Dot(way / distance, ear.Right) * 0.8f : 0);
    }

    private void Place(PlayingSound sound, float duck)
    {
        if (sound.Voice is null)
            return;
        (float volume, float pan) = Heard(sound);
        sound.Voice.Set(volume * EffectVolume * MasterVolume * (sound.Options.Ducks ? 1 : duck), sound.Pitch, pan);
    }
}

/// <summary>Sounds with a place are heard from this node.</summary>
public sealed class SoundListener : Component
{
    protected override void OnShown() => Engine.Sound.Listeners.Add(this);

    protected override void OnHidden() => Engine.Sound.Listeners.Remove(this);
}
