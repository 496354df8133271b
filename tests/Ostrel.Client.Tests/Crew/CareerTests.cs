/*
 * Follows sailors through training, practice, changes of job, talent and nation, and checks the
 * price and the outcome of these steps on both ends. Most tests start with the sailor who is
 * selected when the base class opens the crew screen, and he has a station. Paid steps go through
 * Pay, which compares the shown price with what client and server really lose. Other tests leave
 * the player short of money, change the server behind an open panel, or let a discount end between
 * question and answer, and then check that nothing was lost.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Server.Crew;

namespace Ostrel.Client.Tests.Crew;

/// <summary>What sailors learn, and what it costs.</summary>
public sealed class CareerTests : CrewScreen
{
    /// <summary>
    /// Values of SailorTitleId: the selected sailor starts with 21, and the change on the job page
    /// makes it 22.
    /// </summary>
    private const int Helmsman = 21,
        Navigator = 22;

    [Fact]
    public void A_career_costs_what_the_screens_show_and_leaves_both_ends_with_the_same_sailor()
    {
        PlayerSailor sailor = Crew.curPlayerSailor!;
        Assert.Equal(Helmsman, sailor.SailorTitleId);
        Port.SetItem("battle_experience", 1000);
        Give("sailor_book_5", 7);

        Click("InfoPage/Train", "Book4/All");
        Pay("SailorManoeuvre(Clone)", "gold", "Confirm");
        // Five books reach the level cap, so the other two are kept.
        Assert.Equal((75, 2), (PlayerSailorExtension.Level(sailor), Crew.GetBooks(905)!.Count));

        Practise();
        Assert.Equal(800, sailor.Proficiency);
        Click("JobTab");
        Pay("JobPage", "gold", "Change", "Yes");
        Assert.Equal(Navigator, sailor.SailorTitleId);

        Click("TalentTab");
        Pay("TalentPage", "gold", "Wake", "Yes");
        Game.PlayUntil(() => Port.Shows("TalentReveal(Clone)/Ok"));
        Click("TalentReveal(Clone)/Ok", "InfoTab");
        // Practice is needed again here, and raising the talent uses it up: proficiency is 0
        // afterwards.
        Practise();
        Click("TalentTab");
        Pay("TalentPage", "gold", "Raise");
        Assert.Equal((2, 0), (sailor.Talent!.Level, sailor.Proficiency));

        Click("InfoTab", "InfoPage/Nation", "SailorNationPanel(Clone)/FR");
        Pay("SailorNationPanel(Clone)", "gold", "Confirm");
        // A new nation also takes the sailor off his station. The FR button stands for nation 5.
        Assert.Equal((5, false), (sailor.Nation, sailor.HasStation));

        void Practise()
        {
            Click("InfoPage/Practise", "Many/All");
            Pay("SailorPractice(Clone)", "battle_experience", "Confirm");
        }
    }

    [Fact]
    public void A_stationed_sailor_who_starts_over_goes_ashore_and_keeps_his_station_when_that_cannot_be_paid()
    {
        PlayerSailor sailor = Crew.curPlayerSailor!;
        // Promotes him directly in the server's record and announces the change, which spares the
        // test the books and the practice.
        Game.OnServer(player => player.World.Crew.Changed(player, Promoted(Academy.Find(player, sailor.PlayerSailorId))));
        Settle();
        Port.SetItem("diamond", 0);
        // Without diamonds the confirmation must change nothing, although a paid new start sends
        // him ashore.
        Click("JobTab", "StartOver", "SailorTitleChangePanel(Clone)/Confirm");
        Assert.True(sailor.HasStation);

        Port.SetItem("diamond", 1000);
        MainUISwitchContrller.Instance.Back();
        Click("Crew", "JobTab", "StartOver");
        Pay("SailorTitleChangePanel(Clone)", "diamond", "Confirm");
        Assert.Equal((Helmsman, false), (sailor.SailorTitleId, sailor.HasStation));

        static PlayerSailor Promoted(PlayerSailor served)
        {
            served.SailorTitleId = Navigator;
            return served;
        }
    }

    [Fact]
    public void Another_talent_is_never_the_same_one_and_its_price_rises_until_it_is_restored()
    {
        Port.SetItem("diamond", 1000);
        Give("sailor_cole", 1);
        PlayerSailor sailor = Select(ashore => ashore.HasTalent);
        Click("TalentTab");
        List<long> prices = [];
        // The first two changes are paid in gold and the other two in diamonds, so prices can be
        // compared only within a pair: the second with the first, the fourth with the third.
        foreach (string currency in new[] { "gold", "gold", "diamond", "diamond" })
        {
            int before = sailor.Talent!.Id;
            Click("Another");
            // Restoring is not offered before any of the four changes; it is pressed only after
            // the loop.
            Assert.False(Port.Shows("SailorTalentResetPanel(Clone)/Restore"));
            prices.Add(Pay("SailorTalentResetPanel(Clone)", currency, "Confirm"));
            Port.Find("TalentReveal(Clone)").Need<TouchArea>().Clicked.Raise();
            Click("TalentReveal(Clone)/Ok");
            Assert.NotEqual(before, sailor.Talent!.Id);
        }
        Assert.True(prices[1] > prices[0] && prices[3] > prices[2]);

        Click("Another", "SailorTalentResetPanel(Clone)/Restore");
        Pay("SailorTalentRestorePanel(Clone)", "diamond", "Confirm");
        // Restoring starts the prices afresh: the next change costs gold again, and as much as the
        // very first.
        Assert.Equal(prices[0], Pay("SailorTalentResetPanel(Clone)", "gold", "Confirm"));
    }

    [Fact]
    public void Whoever_fetches_diamonds_for_a_sailor_finds_him_selected_when_he_comes_back()
    {
        Give("sailor_cole", 1);
        // A sailor from the barracks is chosen, since the screen opens with another one selected;
        // finding him again shows that the choice was remembered.
        PlayerSailor sailor = Select(ashore => ashore.HasTalent);
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShopPrefab);
        Settle();
        MainUISwitchContrller.Instance.Back();
        Settle();
        Assert.Equal(sailor, Crew.curPlayerSailor);
    }

    [Fact]
    public void A_talent_that_was_woken_without_a_link_is_kept_though_the_link_brought_other_news_of_the_sailor()
    {
        Game.Logged.ExpectLostLink();
        long id = Crew.curPlayerSailor!.PlayerSailorId;
        Game.OnServer(player =>
        {
            // Experience, the second title and 800 proficiency are set at once, so that the Wake
            // button can be used without playing the whole career.
            PlayerSailor served = Academy.Find(player, id);
            (served.Experience, served.SailorTitleId, served.Proficiency) = (10_000_000, Navigator, 800);
            player.World.Crew.Changed(player, served);
        });
        Settle();
        // The question is left open here. Yes follows only after the link was reset and the
        // server's record has changed.
        Click("TalentTab", "TalentPage/Wake");
        OnlineManager.ServiceConnection.ResetConnection();
        // One more point of experience is news of the same sailor that has nothing to do with his
        // talent; it must not undo the waking.
        Game.OnServer(player => Academy.Find(player, id).Experience++);

        Click("Yes");

        Assert.True(Game.OnServer(player => Academy.Find(player, id).HasTalent));
        AssertSameAsServer();
    }

    [Fact]
    public void A_sailor_keeps_his_station_when_another_nation_cannot_be_paid()
    {
        // Ten gold do not pay for a new nation, so he must not be sent ashore as he would be after
        // a paid change.
        Port.SetItem("gold", 10);
        Click("InfoPage/Nation", "SailorNationPanel(Clone)/FR", "SailorNationPanel(Clone)/Confirm");

        Assert.True(Crew.curPlayerSailor!.HasStation);
        AssertSameAsServer();
    }

    [Fact]
    public void A_refused_lesson_costs_nothing_and_keeps_the_spare_sailor()
    {
        Give("sailor_gunner_1", 1);
        Click("InfoPage/Train", "SpareTab");
        Port.Find("Spares").GetBelow<SailorTile>()!.Node.Need<Button>().Click();
        long pupil = Crew.curPlayerSailor!.PlayerSailorId;
        int sailors = Crew.playerSailors.Count;
        // Fills the pupil's experience on the server after the spare sailor was chosen on the
        // screen, so that the lesson confirmed below is refused with SailorExpFull.
        Game.OnServer(player => player.World.Get<Academy>().Teach(Academy.Find(player, pupil), int.MaxValue));

        Click("SailorManoeuvre(Clone)/Confirm");

        Game.Message(Constants.SailorExpFull);
        // Both ends must still count as many sailors as before the lesson: the spare one was not
        // used up.
        Assert.Equal((sailors, sailors), (Crew.playerSailors.Count, Game.OnServer(player => player.Get<PlayerSailors>().Sailors.Count)));
        Assert.Equal(1_000_000, Game.OnServer(player => player.Items["gold"]));
    }

    [Fact]
    public void Who_lacks_the_gold_for_a_lesson_keeps_his_choice_while_he_fetches_it()
    {
        Give("sailor_book_5", 3);
        Port.SetItem("gold", 0);
        // Closing the notice about the missing gold leaves the lesson's panel open, with the
        // chosen book still in it.
        Click("InfoPage/Train", "Book4/More", "SailorManoeuvre(Clone)/Confirm", "LackResourcesTips(Clone)/Close");
        Port.SetItem("gold", 1_000_000);

        Pay("SailorManoeuvre(Clone)", "gold", "Confirm");
        // One of three books was chosen and paid for, so two remain.
        Assert.Equal(2, Crew.GetBooks(905)!.Count);
    }

    [Fact]
    public void A_sailor_has_no_dot_for_a_job_that_he_can_only_take_tomorrow()
    {
        PlayerSailor sailor = Crew.curPlayerSailor!;
        // Raised on the client alone, which is enough for the dot; from here on only the daily
        // allowance decides.
        sailor.Experience = 10_000_000;
        Assert.True(Crew.RedDotToChangeJob(sailor));
        Game.OnServer(player =>
        {
            // Uses up the day's allowance: with a privilege of 2 the lesson is counted twice, with
            // 0 not at all.
            for (long left = player.World.Vip.Privilege(player, PrivilegeId.SailorTransfer); left > 0; left--)
                DayLessons.Count(player.World, player, PrivilegeId.SailorTransfer);
        });
        // The client hears of the used allowance a little later, hence the wait.
        Game.PlayUntil(() => !Crew.RedDotToChangeJob(sailor));

        Game.Clock.Skip(TimeSpan.FromDays(1));
        Assert.True(Crew.RedDotToChangeJob(sailor));
    }

    [Fact]
    public void Nobody_pays_more_than_the_screen_shows_and_its_price_rises_when_an_event_ends()
    {
        // Waits for the discount on changes of nation and keeps the time it has left, which is
        // skipped below while the panel is open.
        TimeSpan left = Game.AwaitEvent(static any => any.Type == (long)CrewDiscount.sailorTransNation);
        Give("sailor_cole", 1);
        Select(static ashore => ashore.HasTalent);
        Click("InfoPage/Nation", "SailorNationPanel(Clone)/FR");
        PriceLabel price = Port.Find("SailorNationPanel(Clone)/Cost").GetBelow<PriceLabel>()!;
        long lowered = price.Amount;
        Game.Clock.Skip(left);
        // Pressed without a Settle after the skip, so that the request is made at the lowered
        // price that the panel showed.
        Port.Find("SailorNationPanel(Clone)/Confirm").Need<Button>().Click();
        Port.Confirm("price_changed");
        Game.PlayUntil(() => price.Amount > lowered);
    }

    [Fact]
    public void A_promotion_is_not_paid_at_more_than_was_asked_before_its_event_ended()
    {
        Give("sailor_book_5", 5);
        Click("InfoPage/Train", "Book4/All", "SailorManoeuvre(Clone)/Confirm");
        Port.SetItem("battle_experience", 1000);
        Click("InfoPage/Practise", "Many/All", "SailorPractice(Clone)/Confirm");
        TimeSpan left = Game.AwaitEvent(static any => any.Type == (long)CrewDiscount.sailorTransfer);
        // The question is asked while the discount holds and answered after its end. The server
        // must then report price_changed instead of taking the higher price.
        Click("JobTab", "JobPage/Change");
        Game.Pass(left);
        Port.Click("Yes");
        Game.AwaitNotice("price_changed");
        Settle();
        Assert.Equal(Helmsman, Crew.curPlayerSailor!.SailorTitleId);
    }
}
