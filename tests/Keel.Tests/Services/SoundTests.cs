/*
 * Checks sounds, ducking and music without a sound device. Speaker takes the place of the output
 * and records a Voice for each sound started, so tests can read the volume and pan the engine last
 * set. Clips are silent and made on demand by name, and they run in game time, which passes only
 * through Play.
 */
using System.Numerics;

namespace Keel.Tests.Services;

public sealed class SoundTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly Speaker _speaker = new();
    private readonly List<string> _log = [];

    public SoundTests()
    {
        _engine.Log.Write = (_, text) => _log.Add(text);
        _engine.Sound.Output = _speaker;
        // Lengths decide the timing below: "song" lasts 10 seconds, other clips 1, and "missing"
        // stands for a sound that can't be found.
        _engine.Assets.AddMaker(name => name == "missing" ? null : SoundClip.Silence(name, name == "song" ? 10 : 1));
    }

    public void Dispose() => _engine.Dispose();

    private sealed class Speaker : ISoundOutput
    {
        public List<Voice> Voices { get; } = [];

        public ISoundVoice Start(SoundClip clip, bool loops)
        {
            Voices.Add(new Voice(clip.Name));
            return Voices[^1];
        }

        /// <summary>
        /// Ducked and muted sounds keep their voice but have volume 0, so they count as unheard
        /// without being stopped.
        /// </summary>
        public IEnumerable<string> Heard => Voices.Where(v => !v.IsStopped && v.Volume > 0).Select(v => v.Name);
    }

    private sealed class Voice(string name) : ISoundVoice
    {
        public string Name => name;
        public float Volume,
            Pan;
        public bool IsStopped;

        public void Set(float volume, float pitch, float pan) => (Volume, Pan) = (volume, pan);

        public void Stop() => IsStopped = true;
    }

    [Fact]
    public void An_effect_waits_ends_and_says_so_with_or_without_a_device()
    {
        // The clip of 1 second lasts 0.5 at pitch 2, and the delay adds 0.5, so it ends at 1.0:
        // still playing at 0.9, over at 1.1. The null output must give the same times and the same
        // single call of Ended.
        foreach (ISoundOutput? output in new[] { _speaker, null })
        {
            _engine.Sound.Output = output;
            int ended = 0;
            PlayingSound sound = _engine.Sound.Play(
                "hit",
                new SoundOptions
                {
                    Delay = 0.5f,
                    Pitch = 2,
                    Ended = () => ended++,
                }
            )!;
            _engine.Play(0.9);
            Assert.True(sound.IsPlaying);
            _engine.Play(0.2);
            Assert.Equal((false, 1), (sound.IsPlaying, ended));
        }
        Assert.Null(_engine.Sound.Play("missing"));
        Assert.Single(_log);
    }

    [Fact]
    public void A_place_makes_a_sound_fainter_and_a_ducking_one_silences_the_rest()
    {
        new Node("ear") { Position = new Vector3(0, 0, 100) }.Add<SoundListener>();
        // Full effect volume leaves only the place to lower the volume.
        _engine.Sound.EffectVolume = 1;
        var ship = new Node("ship") { Position = new Vector3(300, 0, 100) };
        _engine.Sound.Play("engine", new SoundOptions { On = ship, Loops = true });
        Voice voice = _speaker.Voices[0];
        Assert.Equal((0.25f, 0.8f), (voice.Volume, voice.Pan));
        _engine.Sound.Play("alarm", new SoundOptions { Ducks = true });
        _engine.Play(0.1);
        Assert.Equal(["alarm"], _speaker.Heard);
        // The alarm lasts 1 second, so after 1.1 the engine sound is back at its former volume.
        // Being a loop, it ends only because its node is destroyed.
        _engine.Play(1);
        Assert.Equal(0.25f, voice.Volume);
        ship.Destroy();
        _engine.Play(0.1);
        Assert.True(voice.IsStopped);
    }

    [Fact]
    public void A_click_that_comes_twice_at_once_is_heard_once_and_shots_are_not()
    {
        // The sounds are started at 0, 0.01 and 0.07 seconds. The click at 0.01 comes too soon
        // after the first and is dropped, the one at 0.07 is heard; the shots, which have a place,
        // are all started.
        foreach (double pause in new[] { 0.01, 0.06, 0 })
        {
            _engine.Sound.Play("click");
            _engine.Sound.Play("shot", new SoundOptions { At = Vector3.Zero });
            _engine.Play(pause);
        }
        Assert.Equal((2, 3), (_speaker.Voices.Count(static v => v.Name == "click"), _speaker.Voices.Count(static v => v.Name == "shot")));
    }

    [Fact]
    public void Music_goes_round_its_list_past_what_is_missing()
    {
        _engine.Assets.Files.AddText("sounds/music.txt", "// hub\nHARBOUR = song, missing, tune\nvolume 0.5\nSEA shuffled = song");
        MusicPlayer music = _engine.Sound.Music;
        music.Play("harbour");
        Assert.Equal("song", music.Playing);
        _engine.Play(5);
        // Asking for the list that is already playing must not begin it again. After 5 + 4 = 9
        // seconds the player has moved on, before the song's 10 are over, and has skipped
        // "missing"; a restarted song would only be at 4.
        music.Play("HARBOUR");
        Assert.Equal("song", music.Playing);
        _engine.Play(4);
        Assert.Equal("tune", music.Playing);
        music.IsMuted = true;
        _engine.Play(0.1);
        Assert.Empty(_speaker.Heard);
        music.Play("sea");
        // An unknown name leaves the current list in place.
        music.Play("nothing");
        Assert.Equal("SEA", music.List);
        (music.IsMuted, music.Volume) = (false, 0.8f);
        _engine.Play(3);
        // The player's 0.8 times the 0.5 from the file gives 0.4.
        Assert.Equal(0.4f, _speaker.Voices[^1].Volume);
    }
}
