/*
 * Plays the barracks side of the crew screen against the test server: dismissing sailors, renting
 * them until their time runs out, and showing a very large crew. The base class opens the screen,
 * and its helpers click, wait for the server and compare both ends. A test therefore gives
 * sailors, presses buttons and checks what is left. A sailor has to be ashore before a helper can
 * find his tile.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Client.Tutorials;
using Ostrel.Server.Crew;

namespace Ostrel.Client.Tests.Crew;

/// <summary>Sailors who leave, and those who are only rented.</summary>
public sealed class BarracksTests : CrewScreen
{
    [Fact]
    public void Dismissal_pays_the_refund_that_it_shows_and_spares_the_epic()
    {
        Give("sailor_wheeler", 1);
        Give("sailor_gunner_1", 3);
        PlayerSailor epic = Select(ashore => ashore.Quality() == 4);
        long gold = UserData.Instance.GetItem("gold");
        Click("Retire");
        // The epic is clicked as well, yet he must still be ashore at the end.
        TileOf(epic).Node.Need<Button>().Click();
        Port.Find("Qualities/Plain").Need<Toggle>().IsOn = true;
        Settle();
        long refund = Number(Port.TextOf("Refund/Value"));

        Click("Dismissal/Confirm", "Yes");

        Assert.Equal([epic], Crew.Ashore);
        // Three plain sailors go at 400 or more each, so the refund is at least 1,200.
        Assert.True(refund >= 3 * 400);
        Assert.Equal(gold + refund, Game.OnServer(player => player.Items["gold"]));
        AssertSameAsServer();
    }

    [Fact]
    public void Marks_of_those_who_shall_leave_survive_a_lost_link_except_of_those_who_left_meanwhile()
    {
        Game.Logged.ExpectLostLink();
        Give("sailor_gunner_1", 2);
        PlayerSailor[] marked = [.. Crew.Ashore.Where(SailorDismissal.CanGo).Take(2)];
        Click("Retire");
        foreach (PlayerSailor sailor in marked)
            TileOf(sailor).Node.Need<Button>().Click();
        // The link is reset before the server changes both marked sailors, so the client learns of
        // the changes when it has a link again.
        OnlineManager.ServiceConnection.ResetConnection();
        Game.OnServer(player =>
        {
            Academy.Find(player, marked[0].PlayerSailorId).Experience = 7;
            player.World.Get<Academy>().Dismiss(player, [marked[1].PlayerSailorId]);
        });

        Game.PlayUntil(() => !Crew.Ashore.Contains(marked[1]));
        Settle();
        // Looked up again by id, because the news may have replaced the object that was marked.
        Assert.True(TileOf(Crew.GetSailor(marked[0].PlayerSailorId)!).Tick.Active);
        Assert.Equal("1", Port.Find("Dismissal").Need<SailorDismissal>().Count.Text);
    }

    [Fact]
    public void Rented_sailors_train_for_season_points_and_leave_when_their_time_is_over()
    {
        Port.SetItem("season_pass_point_1", 500);
        Give("sailor_corrigan", 2);
        PlayerSailor[] rented = [.. Crew.Ashore.Where(ashore => ashore.SeasonPassExclusive)];
        Crew.LoadSailor(rented[0], 0, () => { });
        Crew.LoadSailor(rented[1], 1, () => { });
        Settle();
        Click("Station0", "InfoPage/Practise", "Many/All");
        Pay("SailorPractice(Clone)", "season_pass_point_1", "Confirm");
        MainUISwitchContrller.Instance.Back();

        // The first 29 days lie within the rental and the next two, 31 in all, go beyond it.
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
        Port.SetItem("battle_experience", 1000);
        StepSailor guide = new Node("Guide", Port.Hub).Add<StepSailor>();
        // The guide applies at first, so the later refusal comes from the rented sailor at station
        // 0.
        Assert.True(guide.CheckCondition());

        Give("sailor_corrigan", 1);
        Crew.LoadSailor(Crew.Ashore.First(static ashore => ashore.SeasonPassExclusive), 0, () => { });
        Settle();
        Assert.False(guide.CheckCondition());
    }

    [Fact]
    public void Five_hundred_sailors_need_only_a_screenful_of_tiles()
    {
        Give("sailor_gunner_1", 500);

        Assert.InRange(Tiles().Count(), 10, 60);
    }
}
