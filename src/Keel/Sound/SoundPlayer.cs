using System.Numerics;

namespace Keel;

/// <summary>
/// Plays effects and music by name. Time passes for sounds whether or not anything makes them heard, so that whoever waits
/// for an end gets it in a test as well.
/// </summary>
public sealed class SoundPlayer
{
    /// <summary>More at once is noise: further effects are left out.</summary>
    private const int MostEffects = 48;

    private readonly Engine _engine;
    private readonly List<PlayingSound> _effects = [];

    internal SoundPlayer(Engine engine)
    {
        _engine = engine;
        Music = new MusicPlayer(engine);
        engine.Assets.AddReader(".wav", Read);
        engine.Assets.AddReader(".ogg", Read);
        engine.Assets.AddReader(".qoa", Read);
    }

    /// <summary>None as long as nobody listens.</summary>
    public ISoundOutput? Output { get; set; }

    public MusicPlayer Music { get; }

    public float MasterVolume { get; set; } = 1;

    public float EffectVolume { get; set; } = 0.7f;

    /// <summary>Where sounds are heard from: the newest listener that is shown, or else the main camera.</summary>
    public Node? Ear => Listeners.Count > 0 ? Listeners[^1].Node : _engine.Graphics.MainCamera?.Node;

    internal List<SoundListener> Listeners { get; } = [];

    /// <summary>Plays a clip by name; none if there is no such clip.</summary>
    public PlayingSound? Play(string name, SoundOptions? options = null) =>
        _engine.Assets.Get<SoundClip>(name) is { } clip ? Play(clip, options) : null;

    public PlayingSound? Play(SoundClip clip, SoundOptions? options = null)
    {
        if (_effects.Count >= MostEffects)
            return null;
        var sound = new PlayingSound(clip, options ?? SoundOptions.Plain);
        _effects.Add(sound);
        if (sound.UntilStart <= 0)
            Start(sound);
        return sound;
    }

    public void StopEffects()
    {
        foreach (PlayingSound sound in _effects)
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
        sound.Stop();
        try
        {
            sound.Options.Ended?.Invoke();
        }
        catch (Exception e)
        {
            _engine.Log.Error($"What follows the sound {sound.Clip.Name} failed", e);
        }
    }

    private void Start(PlayingSound sound)
    {
        sound.Voice = Output?.Start(sound.Clip, sound.Options.Loops, isLong: false);
        Place(sound, 1);
    }

    private void Place(PlayingSound sound, float duck)
    {
        if (sound.Voice == null)
            return;
        float volume = sound.Volume * EffectVolume * MasterVolume * (sound.Options.Ducks ? 1 : duck),
            pan = 0;
        if ((sound.Options.On?.Position ?? sound.Options.At) is { } place && Ear is { } ear)
        {
            Vector3 way = place - ear.Position;
            float distance = way.Length(),
                near = MathF.Max(0, 1 - distance / sound.Options.Reach);
            volume *= near * near;
            if (distance > 0.01f)
                pan = Vector3.Dot(way / distance, ear.Right) * 0.8f;
        }
        sound.Voice.Set(volume, sound.Pitch, pan);
    }

    private static SoundClip Read(ContentFile file) => new(file.Key, Path.GetExtension(file.Path), file.ReadBytes());
}

/// <summary>Sounds with a place are heard from this node.</summary>
public sealed class SoundListener : Component
{
    protected override void OnShown() => Engine.Sound.Listeners.Add(this);

    protected override void OnHidden() => Engine.Sound.Listeners.Remove(this);
}
