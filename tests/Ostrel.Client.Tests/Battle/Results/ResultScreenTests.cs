/*
 * Follows a player from the end of a battle through the MVP panel, the result and the reports back
 * to the hub. Some tests play a whole match against the server, others hand a summary from
 * SampleSummary straight to the client, where exact figures are needed. Both go through the
 * PlayedPort, whose PlayedGame finds panels, presses their buttons and advances time, and they
 * read what was booked from the client's shared UserData. The port must exist before a sample is
 * built, since the sample describes the logged-in player's equipped ship.
 */
using System.Runtime.CompilerServices;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Battle;

public sealed class ResultScreenTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_match_ends_in_the_mvp_and_the_result_with_what_was_booked_and_leaves_a_report()
    {
        // Read before the match, because the result is checked against the change in the balance
        // and not against a fixed sum.
        long gold = UserData.Instance.GetItem("gold");
        Match match = Game.StartMatch();
        match.WinBy(Game.PlayerId);
        // It shows for two seconds.
        Game.PlayUntil(() => Game.Find<GameStartAndReady>()?.Reason.Text == Localized.Text("end_enemies_sunk"), "the reason for the end");
        BattleSummarize summary = Game.AwaitSummary(match);
        Game.Press<BattleMvpPanel>("Continue");
        LadderSummarizePanel result = Game.Shown<LadderSummarizePanel>();
        Game.Play(4);

        // Gold from the drop box reaches the same balance but is not part of the net figure. If
        // the balance rises by 1,700 and the box held 200, the label must read +1,500.
        long crate = GameUtil.GetValueByKeyName(summary.Summarize!.DropBox?.Items ?? [], "gold");
        Assert.Equal($"+{UserData.Instance.GetItem("gold") - gold - crate:N0}", result.Earnings.NetGold.Text);
        Assert.Equal($"{summary.Summarize.BattleStatistics!.Damage:N0}", result.Earnings.DamageCount.Text);
        Assert.Equal(
            (Localized.Text("LadderWin"), true, false),
            (result.BattleResultText.Text, result.Mvp.Active, result.GoOnBattleButton.Active)
        );

        result.PortButton.Click();
        Game.ReachHub();
        Assert.Empty(BattleSummarizeController.BattleSummarizeList);
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleReportPanel);
        Game.Shown<BattleReportIcon>().Node.Need<Button>().Click();
        Assert.Equal(summary.BattleInstanceId, Game.Shown<LadderSummarizePanel>().mSummarize.BattleInstanceId);

        Game.Press<LadderSummarizePanel>("Reports");
        // No report has this id, so the panel must answer with a notice and stay open under the
        // top bar.
        Game.Shown<BattleReportPanel>().ShowDetail(summary.BattleInstanceId + 1);
        Game.AwaitNotice("report_missing");
        Assert.True(Game.Find<BattleReportPanel>() is not null && _port.Shows("GameTopBar"));
        MainUISwitchContrller.Instance.Back();
        Assert.Equal(MainUIMenu.Main, MainUISwitchContrller.Instance.CurrentMenu);
    }

    [Fact]
    public void The_next_battle_starts_from_the_result()
    {
        // The player is given two of this item before the match. The first test gives none and
        // expects GoOnBattleButton to be inactive, while here it must be active even after a
        // defeat.
        _port.SetItem("ladder_battle", 2);
        Match first = Game.StartMatch();
        Game.EndMatch(isVictory: false);
        Assert.False(Game.Shown<BattleMvpPanel>().AddFriend.IsShown);
        Game.Press<BattleMvpPanel>("Continue");
        Assert.True(Game.Shown<LadderSummarizePanel>().GoOnBattleButton.Active);

        Game.Press<LadderSummarizePanel>("GoOn");
        // The first battle must be gone before the next is awaited, or ReachFight could find the
        // old one and the ids would be equal.
        Game.PlayUntil(() => Game.Battle is null);
        Assert.NotEqual(first.Id, Game.ReachFight().Id);
    }

    [Fact]
    public void Back_in_port_nothing_holds_the_battle_in_memory()
    {
        // Only a weak reference comes back, so after the collection the battle is alive only if
        // something in the client, such as a singleton or an event, still refers to it.
        WeakReference battle = FightAndReturn();
        GC.Collect();
        Assert.False(battle.IsAlive);
    }

    [Fact]
    public void A_player_who_left_the_match_gets_its_report_in_the_hub_before_any_advice()
    {
        Match match = Game.StartMatch();
        Game.Battle!.Leave();
        Game.ReachHub();
        // The match may have ended by the time the hub is reached, so it is decided only if it
        // still runs. The winner is taken from the side opposite the only human, which makes this
        // a defeat; Single throws if there is any other number of humans.
        if (!match.IsOver)
            match.WinBy(match.Seats.First(seat => seat.Side != match.People.Single().Side).Id);

        Game.Shown<BriefBattleReport>();
        // A defeat also makes the strategy guide due, so a second passes in which it could wrongly
        // open beside the report.
        Game.Play(1);
        Assert.Null(Game.Find<GameStrategyPanel>());
        Game.Press<BriefBattleReport>("Details");
        Assert.Equal(match.Id, Game.Shown<LadderSummarizePanel>().mSummarize.BattleInstanceId);
    }

    [Fact]
    public void A_summary_that_reaches_the_hub_counts_once_and_waits_until_its_details_were_seen()
    {
        BattleSummarize summary = SampleSummary.Of(77);
        summary.Summarize!.LackRepairGold = 30;
        PlayerShip ship = UserData.Instance.GetShip(summary.Summarize.PlayerShipId)!;
        // Marks battle 77 as one whose report is still awaited; the broadcast has to clear the
        // entry. The same broadcast copies EndAt, 500 in the sample, to the ship's UnlockAt and
        // the lacking 30 gold to its RepairGold.
        UserData.Instance.WaitReportBattleIds[77] = long.MaxValue;
        Game.Engine.Receivers.Broadcast("OnService_Game_Summarize", summary);
        Assert.Equal((500, 30, 0), (ship.UnlockAt, ship.RepairGold, UserData.Instance.WaitReportBattleIds.Count));
        // Reset to zero so that a second booking would show: were the repeated summary counted
        // again, RepairGold would return to 30.
        ship.RepairGold = 0;
        Game.Engine.Receivers.Broadcast("OnService_Game_Summarize", summary);
        Assert.Equal((0, 1), (ship.RepairGold, Game.Root.AllBelow<BriefBattleReport>().Count()));

        // Nine seconds are enough for the brief report to vanish by itself. That does not count as
        // seen, so it is back after ComeBack, and only opening the details keeps it away for good.
        Game.Play(9);
        Assert.Null(Game.Find<BriefBattleReport>());
        PlayedPort.ComeBack();
        Game.Press<BriefBattleReport>("Details");
        Assert.Equal("900", Game.Shown<LadderSummarizePanel>().Earnings.GoldCount.Text);
        Game.Press<LadderSummarizePanel>("Port");
        Game.Play(1);
        Assert.True(_port.Shows("GameTopBar") && _port.Shows("StartButton"));
        Assert.Null(Game.Find<BriefBattleReport>());
    }

    /// <summary>
    /// The total is the merit after the battle, so the starting figure is the total less the gain:
    /// 150 - 30 = 120 of 140, then 150 passes 140 and leaves 10 of the next rank's 180. A loss runs
    /// the other way, from 130 + 20 = 150 down to 130. In the last rank a word replaces the
    /// progress.
    /// </summary>
    [Theory]
    [InlineData(150, 30, "RankIcon1", "120/140", "RankIcon2", "10/180")]
    [InlineData(130, -20, "RankIcon2", "10/180", "RankIcon1", "130/140")]
    [InlineData(9600, 40, "RankIcon20", "最大", "RankIcon20", "最大")]
    public void Merit_runs_from_before_the_battle_to_after_it(long total, long gained, params string[] shown)
    {
        BattleSummarize summary = SampleSummary.Of(1, "ranking");
        summary.BriefSummrizes[0].PlayerMerit = total;
        summary.Summarize!.Rewards!.Items.Add(SampleSummary.Item("merit", gained));
        MeritBlock league = Open(summary).Earnings.MeritBlock.League;
        // Taken before any time passes, as the block starts from the old merit and reaches the new
        // one while the game plays.
        string[] before = [league.Icon.Name, league.Progress.Text];
        Game.Play(3);
        Assert.Equal(shown, before.Concat([league.Icon.Name, league.Progress.Text]));
    }

    /// <summary>
    /// The sample's places count from zero: 0 is shown as "MVP", 1 as "2" and 2 as "3". Sorted by
    /// damage, the player with 700 moves ahead of the MVP with 500, while the single enemy stays
    /// where he is.
    /// </summary>
    [Fact]
    public void Teams_are_sorted_by_place_until_another_column_is_clicked()
    {
        LadderSummarizePanel result = Open(SampleSummary.Of(1));
        result.Tabs.Current = (int)LadderSummarizePanel.PanelType.Team;
        Assert.Equal(["MVP", "2"], Places(result.Team.OurCampGrid));
        result.Team.Titles[1].Part<Button>("Damage").Click();
        Game.Play(0.1);
        Assert.Equal(["2", "MVP"], Places(result.Team.OurCampGrid));
        Assert.Equal(["3"], Places(result.Team.EnemyCampGrid));

        static IEnumerable<string> Places(Node table) => table.Children.Select(row => row.Part<Label>("Mvp").Text);
    }

    private static LadderSummarizePanel Open(BattleSummarize summary)
    {
        LadderSummarizePanel result = LadderSummarizePanel.Open()!;
        result.SetData(summary, delay: false, isBrieBattle: true);
        return result;
    }

    /// <summary>A method of its own, so that no local variable holds the battle.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference FightAndReturn()
    {
        Game.StartMatch();
        var battle = new WeakReference(Game.Battle);
        Game.EndMatch();
        Game.Press<BattleMvpPanel>("Continue");
        Game.Press<LadderSummarizePanel>("Port");
        Game.ReachHub();
        return battle;
    }
}
