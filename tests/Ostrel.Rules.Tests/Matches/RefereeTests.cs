/*
 * Plays matches about circles and flags second by second and checks captures, scores and the
 * verdict. Start makes a referee with four ships on each side, the tests move ships with Enter,
 * Exit and Sink, and Play lets time pass and returns the state of the first circle. The referee
 * keeps points and scores between calls, so the later numbers of a test build on the earlier ones.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;

namespace Ostrel.Rules.Tests;

public sealed class RefereeTests
{
    /// <summary>
    /// One ship needs 100 / 4 = 25 seconds for the circle, which then brings 50 at once and 2 a
    /// second.
    /// </summary>
    private static readonly MatchRules s_circles = new()
    {
        Circles = [new(1, TotalPoint: 100, ScorePerSecond: 2, CapturingScore: 50)],
        TotalScore = 1000,
        CaptureRate = 4,
    };

    /// <summary>Ships 11 to 14 are on side 1, ships 21 to 24 on side 2.</summary>
    private static Referee Start(MatchRules rules) => new(rules, new long[] { 11, 12, 13, 14, 21, 22, 23, 24 }.Select(id => (id, id / 10)));

    private static CaptureArea Play(Referee referee, int seconds)
    {
        referee.Advance(0);
        for (int second = 0; second < seconds; second++)
            referee.Advance(1);
        return referee.Describe(0).Area[0];
    }

    /// <summary>
    /// The second and the third ship add 2 each, half of the base rate; a fourth adds nothing, so
    /// four ships reach 8.
    /// </summary>
    [Theory]
    [InlineData(1, 4)]
    [InlineData(2, 6)]
    [InlineData(4, 8)]
    public void Up_to_three_ships_speed_a_capture(int ships, float rate)
    {
        Referee referee = Start(s_circles);
        for (int i = 0; i < ships; i++)
            referee.Enter(11 + i, 1);

        CaptureArea area = Play(referee, 5);

        Assert.Equal((1, rate, 5 * (int)rate), (area.CaptureingAlliance, area.Increment, area.Point));
    }

    [Fact]
    public void An_enemy_pauses_a_capture_and_leaving_resets_it()
    {
        Referee referee = Start(s_circles);
        referee.Enter(11, 1);
        Play(referee, 10);
        referee.Enter(21, 1);
        Assert.Equal(40, Play(referee, 60).Point);
        // Advance returns false for a second in which the contested circle stands still.
        Assert.False(referee.Advance(1));

        referee.Sink(11);
        CaptureArea area = Play(referee, 1);
        // The enemy starts from 0, not from the 40 points left behind: one second gives 4.
        Assert.Equal((2, 4), (area.CaptureingAlliance, area.Point));
        referee.Exit(21);
        Assert.Equal(0, Play(referee, 1).Point);
    }

    [Fact]
    public void A_held_circle_scores_until_an_enemy_takes_it_or_the_match_is_won()
    {
        Referee referee = Start(s_circles);
        referee.Enter(11, 1);
        Assert.Equal(1, Play(referee, 25 + 10).OWnerAlliance);
        Assert.Equal((50 + 20, 1, 0), (referee.Score(1), referee.Captures(11), referee.Captures(12)));

        referee.Exit(11);
        referee.Enter(21, 1);
        // 20 seconds give the enemy 80 of 100 points: not enough to take the circle, but the owner
        // scores nothing meanwhile.
        Play(referee, 20);
        Assert.Equal(70, referee.Score(1));
        referee.Exit(21);
        // 70 + 464 * 2 = 998, one second short of the 1000 needed.
        Play(referee, 464);
        Assert.Null(referee.Verdict);
        Play(referee, 1);
        Assert.Equal(new Verdict(1, IsByCapture: true), referee.Verdict);
    }

    [Fact]
    public void Holding_both_flags_wins()
    {
        Referee referee = Start(
            new MatchRules
            {
                HasFlags = true,
                Circles = [new(1, 100, InitOwner: 1), new(2, 100, InitOwner: 2)],
                CaptureRate = 2,
            }
        );
        referee.Enter(11, 1);
        // Staying in the own circle wins nothing, however long it lasts.
        Play(referee, 60);
        Assert.Null(referee.Verdict);

        referee.Enter(11, 2);
        // 100 points at 2 a second take exactly these 50 seconds.
        Play(referee, 50);
        Assert.Equal(new Verdict(1, IsByCapture: true), referee.Verdict);
    }

    [Theory]
    [InlineData(false, new long[] { 11 }, 2, false)]
    [InlineData(true, new long[] { 11 }, 1, true)]
    [InlineData(false, new long[] { 11, 21 }, 1, true)]
    [InlineData(true, new long[] { 11, 12, 13, 14 }, 2, false)]
    [InlineData(true, new long[] { 11, 12, 13, 14, 21, 22, 23, 24 }, 0, false)]
    public void At_the_end_ships_or_score_decide_by_the_mode(bool isScoreFirst, long[] sunk, long winner, bool isByCapture)
    {
        Referee referee = Start(s_circles with { IsScoreFirst = isScoreFirst, SinkScore = 10, LossScore = 5 });
        referee.Enter(12, 1);
        // 25 seconds to capture, then 50 + 75 * 2 = 200 points for side 1, far more than the
        // sinkings can make up for. Ships afloat therefore favour side 2 and the score side 1.
        // Equal numbers of ships leave it to the score, a side without ships loses even when the
        // score goes first, and with all sunk nobody wins.
        Play(referee, 100);
        Array.ForEach(sunk, referee.Sink);

        Assert.Equal(new Verdict(winner, isByCapture), referee.Standing);
    }
}
