/*
 * Checks when CustomPlaySound starts its clip, using a sound platform that plays nothing and notes
 * the engine time of each start. The component is handed no manager, so GameSoundManager.Instance
 * has to be set before the engine plays.
 */
using Keel;
using Ostrel.Client.Platform;

namespace Ostrel.Client.Tests.Platform;

public sealed class CustomPlaySoundTests : IDisposable
{
    private readonly Engine _engine = new();

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void Plays_its_clip_some_times_over_with_pauses()
    {
        var sounds = new TwoSecondClips(_engine);
        GameSoundManager.Instance = new GameSoundManager(sounds, null!, _ => null, Timeout.Instance, Random.Shared);
        new Node("bell").Add<CustomPlaySound>(sound =>
        {
            sound.Clip = "bell";
            sound.DelayTime = 1;
            sound.RepeatCount = 3;
            sound.Interval = 1;
        });

        _engine.Play(20);
        // The first start comes after the delay of 1; each further one adds 2 seconds of clip and
        // 1 of pause, which gives 4 and 7. A fourth would fall at 10, well within the 20 seconds,
        // so RepeatCount counts all plays.
        Assert.Equal([1, 4, 7], sounds.PlayedAt.Select(at => Math.Round(at)));
    }

    private sealed class TwoSecondClips(Engine engine) : ISoundPlatform
    {
        public List<double> PlayedAt { get; } = [];

        public float EffectVolume { get; set; }

        public float MusicVolume { get; set; }

        public bool MusicMuted { get; set; }

        public IPlayingSound? PlayEffect(string name, bool duck, float volume, float pitch)
        {
            PlayedAt.Add(engine.Time.Now);
            return null;
        }

        public void StopEffects()
        {
        }

        public TimeSpan? EffectLength(string name) => TimeSpan.FromSeconds(2);

        public void PlayMusic(string playlist)
        {
        }

        public void NextTrack()
        {
        }
    }
}
