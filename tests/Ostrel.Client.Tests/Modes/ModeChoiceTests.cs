/*
 * Plays the screens on which a battle mode is chosen, from the clicks on the cards to the fight or
 * the refusal. xUnit makes a new instance of the class for each test, so each has a port of its
 * own, which Dispose closes. Most tests go through Open, which leads from the start button to the
 * menu; what they set beforehand is there when the menu is first shown.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Tests.Modes;

public sealed class ModeChoiceTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Closed_modes_say_why_and_leave_the_focus_where_it_is()
    {
        // The stored mode is itself one of the closed ones, so the menu has to put the focus on
        // "regular" instead, and each refused click has to leave it there.
        BattleModes.Current = "sprint_race";
        AllBattleModeSelect menu = Open();
        (string Mode, string Notice)[] refusals =
        [
            ("ranking", Localized.Text("ranking_no_UnlockDesc", 12)),
            ("pveselect", Localized.Text("pve_no_UnlockDesc", 4)),
            ("expedition", Localized.Text("expedition_no_UnlockDesc", 7)),
            ("fleet_race", Localized.Text("LocalizeString269", 14)),
            ("simulation", "simulation_no_UnlockDesc_temporary"),
            ("sprint_race", Localized.Text("sprint_no_UnlockDesc", 10)),
        ];
        foreach ((string mode, string notice) in refusals)
        {
            _port.Click($"Cards/{mode}");
            Game.AwaitNotice(notice);
            Assert.Equal(("regular", true), (menu.currentFounceMode, _port.Shows($"Cards/{mode}/Lock")));
        }
    }

    [Fact]
    public void A_mode_is_stored_when_it_is_entered_and_not_when_it_is_looked_at()
    {
        Open();
        _port.Click("Cards/regular");
        // The click has moved the battle button from one card to the other, yet the stored mode is
        // still the old one.
        Assert.Equal((true, false, "ladder"), (_port.Shows("regular/Battle"), _port.Shows("ladder/Battle"), BattleModes.Current));

        _port.Click("regular/Battle");
        // The panel doesn't have to appear; if it does, it stands between the click and the fight.
        Game.Find<Client.Crew.SailorTipsPanel>()?.Node.Part<Button>("Join").Click();
        Game.ReachFight();
        Assert.Equal(("regular", "regular"), (BattleModes.Current, OnlineManager.ShareManager().BattleData!.Mode));
    }

    [Fact]
    public void A_ship_that_is_damaged_or_away_is_refused_before_the_queue()
    {
        Open();
        _port.Change("Erie", ship => ship.RepairGold = 1);
        _port.Click("ladder/Battle");
        Game.AwaitNotice("ShipNeedRepair");
        // Repairs her in the same step, so that the damage can't be the reason for the second
        // refusal.
        _port.Change("Erie", ship => (ship.RepairGold, ship.ExpeditionId) = (0, 1));
        _port.Click("ladder/Battle");
        Game.AwaitNotice("ShipInExpedition");
        Assert.Equal(SceneLoader.Main, SceneLoader.loadedSceneName);
    }

    [Fact]
    public void The_days_crates_open_one_after_the_other_as_far_as_they_are_earned()
    {
        // Goes into the server's record and the client's copy, so that both agree on what is
        // earned, and before Open, so that the panel starts with it. 500 is enough for two crates,
        // but not for the third.
        Game.OnServer(player => player.Get<PlayerDayPvpInfo>().DayBattleExp = 500);
        UserData.Instance.PlayerDayPvpInfo!.DayBattleExp = 500;
        Open();
        BattleBoxItem boxes = Game.Shown<BattleBoxItem>();
        foreach (string crate in (string[])["daily_crate_1", "daily_crate_2"])
        {
            // Waits for the icon and canGet together, as the same item shows one crate after the
            // other and a click too early would meet the last one.
            Game.PlayUntil(() => (boxes.Icon.Name, boxes.canGet) == (crate, true), crate);
            boxes.ClickBox();
            Game.Press<ShowItemsFormBoxControl>("Ok");
            // Otherwise the next round could press Ok on the reward of this one.
            Game.PlayUntil(() => Game.Find<ShowItemsFormBoxControl>() is null, "the reward to go");
        }
        Game.PlayUntil(() => (boxes.Icon.Name, boxes.canGet) == ("daily_crate_3", false), "the third crate, which is not earned");
    }

    [Fact]
    public void The_scene_of_matches_has_three_cards_and_remembers_the_expanded_one()
    {
        Node cards = LoadCards();
        Assert.Equal(["regular", "ladder", "ranking"], cards.Children.Select(card => card.Name));
        cards.Child("ladder")!.Need<Button>().Click();

        ModeCard ladder = LoadCards().Child("ladder")!.Need<ModeCard>();
        // The scene was loaded anew, so the choice has outlived its nodes: the card has its frame,
        // but its battle button stays hidden.
        Assert.Equal((true, false), (ladder.Frame.Active, ladder.Battle.IsShown));

        // Each call builds the scene again, so nodes from an earlier call are not to be used after
        // it.
        Node LoadCards()
        {
            SceneLoader.LoadScene("PVPBattleModeSelectScene");
            Game.Play(0.5);
            return Game.Shown<PVPBattleModeSelectScene>().Grid;
        }
    }

    private AllBattleModeSelect Open()
    {
        _port.Click("StartButton/Mode");
        return Game.Shown<AllBattleModeSelect>();
    }
}
