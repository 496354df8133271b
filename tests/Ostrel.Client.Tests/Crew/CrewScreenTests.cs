/*
 * Plays the crew screen as a player would and checks that client and server agree on the outcome.
 * The constructor gives gold and opens the screen, so a test starts with a sailor already
 * selected. Click and Give wait through Settle, Select finds a sailor in the barracks by a
 * condition, and Pay presses a button and compares the shown price with what both ends lose.
 * AssertSameAsServer then compares sailors and stations as sorted lines of text. Some tests change
 * the server's records directly or move the clock, to reach states that would take long to play.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Tutorials;
using Ostrel.Server.Crew;

namespace Ostrel.Client.Tests.Crew;

/// <summary>From clicks on the crew screen to the server's records.</summary>
public sealed class CrewScreenTests : IDisposable
{
    /// <summary>
    /// Title ids before and after the first change of job.
    /// </summary>
    private const int Helmsman = 21,
        Navigator = 22;

    private readonly PlayedPort _port = new();

    /// <summary>
    /// The port already exists here, since field initialisers run before the constructor's body.
    /// Gold is set before the screen opens, so that its pages find a player who can pay.
    /// </summary>
    public CrewScreenTests()
    {
        _port.SetItem("gold", 1_000_000);
        _port.Click("Crew");
        Settle();
    }

    private static SailorManager Crew => SailorManager.Instance;

    private PlayedGame Game => _port.Game;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void A_career_costs_what_the_screens_show_and_leaves_both_ends_with_the_same_sailor()
    {
        PlayerSailor sailor = Crew.curPlayerSailor!;
        Assert.Equal(Helmsman, sailor.SailorTitleId);
        _port.SetItem("battle_experience", 1000);
        Give("sailor_book_5", 7);

        Click("InfoPage/Train", "Book4/All");
        Pay("SailorManoeuvre(Clone)", "gold", "Confirm");
        // Five books reach the level cap, so the other two are kept.
        Assert.Equal((75, 2), (PlayerSailorExtension.Level(sailor), Crew.GetBooks(905)!.Count));

        // Fills the proficiency to 800 before the change of job. It is done again further down,
        // because the raise of the talent needs it too.
        Practise();
        Assert.Equal(800, sailor.Proficiency);
        Click("JobTab");
        Pay("JobPage", "gold", "Change", "Yes");
        Assert.Equal(Navigator, sailor.SailorTitleId);

        Click("TalentTab");
        Pay("TalentPage", "gold", "Wake", "Yes");
        // The button of the reveal does not show at once, so the click on it has to wait.
        Game.PlayUntil(() => _port.Shows("TalentReveal(Clone)/Ok"));
        Click("TalentReveal(Clone)/Ok", "InfoTab");
        Practise();
        Click("TalentTab");
        Pay("TalentPage", "gold", "Raise");
        // The raise has spent the practice: level 2, proficiency 0.
        Assert.Equal((2, 0), (sailor.Talent!.Level, sailor.Proficiency));

        Click("InfoTab", "InfoPage/Nation", "SailorNationPanel(Clone)/FR");
        Pay("SailorNationPanel(Clone)", "gold", "Confirm");
        // Checked last, since the change of nation also costs the sailor his station.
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
        // Gives him the second title on the server and announces it, because only a sailor who was
        // promoted has something to start over from.
        Game.OnServer(player => player.World.Crew.Changed(player, Promoted(Academy.Find(player, sailor.PlayerSailorId))));
        Settle();
        _port.SetItem("diamond", 0);
        // The station is the thing to watch: a new start that is paid takes it away, one that
        // cannot be paid must not.
        Click("JobTab", "StartOver", "SailorTitleChangePanel(Clone)/Confirm");
        Assert.True(sailor.HasStation);

        _port.SetItem("diamond", 1000);
        // Leaves the screen and opens it again, so that the second attempt does not begin in the
        // panel of the first.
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
        _port.SetItem("diamond", 1000);
        Give("sailor_cole", 1);
        PlayerSailor sailor = Select(ashore => ashore.HasTalent);
        Click("TalentTab");
        List<long> prices = [];
        // The currency changes after two rounds. A rise is therefore checked within the gold
        // prices and within the diamond prices, not from the second price to the third.
        foreach (string currency in new[] { "gold", "gold", "diamond", "diamond" })
        {
            int before = sailor.Talent!.Id;
            Click("Another");
            // The offer to restore must be missing before each of the four changes and is used
            // after them.
            Assert.False(_port.Shows("SailorTalentResetPanel(Clone)/Restore"));
            prices.Add(Pay("SailorTalentResetPanel(Clone)", currency, "Confirm"));
            // Touching the reveal brings its button up without the wait that the career test
            // needs.
            _port.Find("TalentReveal(Clone)").Need<TouchArea>().Clicked.Raise();
            Click("TalentReveal(Clone)/Ok");
            Assert.NotEqual(before, sailor.Talent!.Id);
        }
        Assert.True(prices[1] > prices[0] && prices[3] > prices[2]);

        Click("Another", "SailorTalentResetPanel(Clone)/Restore");
        Pay("SailorTalentRestorePanel(Clone)", "diamond", "Confirm");
        // The panel asks for gold again, and for the same amount as in the first round, which
        // shows that the count of changes was reset.
        Assert.Equal(prices[0], Pay("SailorTalentResetPanel(Clone)", "gold", "Confirm"));
    }

    [Fact]
    public void Recruits_take_free_stations_and_sailors_swap_stations_with_the_barracks()
    {
        PlayerSailor first = Crew.curPlayerSailor!;
        // Relieving the crew frees station 0, so that the recruit hired from its vacancy goes
        // straight there.
        Click("Relieve", "Station0", "Vacancy/Hire", "Ways/One");
        Pay("SailorRecruitPanel(Clone)", "gold", "Confirm");
        PlayerSailor recruit = Crew.SailorAt(0)!;
        // A recruit has to differ from the first sailor in name or face.
        Assert.NotEqual((first.I18nName, first.Avatar), (recruit.I18nName, recruit.Avatar));

        Click("GetSailorInfoTips(Clone)/Ok");
        // The first sailor was relieved above and is therefore found ashore. Appointing him to the
        // station that the recruit holds must send the recruit to the barracks.
        Select(ashore => ashore == first);
        Click("InfoPage/Appoint", "Station0");

        Assert.Equal((first, false), (Crew.SailorAt(0), recruit.HasStation));
        AssertSameAsServer();
    }

    [Fact]
    public void The_hub_shows_the_face_of_the_first_sailor_on_board()
    {
        MainUISwitchContrller.Instance.Back();
        Assert.Equal(Crew.SailorAt(0)!.Avatar, _port.Find("ShipButtons/Crew/Portrait").Need<Sprite>().Name);

        // With nobody on board there is no face to show, and the plain icon takes its place.
        _port.RelieveCrew();
        Settle();
        Assert.Equal((false, true), (_port.Shows("ShipButtons/Crew/Face"), _port.Shows("ShipButtons/Crew/Icon")));
    }

    [Fact]
    public void Dismissal_pays_the_refund_that_it_shows_and_spares_the_epic()
    {
        Give("sailor_wheeler", 1);
        Give("sailor_gunner_1", 3);
        PlayerSailor epic = Select(ashore => ashore.Quality() == 4);
        long gold = UserData.Instance.GetItem("gold");
        Click("Retire");
        // Clicking the epic must not send him away: he is the only one left ashore after the
        // dismissal.
        TileOf(epic).Node.Need<Button>().Click();
        _port.Find("Qualities/Plain").Need<Toggle>().IsOn = true;
        Settle();
        // Read from the screen before confirming, so that the gold paid out can be held against
        // the promise.
        long refund = Number(_port.TextOf("Refund/Value"));

        Click("Dismissal/Confirm", "Yes");

        Assert.Equal([epic], Crew.Ashore);
        // A lower bound for three plain sailors at 400 each: 1,200.
        Assert.True(refund >= 3 * 400);
        Assert.Equal(gold + refund, Game.OnServer(player => player.Items["gold"]));
        AssertSameAsServer();
    }

    [Fact]
    public void A_sailor_keeps_his_station_when_another_nation_cannot_be_paid()
    {
        // Too little for a change of nation; the refusal has to leave both the station and the
        // records as they were.
        _port.SetItem("gold", 10);
        Click("InfoPage/Nation", "SailorNationPanel(Clone)/FR", "SailorNationPanel(Clone)/Confirm");

        Assert.True(Crew.curPlayerSailor!.HasStation);
        AssertSameAsServer();
    }

    [Fact]
    public void Rented_sailors_train_for_season_points_and_leave_when_their_time_is_over()
    {
        // Rented sailors practise for these points; Pay below checks that exactly this currency is
        // taken.
        _port.SetItem("season_pass_point_1", 500);
        Give("sailor_corrigan", 2);
        PlayerSailor[] rented = [.. Crew.Ashore.Where(ashore => ashore.SeasonPassExclusive)];
        // Both go on board, to show that a station does not keep a rented sailor once his time is
        // over.
        Crew.LoadSailor(rented[0], 0, () => { });
        Crew.LoadSailor(rented[1], 1, () => { });
        Settle();
        Click("Station0", "InfoPage/Practise", "Many/All");
        Pay("SailorPractice(Clone)", "season_pass_point_1", "Confirm");
        MainUISwitchContrller.Instance.Back();

        // Day 29 is still within the rental. Two days later, on day 31, opening the screen brings
        // a message to confirm, and both are gone.
        Game.Clock.Skip(TimeSpan.FromDays(29));
        Click("Crew");
        Assert.All(rented, sailor => Assert.True(sailor.HasStation));
        MainUISwitchContrller.Instance.Back();
        Game.Clock.Skip(TimeSpan.FromDays(2));
        Click("Crew", "Yes");

        Assert.Empty(rented.Intersect(Crew.playerSailors.Values));
        AssertSameAsServer();
    }

    [Fact]
    public void No_guide_spends_battle_experience_on_a_rented_sailor()
    {
        _port.SetItem("battle_experience", 1000);
        StepSailor guide = new Node("Guide", _port.Hub).Add<StepSailor>();
        // Shows that the guide would run with the crew as it is, so that its later refusal can be
        // put down to the rented sailor.
        Assert.True(guide.CheckCondition());

        Give("sailor_corrigan", 1);
        Crew.LoadSailor(Crew.Ashore.First(static ashore => ashore.SeasonPassExclusive), 0, () => { });
        Settle();
        Assert.False(guide.CheckCondition());
    }

    [Fact]
    public void A_refused_lesson_costs_nothing_and_keeps_the_spare_sailor()
    {
        Give("sailor_gunner_1", 1);
        Click("InfoPage/Train", "SpareTab");
        // Chooses the first spare sailor as the price of the lesson.
        _port.Find("Spares").GetBelow<SailorTile>()!.Node.Need<Button>().Click();
        long pupil = Crew.curPlayerSailor!.PlayerSailorId;
        int sailors = Crew.playerSailors.Count;
        // The pupil is filled up on the server only after the choice, so the client asks for a
        // lesson that the server has to refuse.
        Game.OnServer(player => player.World.Get<Academy>().Teach(Academy.Find(player, pupil), int.MaxValue));

        Click("SailorManoeuvre(Clone)/Confirm");

        Game.Message(Constants.SailorExpFull);
        // The number of sailors is unchanged on both ends, so the spare one is still there; the
        // next line checks the same for the gold.
        Assert.Equal((sailors, sailors), (Crew.playerSailors.Count, Game.OnServer(player => player.Get<PlayerSailors>().Sailors.Count)));
        Assert.Equal(1_000_000, Game.OnServer(player => player.Items["gold"]));
    }

    [Fact]
    public void Who_lacks_the_gold_for_a_lesson_keeps_his_choice_while_he_fetches_it()
    {
        Give("sailor_book_5", 3);
        _port.SetItem("gold", 0);
        // Runs into the notice about missing gold and closes it, leaving the choice of one book as
        // it was.
        Click("InfoPage/Train", "Book4/More", "SailorManoeuvre(Clone)/Confirm", "LackResourcesTips(Clone)/Close");
        _port.SetItem("gold", 1_000_000);

        Pay("SailorManoeuvre(Clone)", "gold", "Confirm");
        // Three books given, one used.
        Assert.Equal(2, Crew.GetBooks(905)!.Count);
    }

    [Fact]
    public void A_new_ship_is_offered_the_crew_of_her_predecessor()
    {
        PlayerShip erie = Crew.Ship;
        PlayerSailor captain = Crew.SailorAt(0)!;
        // Found before the ship is given, because SuccessorOf passes over types that the player
        // already owns.
        Rules.Catalogue.ShipProto next = SuccessorOf(erie);
        MainUISwitchContrller.Instance.Back();
        _port.Give(next.KeyName);

        GameUtil.ShowItemsPanel([new PlayerItem { Id = next.ShipProtoId, Value = 1 }], "test");
        // Confirming the list of new items is what leads to the offer to take over the crew.
        Game.Press<ShowItemsFormBoxControl>("Ok");
        Game.Press<SailorInheritancePanel>("Inherit");
        Settle();

        long ship = PlayedPort.Own(next.KeyName)!.Id;
        // Accepting does two things: the captain moves to the new ship, and she becomes the ship
        // in use.
        Assert.Equal((ship, ship), (captain.EquippedShipId, UserData.Instance.EquipedShipId));
        AssertSameAsServer();
    }

    [Fact]
    public void A_new_ship_gets_nobody_who_is_on_an_expedition_with_her_predecessor()
    {
        string next = SuccessorOf(Crew.Ship).KeyName;
        // Puts the old ship on an expedition before the new one arrives, so that her crew is not
        // free to move.
        _port.Change("Erie", ship => ship.ExpeditionId = 1);
        _port.Give(next);
        PlayerShip ship = PlayedPort.Own(next)!;

        // The screen hides the button, and the call below skips the screen to show that the server
        // refuses by itself.
        Assert.False(SailorInheritancePanel.Show(ship)!.Inherit.Active);
        var request = new SailorInheritRequest { PlayerShipId = ship.Id };
        Assert.Equal(Constants.PlayerShipInExpedition, Game.Call<SimpleResponse>("Sailor.Inherit", request).Error);
    }

    [Fact]
    public void A_sailor_has_no_dot_for_a_job_that_he_can_only_take_tomorrow()
    {
        PlayerSailor sailor = Crew.curPlayerSailor!;
        // Enough experience for the next job, set on the client only. The server's part in this
        // test is the daily allowance.
        sailor.Experience = 10_000_000;
        Assert.True(Crew.RedDotToChangeJob(sailor));
        Game.OnServer(player =>
        {
            // Counts as many transfers as the privilege allows, so that none is left for today.
            for (long left = player.World.Vip.Privilege(player, PrivilegeId.SailorTransfer); left > 0; left--)
                DayLessons.Count(player.World, player, PrivilegeId.SailorTransfer);
        });
        Game.PlayUntil(() => !Crew.RedDotToChangeJob(sailor));

        // The allowance is counted by the day, so the dot is back after one day without any other
        // change.
        Game.Clock.Skip(TimeSpan.FromDays(1));
        Assert.True(Crew.RedDotToChangeJob(sailor));
    }

    [Fact]
    public void The_supply_switch_goes_back_when_it_is_flipped_too_soon()
    {
        Toggle supply = _port.Find("Stations/Supply").Need<Toggle>();
        supply.IsOn = false;
        Settle();
        // The second flip follows too soon after the first and is taken back.
        supply.IsOn = true;
        // False for the whole expression means that both are off: the switch on the screen and the
        // supply in the server's record.
        Assert.False(supply.IsOn || Game.OnServer(player => player.Ships.Exists(ship => ship.Id == Crew.Ship.Id && ship.SailorAutoSupply)));

        // After three seconds the same flip is accepted.
        Game.Play(seconds: 3);
        supply.IsOn = true;
        Settle();
        Assert.True(Crew.Ship.SailorAutoSupply);
    }

    [Fact]
    public void The_supply_switch_holds_although_news_of_the_ship_arrive_meanwhile()
    {
        long id = Crew.Ship.Id;
        // Sends news of the ship, with supply still on, just before the flip. When it arrives it
        // must not turn the switch back.
        Game.OnServer(player => player.ShipChanged(player.FindShip(id)!));
        _port.Find("Stations/Supply")!.Need<Toggle>().IsOn = false;
        Settle();
        Assert.False(Crew.Ship.SailorAutoSupply);
    }

    [Fact]
    public void A_sailor_who_moves_within_his_ship_leaves_his_old_station()
    {
        PlayerSailor captain = Crew.SailorAt(0)!;
        // He goes from station 0 to station 1 without going ashore; station 0 must be empty
        // afterwards, or he would stand in two places.
        Crew.LoadSailor(captain, 1, () => { });
        Settle();

        Assert.Equal((null, captain), (Crew.SailorAt(0), Crew.SailorAt(1)));
        AssertSameAsServer();
    }

    [Fact]
    public void Skills_and_talents_reach_the_players_own_ship_in_a_match()
    {
        Give("sailor_wheeler", 1);
        PlayerSailor wheeler = Select(ashore => ashore.HasTalent);
        _port.SetItem("battle_experience", 1000);
        Click("InfoPage/Appoint", "Station0", "InfoPage/Practise", "Many/All", "SailorPractice(Clone)/Confirm");
        // The ship's values without her crew, the base for the ratios below.
        var bare = UserData.GetPlayerShipProperties(Crew.Ship).Items.ToDictionary(property => property.Id, property => property.Value);
        SkillValue speed = wheeler.Skills()[0];
        double range = wheeler.TalentLevel()!.Share;
        MainUISwitchContrller.Instance.Back();

        Game.StartMatch();
        PlayerShipData ship = Game.Battle!.PlayerBattleDatas[Game.PlayerId].ShipData;
        // The crew's effect is not there from the first moment, so the match plays until the range
        // is clearly above its base.
        Game.PlayUntil(() => ship.GetProertyValue(ShipPropertyId.GunMaxRange) > bare[ShipPropertyId.GunMaxRange] * 1.001);

        // A share is added to 1: a talent with 0.05 must give a ratio of 1.05, to four decimals.
        Assert.Equal(1 + range, ship.GetProertyValue(ShipPropertyId.GunMaxRange) / bare[ShipPropertyId.GunMaxRange], precision: 4);
        Assert.Equal(1 + speed.Share, ship.GetProertyValue(ShipPropertyId.MaxVelocity) / bare[ShipPropertyId.MaxVelocity], precision: 4);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Losses_cost_either_gold_or_what_the_station_learns(bool isReplaced)
    {
        _port.Find("Stations/Supply").Need<Toggle>().IsOn = isReplaced;
        Settle();
        PlayerSailor sailor = Crew.SailorAt(0)!;
        MainUISwitchContrller.Instance.Back();
        long id = Game.PlayerId;
        Server.Battles.Seat seat = Game.StartMatch().Seats.Single(seat => seat.Id == id);
        // Empties the sailors' formation on the server, as heavy losses would, so that the end of
        // the match has something to replace.
        Game.OnServer(_ => seat.Ship.SailorData!.Sailors.ForEach(served => served.CurFormation = 0));

        long wages = Game.EndMatch().Summarize!.Rewards!.SailorSupplyGold;

        // One flag is expected for both: supply on means wages and a sailor who learns, supply off
        // means neither.
        Assert.Equal(
            (isReplaced, isReplaced),
            (wages > 0, Game.OnServer(player => Academy.Find(player, sailor.PlayerSailorId).Proficiency) > 0)
        );
    }

    [Fact]
    public void Five_hundred_sailors_need_only_a_screenful_of_tiles()
    {
        Give("sailor_gunner_1", 500);

        // The count takes in active tiles only, so it stays between 10 and 60 although 500 sailors
        // were given.
        Assert.InRange(Tiles().Count(), 10, 60);
    }

    /// <summary>
    /// Prices are shown with commas: 1,000,000 is read as 1000000. Other separators or an empty
    /// text make the parse fail.
    /// </summary>
    private static long Number(string text) => long.Parse(text.Replace(",", ""));

    /// <summary>
    /// Puts what must agree on both ends into one line, so that separate objects can be compared by
    /// content. A sailor without a talent leaves its two places empty. A field that is missing here
    /// is not compared.
    /// </summary>
    private static string Record(PlayerSailor sailor) =>
        $"{sailor} {sailor.SailorTitleId} {sailor.Talent?.Id}/{sailor.Talent?.Level} {sailor.Nation}/{sailor.NationResetCount} "
        + $"{sailor.EquippedShipId}/{sailor.EquippedPos} {sailor.Count}";

    /// <summary>
    /// One line for each slot, empty ones included, sorted so that the order of the ships does not
    /// matter.
    /// </summary>
    private static string[] Stations(IEnumerable<PlayerShip> ships) =>
        [.. ships.SelectMany(ship => ship.SailorSlots, (ship, slot) => $"{ship.Id}/{slot.Index}: {slot.PlayerSailorId}").Order()];

    private IEnumerable<SailorTile> Tiles() =>
        _port.Find("Barracks/Content").Children.Where(tile => tile.Active).Select(tile => tile.Need<SailorTile>());

    /// <summary>
    /// Needs an active tile: a sailor on a station or scrolled out of sight makes Single fail.
    /// </summary>
    private SailorTile TileOf(PlayerSailor sailor) => Tiles().Single(tile => tile.Sailor == sailor);

    private PlayerSailor Select(Func<PlayerSailor, bool> which)
    {
        // The condition must fit exactly one sailor ashore, otherwise the test stops here.
        PlayerSailor sailor = Crew.Ashore.Single(which);
        TileOf(sailor).Node.Need<Button>().Click();
        Settle();
        return sailor;
    }

    [Fact]
    public void A_price_on_the_screen_rises_when_its_event_ends()
    {
        // After seven days a discount on changes of nation is running; two days later it is over,
        // and the open panel must show twice the lowered price by itself.
        Game.Clock.Skip(TimeSpan.FromDays(7));
        Settle();
        Click("InfoPage/Nation", "SailorNationPanel(Clone)/FR");
        PriceLabel price = _port.Find("SailorNationPanel(Clone)/Cost").GetBelow<PriceLabel>()!;
        long lowered = price.Amount;
        Game.Clock.Skip(TimeSpan.FromDays(2));
        Game.PlayUntil(() => price.Amount == 2 * lowered);
    }

    [Fact]
    public void A_promotion_is_not_paid_at_more_than_was_asked_before_its_event_ended()
    {
        Give("sailor_book_5", 5);
        Click("InfoPage/Train", "Book4/All", "SailorManoeuvre(Clone)/Confirm");
        _port.SetItem("battle_experience", 1000);
        Click("InfoPage/Practise", "Many/All", "SailorPractice(Clone)/Confirm");
        // Moves to a day on which changes of job are cheaper. The question is opened at that
        // price, and three more days end the discount before Yes is pressed.
        Game.Clock.Skip(TimeSpan.FromDays(21));
        Settle();
        Click("JobTab", "JobPage/Change");
        Game.Clock.Skip(TimeSpan.FromDays(3));
        Settle();
        Click("Yes");
        Game.AwaitNotice("price_changed");
        // He keeps his old title: the server turned the request down instead of charging more than
        // was asked.
        Assert.Equal(Helmsman, Crew.curPlayerSailor!.SailorTitleId);
    }

    /// <summary>
    /// The first type whose first predecessor is this ship's type and that the player does not own
    /// yet. Types without a predecessor never match, and First fails when none is left.
    /// </summary>
    private static Rules.Catalogue.ShipProto SuccessorOf(PlayerShip ship) =>
        GameTables.Catalogue.Ships.First(type =>
            type.PreShipProtos.FirstOrDefault()?.ShipProtoId == ship.PiShipId && PlayedPort.Own(type.KeyName) is null
        );

    private void Give(string item, long count)
    {
        Game.Give(item, count);
        Settle();
    }

    private void Settle()
    {
        // The second round trip is for commands that send another.
        Game.AwaitServer();
        Game.AwaitServer();
        Game.Play(seconds: 0.1);
    }

    private void Click(params string[] paths)
    {
        foreach (string path in paths)
        {
            // The ending of the path decides: TalentTab is a toggle and is switched on,
            // TalentPage/Wake is a button and is clicked.
            if (path.EndsWith("Tab", StringComparison.Ordinal))
                _port.Find(path).Need<Toggle>().IsOn = true;
            else
                _port.Click(path);
            Settle();
        }
    }

    /// <summary>Presses a page's button, and expects the server to take exactly the price that the page shows.</summary>
    private long Pay(string page, string currency, string button, params string[] answers)
    {
        // Both are read before the click, which may close the page and changes the balance.
        long price = Number(_port.Find($"{page}/Cost").GetBelow<PriceLabel>()!.Price.Text),
            before = UserData.Instance.GetItem(currency);
        Click([$"{page}/{button}", .. answers]);
        Assert.True(price > 0);
        Assert.Equal(
            (before - price, before - price),
            (UserData.Instance.GetItem(currency), Game.OnServer(player => player.Items[currency]))
        );
        AssertSameAsServer();
        return price;
    }

    private void AssertSameAsServer()
    {
        // Compared as sorted text, since the two ends hold their sailors in different collections.
        Assert.Equal(
            Game.OnServer(player => player.Get<PlayerSailors>().Sailors.Select(Record).Order().ToArray()),
            Crew.playerSailors.Values.Select(Record).Order()
        );
        // The server names the ships, and the client's own copies are looked up by those ids, so a
        // ship missing on the client makes the test fail.
        Assert.Equal(
            Game.OnServer(player => Stations(player.Ships)),
            Stations(Game.OnServer(player => player.Ships.ConvertAll(ship => ship.Id)).Select(id => UserData.Instance.GetShip(id)!))
        );
    }
}
