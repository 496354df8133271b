/*
 * Runs an update once a second while the card is shown, which writes the league's ship levels and
 * a countdown from the rank manager and the tables. Showing schedules the update and hiding takes
 * it off again. Clicks come by another path: a topic observed from creation on, which may open the
 * tips popup.
 */
using Keel;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Seasons;

/// <summary>Keeps the card of ranked matches current: which ships may take part, and when the matches open or close today.</summary>
public sealed class RankModeItem : Component
{
    private static RankManager Ranks => RankManager.Instance;

    protected override void OnCreated() =>
        this.Observe(
            ModeTopics.Clicked,
            static args =>
            {
                if (args is [BattleModes.Ranking] && RankingOpenTips.IsDue)
                    RankingOpenTips.Open();
            }
        );

    protected override void OnShown() => Schedule(UpdateTimeAndStatus, after: 0, every: 1);

    protected override void OnHidden() => Unschedule(UpdateTimeAndStatus);

    private void UpdateTimeAndStatus()
    {
        // When either check fails nothing is written, so the card keeps the text it had.
        if (!Ranks.IsLevelOpen() || !Ranks.IsRankingOpen())
            return;
        MeritLevel league = GameDataManager.ShareManager.GetCurrentMeritLevel();
        string ships = Localized.Text(
                "ranking_ship_level",
                GameUtil.GetRomanNumeralByLevel((int)league.MinShipLevel),
                GameUtil.GetRomanNumeralByLevel((int)league.MaxShipLevel)
            ),
            time = Ranks.GetDailyBeforeStartOrEndTime();
        // The same time serves both texts: inside a period it counts to the end, outside to the
        // next start.
        string countdown = Ranks.IsInThePeriodsOfRanking()
            ? Localized.Text("ranking_no_Unlock_Countdown_End", time)
            : Localized.Text("ranking_no_Unlock_Countdown_Start", time);
        Node.Need<ModeCard>().Describe($"{ships}\n{countdown}", isLocked: ModeLocks.ReasonFor(BattleModes.Ranking) is not null);
    }
}
