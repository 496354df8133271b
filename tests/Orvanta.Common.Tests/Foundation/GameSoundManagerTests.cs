/*
 * Plays voice lines, consumable sounds and torpedo alarms through a GameSoundManager and compares
 * the names that reach the platform. The constructor gives the manager a fake clock's Timeout and
 * one fake that serves as both platform and scene, so that what is heard ends up in a single
 * ordered list. A test asks for sounds, moves time on with Pass and reads Played; a waiting line
 * starts only inside such a pass.
 */
using Microsoft.Extensions.Time.Testing;

namespace Orvanta.Common.Tests.Foundation;

public class GameSoundManagerTests
{
    /// <summary>
    /// The entries differ in what can stop them: "lost" names a clip without a length, "never" has
    /// chance 0 in spite of its top priority, and "broken" has no voice_name.
    /// </summary>
    private const string Voices = """
        {
          "low": {"voice_name": ["low"], "chance": 1, "priority": 1},
          "low2": {"voice_name": ["low2"], "chance": 1, "priority": 1},
          "mid": {"voice_name": ["mid"], "chance": 1, "priority": 2},
          "high": {"voice_name": ["high"], "chance": 1, "priority": 3},
          "lost": {"voice_name": ["missing"], "chance": 1, "priority": 2},
          "never": {"voice_name": ["never"], "chance": 0, "priority": 9},
          "smoke": {"voice_name": ["smoke"], "chance": 1, "priority": 2},
          "broken": {"chance": 1}
        }
        """;

    private readonly FakeTimeProvider _time = new();
    private readonly Timeout _timeout;
    private readonly GameSoundManager _sounds;
    private readonly FakeSounds _fake = new();

    public GameSoundManagerTests()
    {
        _timeout = new Timeout(_time);
        _sounds = new GameSoundManager(_fake, _fake, _ => Voices, _timeout, new Random(1));
    }

    private List<string> Played => _fake.Played;

    [Fact]
    public void VoicesFollowOneAnotherAndTheLeastImportantGivesWay()
    {
        // "low" starts at once, and its repetition, "never" and "broken" are not heard. The other
        // three wait and come out in the order they were asked for: "high", with priority 3, still
        // follows "low2", with priority 1.
        foreach (var line in new[] { "low", "low", "never", "broken", "mid", "low2", "high" }) _sounds.PlayBattleSFX(line);
        Assert.Equal(["low"], Played);

        Pass(2000);
        Assert.Equal(["low", "mid"], Played);
        Pass(2000);
        Pass(2000);
        Assert.Equal(["low", "mid", "low2", "high"], Played);
    }

    [Fact]
    public void ALineKeepsQuietForAWhile()
    {
        // The quiet time is 5000 ms: refused at 4999, played at 5000. The refused request does not
        // start the wait anew, or the last one would be refused too.
        _sounds.PlayBattleSFX("low");
        Pass(4999);
        _sounds.PlayBattleSFX("low");
        Assert.Single(Played);
        Pass(1);
        _sounds.PlayBattleSFX("low");
        Assert.Equal(2, Played.Count);
    }

    [Fact]
    public void AMissingClipDoesNotSilenceTheOthers()
    {
        // No time passes between the two, so "mid" is heard only if "lost" does not count as
        // playing. "missing" is not in the list either, so its length is asked for before it is
        // played.
        _sounds.PlayBattleSFX("lost");
        _sounds.PlayBattleSFX("mid");
        Assert.Equal(["mid"], Played);
    }

    [Fact]
    public void ConsumablesAndTheTorpedoAlarmHaveTheirSounds()
    {
        _sounds.PlayConsumableSFX(1);
        _sounds.PlayConsumableSFX(2);
        _sounds.PlayConsumableSFX(3);
        // Of two alarms at one moment only the first sounds; 800 ms later the next one does.
        _sounds.PlayTorpedoAlert();
        _sounds.PlayTorpedoAlert();
        Pass(800);
        _sounds.PlayTorpedoAlert();
        _fake.IsTutorialBattle = true;
        _sounds.PlayBattleSFX("high");

        Assert.Equal(["smoke", "smoke_generator", "repair_2", "torpedo_alert", "torpedo_alert"], Played);
    }

    /// <summary>
    /// Moving the clock fires nothing by itself, as Timeout runs its callbacks in Check.
    /// </summary>
    private void Pass(int milliseconds)
    {
        _time.Advance(TimeSpan.FromMilliseconds(milliseconds));
        _timeout.Check();
    }

    private sealed class FakeSounds : ISoundPlatform, ISoundScene
    {
        public List<string> Played { get; } = [];

        public float EffectVolume { get; set; }

        public float MusicVolume { get; set; }

        public bool MusicMuted { get; set; }

        public bool IsTutorialBattle { get; set; }

        public string SceneName => "Strait";

        public (string Type, string Nation)? EquippedShip => ("cruiser", "north");

        public IPlayingSound? PlayEffect(string name, bool duck, float volume, float pitch)
        {
            Played.Add(name);
            return null;
        }

        public void StopEffects() => Played.Add("stop");

        /// <summary>
        /// Null stands for a clip that does not exist.
        /// </summary>
        public TimeSpan? EffectLength(string name) => name == "missing" ? null : TimeSpan.FromSeconds(2.9);

        public void PlayMusic(string playlist) => Played.Add(playlist);

        public void NextTrack() => Played.Add("next");

        public string? SubFamilyOf(long itemId) => itemId switch
        {
            1 => "smoke_generator",
            2 => "repair",
            _ => null,
        };
    }
}
