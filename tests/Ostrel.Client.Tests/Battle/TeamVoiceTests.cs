/*
 * Tests the voice chat between several game clients, and the button and guide that belong to it.
 * Devices and Samples replace the sound hardware: a test writes samples into the talker's
 * microphone and looks for them in the lists of what the other clients played. The Voice helper
 * enters a game before it fetches that game's voice tools, so calls for different clients can be
 * mixed freely.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Battle;

public class TeamVoiceTests
{
    [Fact]
    public void Speech_reaches_the_own_side_only_and_the_microphone_closes_with_its_button()
    {
        using var first = new PlayedGame();
        PlayedGame[] games = [first, first.AnotherGame(), first.AnotherGame()];
        foreach (PlayedGame game in games)
        {
            // Must be set before the fight, where the speaker is switched on and opens its
            // playback here.
            game.Engine.Sound.Voice = new Devices();
            game.LogIn();
        }
        foreach (PlayedGame game in games)
            game.PressToBattle();
        foreach (PlayedGame game in games)
        {
            game.ReachFight();
            Voice(game).OnClickSpeaker();
        }
        // Three players make one side of two and one of one. Sorted by size, the lone player comes
        // first and is the enemy, and the pair gives talker and mate.
        IGrouping<long, PlayedGame>[] sides = games
            .GroupBy(game => first.Match!.People.Single(seat => seat.Id == game.PlayerId).Side)
            .OrderBy(side => side.Count())
            .ToArray();
        (PlayedGame enemy, PlayedGame talker, PlayedGame mate) = (sides[0].Single(), sides[1].First(), sides[1].Last());

        Voice(talker).OnClickMic();
        // An open microphone lowers the music to 70 percent, and a volume changed meanwhile is
        // lowered too: 0.5 plays at 0.35.
        Assert.Equal(PlayerSettings.MusicVolume * 0.7f, talker.Engine.Sound.Music.Volume);
        PlayerSettings.MusicVolume = 0.5f;
        Assert.Equal(0.5f * 0.7f, talker.Engine.Sound.Music.Volume);
        // Eight whole waves of 40 samples, so chunks written one after another join without a
        // jump.
        short[] tone = [.. Enumerable.Range(0, 320).Select(i => (short)(8000 * Math.Sin(i * Math.Tau / 40)))];
        talker.PlayUntil(() =>
        {
            DevicesOf(talker).Microphone!.Write(tone);
            // Thirteen samples of each wave exceed 4000, which is 104 per chunk. More than 500
            // therefore takes about five chunks, enough to tell speech from a stray click.
            return DevicesOf(mate).Played.Count(sample => sample > 4000) > 500;
        });
        Assert.Empty(DevicesOf(enemy).Played);
        Assert.Empty(DevicesOf(talker).Played);

        foreach (bool isMinimised in (bool[])[true, false])
        {
            // Minimising closes the microphone and restoring opens a new one without another
            // click, so both values flip together.
            talker.Engine.Suspension.Update(isMinimised, DateTime.UnixEpoch);
            Assert.Equal((isMinimised, !isMinimised), (DevicesOf(talker).Microphone!.IsClosed, Voice(talker).IsOpenMic));
        }
        Voice(talker).OnClickMic();
        Assert.True(DevicesOf(talker).Microphone!.IsClosed);

        // Whoever comes back sees who speaks, until the speaker has gone.
        Voice(talker).OnClickMic();
        // The talker is already speaking when the mate comes back, so the mate cannot have seen
        // the microphone being opened.
        mate.Restart();
        mate.Rejoin();
        HUDTitle title = mate.Battle!.GetGameShip(talker.PlayerId)!.Title();
        mate.PlayUntil(() => title.Microphone.Active);
        talker.Enter();
        talker.Battle!.Leave();
        mate.PlayUntil(() => !title.Microphone.Active);
    }

    [Fact]
    public void Without_a_microphone_the_button_stays_off_and_says_why()
    {
        using var game = new PlayedGame();
        game.LogIn();
        game.StartMatch();
        Voice(game).OnClickMic();
        game.AwaitNotice("voice_no_microphone");
        Assert.Equal((false, "Mic-off"), (Voice(game).IsOpenMic, Voice(game).Microphone.Name));
    }

    [Fact]
    public void A_ladder_battle_explains_the_buttons_for_good()
    {
        using var game = new PlayedGame();
        game.LogIn();
        // Sets every bit of the positive range but that of FightingVoice, so this guide step is
        // the only one left to run.
        long allButThis = long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["FightingVoice"].order);
        game.OnServer(player =>
        {
            player.Items.Set("newbie_step", allButThis, ItemChangedReason.ReasonGmOperating);
            player.Items.Set("ladder_battle", 1, ItemChangedReason.ReasonGmOperating);
        });
        // The match may start only when the client has both items, because they were changed on
        // the server.
        game.PlayUntil(() => UserData.Instance.GetItem("newbie_step") == allButThis && UserData.Instance.GetItem("ladder_battle") == 1);
        game.StartMatch();
        game.Play(seconds: 17);
        game.PlayUntil(() => GameGuideManager.IsSavePointFinish("FightingVoice"));
    }

    /// <summary>
    /// Instance is static, so the game has to be entered first for it to hold that game's tools.
    /// </summary>
    private static TeamVoiceTools Voice(PlayedGame game)
    {
        game.Enter();
        return TeamVoiceTools.Instance!;
    }

    private static Devices DevicesOf(PlayedGame game) => (Devices)game.Engine.Sound.Voice!;

    private sealed class Devices : IVoiceDevices
    {
        public Samples? Microphone { get; private set; }

        public List<short> Played { get; } = [];

        /// <summary>
        /// Each opening makes a new queue, so IsClosed tells about the latest opening and not an
        /// earlier one.
        /// </summary>
        public ISampleQueue OpenMicrophone() => Microphone = new Samples([]);

        /// <summary>
        /// Playbacks write into one shared list, which thus holds whatever this client has heard,
        /// from any speaker.
        /// </summary>
        public ISampleQueue OpenPlayback() => new Samples(Played, isPlayedAtOnce: true);
    }

    private sealed class Samples(List<short> samples, bool isPlayedAtOnce = false) : ISampleQueue
    {
        public bool IsClosed { get; private set; }

        /// <summary>
        /// A playback reports at most one waiting sample, as if it were played at once, while the
        /// list keeps the samples for the test. After 320 written samples Count is 1.
        /// </summary>
        public int Count => isPlayedAtOnce ? Math.Min(samples.Count, 1) : samples.Count;

        /// <summary>
        /// Takes samples from the front. The caller must not ask for more than the list holds, or
        /// the slice throws.
        /// </summary>
        public void Read(Span<short> into)
        {
            samples[..into.Length].CopyTo(into);
            samples.RemoveRange(0, into.Length);
        }

        public void Write(ReadOnlySpan<short> added) => samples.AddRange(added);

        public void Dispose() => IsClosed = true;
    }
}
