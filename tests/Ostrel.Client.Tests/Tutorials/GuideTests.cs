/*
 * Plays the hub's guides in a whole game with its server and checks when a guide starts, gives way
 * or stays away. A test sets the player's state through PlayedPort and then clears bits of
 * newbie_step: a set bit marks a save point as finished, so a cleared one makes its guide due. The
 * long test takes the guides through Prepare, OpenMenuOf, Follow and ReturnToHub, in that order
 * and in one port. The others leave a single save point open and watch the guide panel or ask
 * IsFindGuide.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;
using Ostrel.Client.Tutorials;
using Ostrel.Server.Battles;
using Ostrel.Server.Tasks;

namespace Ostrel.Client.Tests.Tutorials;

public sealed class GuideTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of the class for each test, so each starts with a port of its
    /// own, which Dispose closes.
    /// </summary>
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    /// <summary>None outside the hub.</summary>
    private static GameGuideManager? Manager => GameGuideManager.Instance;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Every_guide_leads_from_its_trigger_to_its_save_point()
    {
        // One port serves the guides one after another, so what is given here has to last for all
        // that they spend on the way.
        _port.SetItem("battle_experience", 5000);
        _port.SetItem("gold", 500_000);
        // No promotion comes between the guides.
        _port.SetItem("rank", 10);
        _port.SetItem("experience", 10_000);
        // Names and save points are copied out before the first guide runs, because Manager is
        // null once a guide has left the hub.
        var guides = Manager!.Guides.Children.ToDictionary(
            static guide => guide.Name,
            static guide =>
                guide.Children[0].Need<GuideStep>().Chain.Select(static step => step.SavePoint).Where(static point => point != "").ToArray()
        );
        foreach ((string guide, string[] points) in guides)
        {
            // Set again in every round, since the round before may have left the hub and come back
            // to another manager.
            Manager!.MostTours = int.MaxValue;
            Prepare(guide);
            // Comes after Prepare, so that the guide cannot start on a half-built state. Only this
            // guide's save points are open, so no other guide is due. The sum stands for a bitwise
            // OR, which holds only while the points have different bits: 8 and 32 give 40, but 8
            // twice would give 16, another point's bit.
            _port.SetItem(
                "newbie_step",
                long.MaxValue & ~points.Sum(static point => GameGuideManager.Bit(GameGuideManager.SavePoints[point].order))
            );
            OpenMenuOf(guide);
            // A manager that is gone counts as one without a step, so a guide that ends by sending
            // the player into a match is done too.
            Follow(guide, () => points.All(GameGuideManager.IsSavePointFinish) && Manager?.CurrentStep is null);
            // Away from the hub this compares null with true, which is false, so the check for the
            // main menu is skipped there.
            if (Manager?.Guides.Child(guide)!.Children[^1].Need<GuideStep>().UntilPort == true)
                Assert.Equal(MainUIMenu.Main, MainUISwitchContrller.Instance.CurrentMenu);
            ReturnToHub();
        }
    }

    [Fact]
    public void Who_wants_to_look_around_is_left_alone_until_his_next_battle()
    {
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["FirstReward"].order));
        Game.PlayUntil(() => Manager!.Panel.IsOpen);
        Press(Key.Escape);
        // The save point is still open, so these two seconds would let the guide come back if
        // Escape had not put it off.
        Game.Engine.Play(seconds: 2);
        Assert.False(Manager!.IsFindGuide());
    }

    [Fact]
    public void A_promotion_does_not_wait_for_a_guide_that_only_points()
    {
        _port.SetItem("regular_battle", 2);
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["FirstReward"].order));
        Game.PlayUntil(() => Manager!.Panel.IsOpen);
        // The guide is left unanswered while the experience rises, so the awards can appear only
        // if the promotion does not wait for it.
        Rise(toRank: 2);
        Game.PlayUntil(() => Game.Find<UpgradeAwardsPanel>() is not null);
    }

    [Fact]
    public void Who_closes_the_offer_of_a_lesson_is_not_asked_again_at_once()
    {
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["SubmarineGuide"].order));
        _port.Choose("UI");
        Game.Message("SubmarineTutorialStartTipsTitle");
        Press(Key.Escape);
        Game.Engine.Play(seconds: 2);
        Assert.Null(Game.Find<ConfirmPanel>());
        // Closing the offer must not count as taking the lesson: the save point stays open.
        Assert.False(GameGuideManager.IsSavePointFinish("SubmarineGuide"));
    }

    [Fact]
    public void A_guide_makes_way_for_an_invitation_and_goes_when_the_player_takes_another_ship()
    {
        _port.SetItem("regular_battle", 1);
        _port.SetItem("battle_experience", 5000);
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["ResearchHull"].order));
        Game.PlayUntil(() => Manager!.Panel.IsOpen);
        TeamManager.Instance.AddInvitation(new TeamPlayerInfo { Id = 1, Leader = true });
        TeamMessage.ShowNext();
        Button reject = Game.Shown<TeamMessage>().Node.Descendant("Reject")!.Need<Button>();
        // This wait is the proof that the guide has made way, as the button has to be on top
        // before it is clicked. Afterwards the guide must come back by itself.
        Game.PlayUntil(() => Game.IsOnTop(reject));
        reject.Click();
        Game.PlayUntil(() => Manager!.Panel.IsOpen);

        // The step belongs to the ship that was current until now, so the change has to drop it
        // without a click.
        MainSceneData.Instance.CurrentShip = PlayedPort.TypeOf("Albany");
        Game.PlayUntil(() => Manager!.CurrentStep is null);
    }

    [Fact]
    public void No_guide_leads_to_a_ship_whose_menus_are_closed()
    {
        _port.SetItem("regular_battle", 1);
        _port.SetItem("battle_experience", 5000);
        _port.Change("Erie", static ship => ship.RepairGold = 1);
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["ResearchHull"].order));
        Assert.False(Manager!.IsFindGuide());
        // Nothing but the repair cost changes between the two checks, so that cost alone held the
        // guide back.
        _port.Change("Erie", static ship => ship.RepairGold = 0);
        Game.PlayUntil(() => Manager!.Panel.IsOpen);
    }

    [Fact]
    public void Nobody_is_led_to_pay_for_recruits_while_sailors_of_his_own_could_help_out()
    {
        // Rank and experience both stand at level 2, so no promotion is pending that could cover
        // the guide.
        _port.SetItem("rank", 2);
        Rise(toRank: 2);
        _port.RelieveCrew();
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["SailorEliteRecruit"].order));
        // Posts are empty, but sailors ashore could still fill them. Once their nation bars them,
        // the same save point opens its guide.
        Assert.False(Manager!.IsFindGuide());
        BarSpareSailors();
        Game.PlayUntil(() => Manager!.Panel.IsOpen);
    }

    [Fact]
    public void The_way_to_the_lessons_is_shown_in_port_only()
    {
        FirstLessons.FinishAll();
        // The menu is opened before the save point is, so the guide has no moment in port in which
        // it could start.
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.SailorPanel);
        _port.SetItem("newbie_step", long.MaxValue & ~GameGuideManager.Bit(GameGuideManager.SavePoints["LessonsGuide"].order));
        Assert.False(Manager!.IsFindGuide());
        MainUISwitchContrller.Instance.Back();
        Game.PlayUntil(() => Manager!.Panel.IsOpen);
    }

    /// <summary>Some guides wait until the player looks at what they are about.</summary>
    private static void OpenMenuOf(string guide)
    {
        MainUIMenu menu = guide switch
        {
            "Sailor" or "Book" or "Job" or "Talent" => MainUIMenu.SailorPanel,
            "Accessory" or "Merge" => MainUIMenu.AccessoryPanel,
            "Achievement" => MainUIMenu.AchievePanel,
            _ => MainUIMenu.Main,
        };
        if (menu != MainUIMenu.Main)
            MainUISwitchContrller.Instance.ChangeMenu(menu);
    }

    /// <summary>
    /// Puts the player into the state in which the guide can start. A name without a case needs
    /// nothing beyond what the caller has set, and the switch passes over it in silence. Items set
    /// here stay for the guides that follow, because the port is shared. The wait at the end lets
    /// changes made on the server arrive before the save points are opened.
    /// </summary>
    private void Prepare(string guide)
    {
        switch (guide)
        {
            case "Refit" or "Supplies":
                _port.SetItem("regular_battle", 1);
                break;
            case "FirstBattleReward" or "SecondBattleReward":
                Game.OnServer(static player => player.World.Count(player, GoalKind.Battle));
                break;
            case "BuildShip":
                // The guide before has bought her.
                _port.Change("Sampson", static ship => ship.Status = ShipStatus.Researched);
                break;
            case "Merge":
                Game.Give("turbine_1", 5);
                break;
            case "Book":
                Game.Give("sailor_book_2", 2);
                break;
            case "Recruit":
                // An empty post is not enough: spare sailors who could serve would keep the guide
                // away.
                _port.RelieveCrew();
                BarSpareSailors();
                break;
            case "Lessons":
                FirstLessons.FinishAll();
                break;
            case "Sailor":
                // Cheap recruits have no skills that practice could bring out.
                Teach(static sailor => sailor.BornSkills.Add(SailorManager.Rules.Skills.Keys.First()));
                break;
            case "Accessory":
                Game.Give("turbine_1", 1);
                break;
            case "Job":
                Teach(static sailor => sailor.Experience = 1_000_000);
                break;
            case "Talent":
                Teach(static sailor => sailor.Proficiency = 1000);
                break;
            case "Crate":
                Game.OnServer(static player => player.World.Get<BattleDay>().Count(player, isVictory: true, experience: 1000));
                break;
            case "Campaign":
                Rise(toRank: 4);
                break;
            case "Expedition":
                Rise(toRank: 7);
                break;
        }
        Game.AwaitServer();
    }

    /// <summary>Nobody in the barracks may serve on the current ship.</summary>
    private static void BarSpareSailors()
    {
        // Changes only the client's sailors; nothing is done on the server here.
        foreach (PlayerSailor sailor in SailorManager.Instance.Ashore)
            sailor.Nation = 0;
    }

    /// <summary>
    /// Raises the experience and leaves the rank item alone, so the game itself has to carry out
    /// the promotion. First throws if no rank has that level.
    /// </summary>
    private void Rise(int toRank) => _port.SetItem("experience", Cache.Instance.Ranks.First(rank => rank.Level == toRank).Experience);

    /// <summary>Changes the captain of the current ship, on the server and here.</summary>
    private void Teach(Action<PlayerSailor> change)
    {
        // The server's sailor is found by PlayerSailorId and changed separately, so the change
        // runs twice and must depend on nothing but the sailor it is given.
        PlayerSailor captain = SailorManager.Instance.SailorAt(0)!;
        Game.OnServer(player =>
            change(player.Get<PlayerSailors>().Sailors.Find(sailor => sailor.PlayerSailorId == captain.PlayerSailorId)!)
        );
        change(captain);
    }

    /// <summary>Does what the guide asks for, and closes what covers it on the way: rewards, promotions, offers.</summary>
    private void Follow(string guide, Func<bool> isDone)
    {
        // The last moment at which nothing lay over the guide. If that was second 10, the first
        // frame after second 13 presses Escape.
        double covered = 0;
        Game.PlayUntil(
            () =>
            {
                double now = Game.Engine.Time.Now;
                if (Game.Find<GameStrategyPanel>() is { } advice)
                    // Offered after a lost battle, as soon as no guide is about to start.
                    advice.OnBtnDestroy();
                else if (Manager is not { CurrentStep: { } step, Panel.Control: { } control } manager || Game.Engine.Ui.Locks.IsLocked)
                    // Nothing covers the guide: it looks for a control, or the server is slow to answer.
                    covered = now;
                else if (manager.Panel.IsOpen)
                {
                    // Clicking through some other guide would hide a wrong start, so the open one
                    // must be the one under test.
                    Assert.Equal(guide, step.Node.Parent!.Name);
                    covered = now;
                    control.Node.Need<TouchArea>().Clicked.Raise();
                }
                else if (Game.Find<SailorInheritancePanel>() is { } offer)
                    offer.Node.Need<Prompt>().Dismiss();
                else if (now - covered > 3)
                {
                    // Press plays on for at least 0.2 seconds, so the clock is read again
                    // afterwards instead of using now; the next Escape is then more than three
                    // seconds away.
                    Press(Key.Escape);
                    // A second press before the cover is gone might close the guide.
                    covered = Game.Engine.Time.Now;
                }
                return isDone();
            },
            $"the end of the guide {guide}"
        );
    }

    /// <summary>Closes what the guide has opened: rewards, promotions and menus, or a match.</summary>
    private void ReturnToHub()
    {
        Game.AwaitServer();
        Game.Play(seconds: 1);
        // A guide can end in three places. The campaign is left by loading the main scene. Without
        // a manager in any other scene a match is on its way, and it has to be reached before it
        // can be left. In the hub neither branch applies.
        if (SceneLoader.loadedSceneName == SceneLoader.Campaign)
        {
            GameManager.ShareManager().TranslateLevel(SceneLoader.Main);
            Game.ReachHub();
        }
        else if (Manager is null)
        {
            Game.ReachFight();
            Game.Battle!.Leave();
            Game.ReachHub();
        }
        // Escapes follow until no EscapeKey is found and the main menu shows; the limit of 20 ends
        // the loop even if something will not close.
        Game.Engine.Play(seconds: 0.5);
        for (
            int i = 0;
            i < 20 && (Game.Find<EscapeKey>() is not null || MainUISwitchContrller.Instance.CurrentMenu != MainUIMenu.Main);
            i++
        )
            Press(Key.Escape);
        // A ship that was bought on the way has no crew.
        MainSceneData.Instance.CurrentShip = PlayedPort.TypeOf("Erie");
        _port.AwaitShip("Erie");
    }

    private void Press(Key key)
    {
        // The key is down in one update and up in the next, each played for 0.1 seconds. Without
        // the release, the same key could not be pressed anew later.
        foreach (Key[] down in new Key[][] { [key], [] })
        {
            Game.Engine.Input.Update([], default, down);
            Game.Play(seconds: 0.1);
        }
        Game.AwaitServer();
    }
}
