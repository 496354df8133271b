/*
 * Checks which sounds GameSoundManager lets through, and when, by comparing what the engine's
 * output has heard. Clips are silent and the voice table comes from _option, so a test controls
 * both. Time moves only as the engine plays: Pass advances it and then runs the timeouts that have
 * come due, on which waiting lines depend.
 */
using Keel;

namespace Ostrel.Client.Tests.Platform;

public sealed class GameSoundManagerTests : IDisposable
{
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

    private readonly TestEngine _host = new();
    private readonly Ears _ears = new();
    private readonly Harbour _harbour = new();
    private readonly Timeout _timeout;
    private readonly GameSoundManager _sounds;
    private string _option = Voices;

    public GameSoundManagerTests()
    {
        _host.Engine.Sound.Output = _ears;
        // Any name yields a clip of 2.9 seconds, except "missing", which stands for a file that
        // isn't there.
        _host.Engine.Assets.AddMaker(name => name == "missing" ? null : SoundClip.Silence(name, 2.9f));
        _timeout = new Timeout(new EngineClock(_host.Engine));
        // The lambda reads _option at each call, so a test can swap the voice table while the
        // manager lives. The fixed seed keeps random choices the same in every run.
        _sounds = new GameSoundManager(_host.Engine, _harbour, _ => _option, _timeout, new Random(1));
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Voices_follow_one_another_and_the_least_important_gives_way()
    {
        // The repeated "low", "never" with its chance of 0 and "broken" without a voice_name are
        // dropped without a sound. The others wait and are heard in the order they came: "mid",
        // "low2", "high".
        foreach (string line in new[] { "low", "low", "never", "broken", "mid", "low2", "high" })
            _sounds.PlayBattleSFX(line);
        Assert.Equal(["low"], _ears.Heard);

        Pass(2.01);
        Assert.Equal(["low", "mid"], _ears.Heard);
        Pass(2.01);
        Pass(2.01);
        Assert.Equal(["low", "mid", "low2", "high"], _ears.Heard);
    }

    [Fact]
    public void A_line_follows_the_alarm_that_came_with_it()
    {
        _sounds.PlayUISFX("alarm");
        _sounds.PlayBattleSFX("low");
        Assert.Equal(["alarm"], _ears.Heard);
        Pass(0.7);
        Assert.Equal(["alarm", "low"], _ears.Heard);
    }

    [Fact]
    public void A_line_keeps_quiet_for_a_while()
    {
        _sounds.PlayBattleSFX("low");
        // The quiet time lies between 4.9 and 5.1 seconds. The refused try at 4.9 must not start
        // it anew, or the one at 5.1 would stay silent too.
        Pass(4.9);
        _sounds.PlayBattleSFX("low");
        Assert.Single(_ears.Heard);
        Pass(0.2);
        _sounds.PlayBattleSFX("low");
        Assert.Equal(2, _ears.Heard.Count);
    }

    [Fact]
    public void Lines_that_came_with_an_update_are_heard_at_once()
    {
        _sounds.PlayBattleSFX("low");
        _option = """{"new": {"voice_name": ["new"], "chance": 1, "priority": 1}}""";
        // Lets the time that "low" holds up other lines run out, so that "new" can start at once.
        Pass(2.01);
        _sounds.PlayBattleSFX("new");
        Assert.Equal(["low", "new"], _ears.Heard);
    }

    [Fact]
    public void A_missing_clip_does_not_silence_the_others()
    {
        // The lost line must not take up the voice's turn: "mid" is heard without any time
        // passing.
        _host.Logged.Expect("no SoundClip 'missing'", "Audio file missing");
        _sounds.PlayBattleSFX("lost");
        _sounds.PlayBattleSFX("mid");
        Assert.Equal(["mid"], _ears.Heard);
    }

    [Fact]
    public void Consumables_and_the_torpedo_alarm_have_their_sounds()
    {
        // Item 1 gives two sounds, item 2 one, and item 3, which has no sub-family, none. The
        // second torpedo alarm comes too soon after the first and is dropped; the third, 0.81
        // seconds later, is heard. In a tutorial battle "high" stays silent.
        _sounds.PlayConsumableSFX(1);
        _sounds.PlayConsumableSFX(2);
        _sounds.PlayConsumableSFX(3);
        _sounds.PlayTorpedoAlert();
        _sounds.PlayTorpedoAlert();
        Pass(0.81);
        _sounds.PlayTorpedoAlert();
        _harbour.IsTutorialBattle = true;
        _sounds.PlayBattleSFX("high");

        Assert.Equal(["smoke", "smoke_generator", "repair_2", "torpedo_alert", "torpedo_alert"], _ears.Heard);
    }

    [Fact]
    public void A_clip_can_be_played_some_times_over_with_pauses()
    {
        new Node("bell").Add<CustomPlaySound>(sound =>
        {
            sound.Clip = _host.Engine.Assets.Get<SoundClip>("bell");
            sound.DelayTime = 1;
            sound.RepeatCount = 3;
            sound.Interval = 1.1f;
        });
        _host.Engine.Play(0.9);
        Assert.Empty(_ears.Heard);
        // At 4.9 seconds the second play is still to come: 1 of delay, 2.9 of clip and 1.1 of
        // pause make 5.0. The third follows at 9.0, and a fourth at 13.0 would be caught by the
        // last stretch.
        _host.Engine.Play(4);
        Assert.Single(_ears.Heard);
        _host.Engine.Play(20);
        Assert.Equal(["bell", "bell", "bell"], _ears.Heard);
    }

    private void Pass(double seconds)
    {
        _host.Engine.Play(seconds);
        _timeout.Check();
    }

    private sealed class Harbour : ISoundScene
    {
        public bool IsTutorialBattle { get; set; }

        public (string Type, string Nation)? EquippedShip => ("cruiser", "north");

        public string? SubFamilyOf(long itemId) =>
            itemId switch
            {
                1 => "smoke_generator",
                2 => "repair",
                _ => null,
            };
    }
}
