/*
 * Plays a whole game against a server and breaks the link between them, by a cable that is cut, a
 * server that ends or a second login for the same device. The usual path is to log in, break the
 * link, wait until the loss is shown, change something on the client or the server, mend the link
 * and compare both sides. Waiting for the loss first matters, because a wait for its end would
 * otherwise be met before the game had noticed anything. Time runs on the clock of the played
 * game, and the singletons of the client are shared state that each test builds anew through its
 * own PlayedGame.
 */
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Crew;
using Ostrel.Client.Live;
using Ostrel.Client.Modes;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;
using Ostrel.Server.Fleets;
using Ostrel.Server.Shop;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.App;

/// <summary>What becomes of a player in the hub when the network or the server fails.</summary>
public sealed class LinkTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public LinkTests()
    {
        // Timeout.Lasting is static, so each test binds it to the clock of its own game. Time that
        // the test lets pass there then also counts for these timeouts.
        Timeout.Lasting = new Timeout(_game.Clock);
    }

    /// <summary>
    /// Asks LoadingScreen.Instance at each use instead of keeping it, so the value belongs to the
    /// screen that is current then.
    /// </summary>
    private static bool ShowsLoss => LoadingScreen.Instance.InternetConnect.Active;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Ten_seconds_without_a_link_show_the_indicator_and_what_was_done_meanwhile_arrives_once()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        long supplies = Supplies();
        var replies = new List<SimpleResponse>();
        // Stays null as long as neither callback has run. Success would store Error.None, so any
        // outcome at all makes it non-null.
        Error? lostCall = null;

        cable.Cut();
        // Sent after the cut, so no reply can come for it. It remains open until its own timeout,
        // which falls after the link has returned.
        OnlineManager.ServiceConnection.RequestAsync<PlayerInfo>(
            "Player.GetPlayerInfo",
            null,
            _ => lostCall = Error.None,
            (code, _) => lostCall = code
        );
        _game.PlayUntil(() => ShowsLoss);
        // By now the loss is known, so this purchase is made without a link. It has to wait and be
        // carried out after the mending, neither failing nor being dropped.
        ItemManager.DoExchange(ItemManager.GetItemIdByKeyName("repair_kit_2"), 1, replies.Add);
        _game.PassTries(seconds: 10);
        Assert.True(ShowsLoss && _game.Engine.Ui.Locks.IsLocked);
        Assert.Empty(replies);

        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => replies.Count > 0);
        // Remembered once the purchase was answered over the new link. The comparison by reference
        // below shows that the late timeout of the old call did not cause another reconnection.
        Orvanta.Common.Net.Service.ServiceConnection? link = OnlineManager.ServiceConnection.Connection;

        // The call that went down with the link times out now, and must not take the new one with it.
        _game.Call<PlayerInfo>("Player.GetPlayerInfo");
        _game.PassTries(seconds: 4);
        Assert.NotNull(lostCall);
        Assert.Same(link, OnlineManager.ServiceConnection.Connection);
        Assert.True(Assert.Single(replies).Success);
        // Exactly one more, on the client and on the server: a purchase that was sent twice and
        // carried out twice would give supplies + 2.
        Assert.Equal(supplies + 1, Supplies());
        Assert.Equal(supplies + 1, _game.World.Do(UserData.Instance.Info!.Id, player => player.Items["repair_kit_2"]));
        Assert.False(ShowsLoss || _game.Engine.Ui.Locks.IsLocked);
        Assert.Equal(SceneLoader.Main, SceneLoader.loadedSceneName);
    }

    [Fact]
    public void What_changed_while_the_link_was_down_is_known_when_it_is_back()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        UserData player = UserData.Instance;
        // This object is kept from before the cut and read again at the end, as is the selected
        // sailor. The catching up must therefore update the existing objects in place; replacing
        // them would leave these references with old values.
        PlayerShip changed = player.Ships!.Ships[0];
        long experience = changed.Experience;
        _game.Give("diamond", 10_000);
        GoodData? good = null;
        // The condition also assigns the good, since the server's part of the shop data may arrive
        // some time after the login. Once the wait ends, good is not null, which the later uses
        // rely on.
        _game.PlayUntil(() =>
            (good = ShopGoodManager.Instance.AllGoodData.Values.FirstOrDefault(one => one.IsRestricted && one.ServerInfo is not null))
                is not null
        );
        long bought = good!.BuyCount;
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.SailorPanel);
        PlayerSailor selected = SailorManager.Instance.curPlayerSailor!;
        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        _game.Give("turbine_3", 1);
        // Each change touches a different part of the player's data: ship, sailor, fuel, fleet and
        // shop. All happen on the server while the cable is cut, so the client can learn of them
        // only after the return.
        _game.OnServer(served =>
        {
            served.Ships[0].Experience += 700;
            served.Get<PlayerSailors>().Sailors.Find(sailor => sailor.PlayerSailorId == selected.PlayerSailorId)!.Proficiency = 123;
            served.Get<PlayerFuel>().Bonus = 77;
            served.World.Get<FleetOffice>().Found(served, "Grey Gulls", badge: 1, notice: "", status: 1);
            served.World.Get<ShopOffice>().Buy(served, good.GoodId, 1);
        });

        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => !ShowsLoss);
        Assert.Equal((experience + 700, 123), (changed.Experience, selected.Proficiency));
        Assert.Equal(77, player.Fuel!.Bonus);
        Assert.Contains(player.PlayerAccessories!.Accessories, held => held.PiAccessoryId == ItemId.Get("turbine_3"));
        // The fleet and the shop are waited for, not asserted at once, because their data may come
        // in after the indicator has gone.
        _game.PlayUntil(() => player.FleetInfo is not null);
        _game.PlayUntil(() => ShopGoodManager.Instance.GetGoodData(good.GoodId)!.BuyCount == bought + 1, "what is left of the good");
    }

    [Fact]
    public void What_changed_is_known_also_if_the_port_was_asking_how_things_stand_when_the_link_broke()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        // The interception takes whichever reply comes next, so earlier exchanges should be over
        // before it is set. Otherwise the lost reply might not be the one to CatchUp.
        _game.AwaitServer();
        LoseNextReply(cable);
        OnlineManager.ShareManager().CatchUp();
        _game.PlayUntil(() => ShowsLoss);
        cable.Intercept = null;
        _game.Give("gold", 700);
        // Read from the server after the gift, so the expected amount does not depend on what the
        // player owned before.
        long gold = _game.OnServer(static player => player.Items["gold"]);

        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => !ShowsLoss);
        _game.AwaitServer();
        Assert.Equal(gold, UserData.Instance.GetItem("gold"));
    }

    /// <summary>
    /// With 6 seconds the game comes back by itself. With 44 it is past the 40 that the test takes
    /// as its limit, and the player has to log in again.
    /// </summary>
    [Theory]
    [InlineData(6)]
    [InlineData(44)]
    public void A_killed_server_that_starts_again_has_all_that_it_acknowledged(int secondsAway)
    {
        _game.Logged.ExpectLostLink();
        _game.EndServer();
        string database = Path.Combine(Folders.Data, "alone.sqlite3");
        using QuietPort web = new(),
            services = new();
        // Both server processes get the same database and the same ports. The second one thus
        // finds what the first one stored, and the client, whose Gate is set only once, finds the
        // second one where the first one was.
        string[] ports = ["--http", $"{web.Number}", "--services", $"{services.Number}"];
        long supplies;
        using (var server = new ServerProcess(database, Folders.Config, ports))
        {
            GameSettings.Current = GameSettings.Current with { Gate = server.Address };
            _game.LogIn();
            supplies = Supplies() + 1;
            var purchase = new ExchangeRequest { TargetItemId = ItemManager.GetItemIdByKeyName("repair_kit_2"), Count = 1 };
            // Call returns the answer, so the server has acknowledged the purchase before the
            // using block ends its process. That is what makes it a promise the next process must
            // keep.
            Assert.True(_game.Call<SimpleResponse>("Player.Exchange", purchase).Success);
        }
        _game.PlayUntil(() => ShowsLoss);
        // The loss is checked after 30 seconds at the latest. For 44 the time is split into 30 and
        // 14, so the check falls before the point where a new login is needed.
        _game.PassTries(Math.Min(secondsAway, 30));
        Assert.True(ShowsLoss);
        _game.PassTries(secondsAway - 30);

        using (new ServerProcess(database, Folders.Config, ports))
        {
            if (secondsAway > 40)
            {
                _game.Message("ServiceNdeeRelogin").OkButton.Click();
                _game.LogIn();
            }
            _game.PassTries(seconds: 2);
            _game.PlayUntil(() => !ShowsLoss);
            Assert.Equal((SceneLoader.Main, supplies), (SceneLoader.loadedSceneName, Supplies()));
        }
    }

    /// <summary>Whoever is asked twice refuses.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_server_that_was_restarted_also_carries_out_a_call_once_whose_answer_was_lost(bool hadCallUnderWay)
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        long other = TestPurse.OpenAccount(_game.World, "other");
        if (hadCallUnderWay)
        {
            // Returning null drops a packet, here each one that passes. The call is therefore
            // still unanswered when the server ends, which gives the client something to repeat at
            // the restarted server.
            cable.Intercept = static _ => null;
            OnlineManager.ServiceConnection.RequestAsync(Commands.Player.GetPlayerInfo);
        }
        _game.EndServer();
        cable.Intercept = null;
        _game.StartServer();
        // The server already runs again here, so the loss has to be seen first. Without this wait,
        // the one for its end could succeed before the client had noticed the break.
        _game.PlayUntil(() => ShowsLoss);
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => !ShowsLoss);
        _game.AwaitServer();

        LoseNextReply(cable);
        SimpleResponse? answer = null;
        // The invitation reaches the server and only its reply is lost, so the client must ask
        // again after the return.
        OnlineManager.ServiceConnection.RequestAsync(Commands.Friend.SendInvitation, other, got => answer = got);
        _game.PlayUntil(() => ShowsLoss);
        cable.Intercept = null;
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => answer is not null);
        // A second invitation to the same player would be refused with an error. No error means
        // that the repeated call got the result of the first one.
        Assert.Null(answer!.Error);
    }

    [Fact]
    public void A_game_that_was_left_open_for_weeks_knows_what_is_so_and_finds_back_when_its_link_breaks()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.Pass(TimeSpan.FromDays(20));
        _game.OnServer(static player => player.Info.Name = "Renamed");
        OnlineManager.ShareManager().CatchUp();
        _game.PlayUntil(() => UserData.Instance.Info!.Name == "Renamed");

        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        cable.Mend();
        _game.PassTries(seconds: 6);
        Assert.Equal((true, false), (OnlineManager.ShareManager().LoginSuccess, ShowsLoss));
    }

    [Fact]
    public void A_link_that_was_lost_before_the_machine_slept_is_back_after_it()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);

        DateTime now = DateTime.UtcNow;
        var sleep = TimeSpan.FromMinutes(10);
        // Two updates whose times lie ten minutes apart stand for the sleep, and the clock of the
        // game is moved by the same span between them.
        _game.Engine.Suspension.Update(isMinimised: false, now);
        _game.Clock.Skip(sleep);
        _game.Engine.Suspension.Update(isMinimised: false, now + sleep);
        // The cable is still cut, so the tries made right after waking fail too. The game must go
        // on trying until the cable is mended.
        _game.PassTries(seconds: 4);
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => !ShowsLoss);
        Assert.True(OnlineManager.ShareManager().LoginSuccess);
    }

    [Fact]
    public void Friends_learn_where_the_player_is_also_when_that_news_went_down_with_the_link()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        cable.Cut();
        // Sent after the cut but before the loss is noticed, so the message goes nowhere. The wait
        // at the end looks at the server's own data, which changes only if the client tells it
        // again.
        UserData.Instance.SendEnterSceneToServer(SceneId.CampaignScene);
        _game.PlayUntil(() => ShowsLoss);
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => _game.World.Do(UserData.Instance.Info!.Id, player => player.Info.SceneId) == (int)SceneId.CampaignScene);
    }

    [Theory]
    [InlineData("experience", "UpgradeAwardsPanel")]
    [InlineData("vip_experience", "VipUpgradeTips")]
    public void A_rank_that_was_earned_without_a_link_is_celebrated_when_it_is_back(string experience, string celebration)
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        // The rise happens on the server alone. The client sees it as a difference when it catches
        // up, and has to open the panel from that.
        _game.Give(experience, 5000);
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => _game.Root.Child(celebration + "(Clone)") is not null);
    }

    [Fact]
    public void A_player_who_logged_in_elsewhere_meanwhile_is_not_pushed_out_by_the_game_that_comes_back()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        // The same device secret logs in to the same account, so this second login takes the place
        // of the game whose cable is cut.
        using var elsewhere = new TestPlayer(_game.Server!.Address, DeviceLogin.GetUUID());

        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.Message("ServiceNdeeRelogin");
        Assert.False(ShowsLoss);
        Assert.NotEmpty(elsewhere.Ships);
    }

    [Fact]
    public void A_login_elsewhere_ends_this_one_with_its_reason_and_without_a_try_to_come_back()
    {
        _game.LogIn();
        // A loading picture and a lock are left in place on purpose: the end of the session has to
        // clear both, or the player could not press the button of the message.
        LoadingScreen.Instance.Show(LoadingType.PauseScreen);
        _game.Engine.Ui.Locks.Take(GameManager.ShareManager());
        using var elsewhere = new TestPlayer(_game.Server!.Address, DeviceLogin.GetUUID());

        ConfirmPanel message = _game.Message(Constants.DuplicateConnection);
        // Time for several tries, and then one more call, give the client every occasion to
        // reconnect. If it did, the other connection would be stopped, which the assertion below
        // rules out.
        _game.PassTries(seconds: 4);
        _game.Engine.Play(seconds: 12);
        UserData.Instance.GetBattleReports(_ => { });
        Assert.False(ShowsLoss || _game.Engine.Ui.Locks.IsLocked || elsewhere.Connection.IsStop);
        message.OkButton.Click();
        _game.PlayUntil(_game.OffersLogin);
    }

    [Fact]
    public void Whoever_is_sent_away_while_he_queues_finds_the_login_and_not_the_queue()
    {
        _game.LogIn();
        SceneLoader.LoadScene(BattleEntry.QueueScene);
        _game.PlayUntil(() => _game.Engine.Singles.Get<BattleLoadingScene>() is not null);
        // Held so that the test can check its destruction; seeing the login alone would not show
        // that the queue is gone.
        BattleLoadingScene queue = _game.Engine.Singles.Get<BattleLoadingScene>()!;
        using var elsewhere = new TestPlayer(_game.Server!.Address, DeviceLogin.GetUUID());

        _game.Message(Constants.DuplicateConnection).OkButton.Click();
        _game.PlayUntil(_game.OffersLogin);
        Assert.True(queue.IsDestroyed);
    }

    [Fact]
    public void A_logout_leaves_nothing_of_the_player_and_of_his_calls_to_the_next_one()
    {
        _game.LogIn();
        long first = UserData.Instance.Info!.Id;
        object[] managers = Managers();
        bool isTold = false;
        // Still open when the player logs out. Neither callback may run later, as both belong to
        // the player who has left.
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator<PlayerInfo>(
            "Player.GetPlayerInfo",
            null,
            _ => isTold = true,
            (_, _) => isTold = true
        );

        ChannelManager.Logout();
        Assert.Empty(StoredLogin.Token);
        // Another secret makes the next login a different account, so anything that is left over
        // from the first player can be told apart.
        _game.Engine.Preferences.Set("deviceId", "the secret of another device");
        _game.LogIn();
        _game.Call<PlayerInfo>("Player.GetPlayerInfo");
        // Lets the abandoned call run past its time, so that a late timeout would show in isTold
        // or in the indicator.
        _game.PassTries(seconds: 14);

        Assert.NotEqual(first, UserData.Instance.Info!.Id);
        Assert.Empty(Managers().Intersect(managers));
        Assert.NotEmpty(ShopGoodManager.Instance.GetAllSupplyBoxs());
        Assert.False(isTold || ShowsLoss);
        Assert.Null(_game.World.Online.Find(first));

        // Reads the singletons at the moment of the call. The set from before the logout and the
        // one from after the login must have no object in common.
        static object[] Managers() => [UserData.Instance, ShopGoodManager.Instance, ActivityManager.Instance, FriendManager.Instance];
    }

    private static long Supplies() => UserData.Instance.GetItem("repair_kit_2");

    /// <summary>The link goes with it. Take the interception back before it is mended.</summary>
    private static void LoseNextReply(Cable cable)
    {
        // The byte at offset 8 holds the flags, and bit 0x10 marks a reply. Flags of 0x12 give
        // 0x10 and are caught, while 0x02 gives 0 and passes.
        const int flags = 8,
            reply = 0x10;
        // The handler stays in place after its first catch. If it were still set after the
        // mending, the next reply would cut the cable again.
        cable.Intercept = packet =>
        {
            if ((packet[flags] & reply) == 0)
                return packet;
            cable.Cut();
            return null;
        };
    }
}
