/*
 * Follows a player from the program's start through login to the hub, and checks that trouble on
 * the way costs him neither his account nor what awaits him there. The trouble is a server that
 * comes up late, a machine that slept, a link that breaks or is slow, and damaged preferences.
 * Where the link matters, a Cable is put between by making its Gate the one in
 * GameSettings.Current, which has to happen before the game connects.
 */
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.App;

public sealed class FromStartToHubTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_reaches_the_hub_and_is_the_same_after_a_restart()
    {
        GameSettings.Current = GameSettings.Current with { HasOwnServer = true };
        _game.ReachLogin();
        _game.Click(PlayedGame.StartButton);
        _game.ReachHub();
        long player = UserData.Instance.Info!.Id;
        Assert.NotEmpty(UserData.Instance.Ships!.Ships);

        _game.Restart();
        _game.LogIn();
        Assert.Equal(player, UserData.Instance.Info!.Id);
    }

    [Fact]
    public void A_server_that_comes_up_late_is_listed_once_the_player_tries_again()
    {
        _game.Logged.Expect("Connection refused", "get server list failed");
        _game.EndServer();
        _game.Engine.Play(seconds: 1.1);
        // The failure has to be on screen before the server starts, so that the click on its
        // button is what brings the list.
        ConfirmPanel failure = _game.Message("LocalizeString283");

        _game.StartServer();
        failure.OkButton.Click();
        Assert.Equal("Ostrel", _game.ReachLogin().InUse.ServernameLabel.Text);
    }

    [Fact]
    public void The_games_own_server_is_listed_also_when_the_machine_slept_before_it_was_up()
    {
        GameSettings ready = GameSettings.Current;
        // An empty gate stands for a server that is not up yet; the sleep falls into that time,
        // and only then are the kept settings put back.
        GameSettings.Current = ready with { Gate = "" };
        _game.Engine.Play(seconds: 3);
        _game.Engine.Suspension.Slept.Raise(TimeSpan.FromHours(1));
        GameSettings.Current = ready;
        Assert.Equal("Ostrel", _game.ReachLogin().InUse.ServernameLabel.Text);
    }

    [Theory]
    [InlineData("Season.GetSeason")]
    [InlineData("Player.GetClientShopDatas")]
    [InlineData("Player.Ready")]
    [InlineData("Player.GetDailyReward")]
    public void A_link_that_breaks_on_the_way_to_the_hub_costs_the_player_nothing_but_time(string lostCall)
    {
        _game.Logged.ExpectLostLink();
        using var cable = new Cable(_game.Server!) { Delay = TimeSpan.FromMilliseconds(100) };
        GameSettings.Current = GameSettings.Current with { Gate = cable.Gate };
        _game.Graduate();
        _game.PressStart();
        // Waits for the request's line in the log. With 100 ms of delay its answer is still under
        // way, so the cut hits this very call.
        _game.PlayUntil(() => _game.Logged.Lines.Any(line => line.Contains(" request id=") && line.Contains(lostCall)));
        // Just after the cut IsConnected may still speak of the old link, so only a different
        // Connection object proves that there is a new one.
        object? lostLink = OnlineManager.ServiceConnection.Connection;
        cable.Cut();
        cable.Mend();
        _game.PlayUntil(
            () => OnlineManager.ServiceConnection is { IsConnected: true, Connection: var link } && link != lostLink,
            "the link"
        );

        _game.ReachHub();
        UserData player = UserData.Instance;
        // Reaching the hub is not enough: what these waits look for depends on calls that the cut
        // may have hit, so all of it has to arrive in the end.
        _game.PlayUntil(() => player is { DailyReward: not null, PlayerSignInfo: not null }, "what greets the player");
        _game.PlayUntil(() => ShopGoodManager.Instance.GetAllSupplyBoxs().Count > 0, "the shop's goods");
        _game.PlayUntil(() => _game.OnServer(served => served.Info.SceneId) == (int)SceneId.MainScene, "friends to see him in port");
        Assert.Null(_game.Find<ConfirmPanel>());
    }

    [Fact]
    public void The_first_guide_leads_to_the_first_reward_also_on_a_slow_line()
    {
        using var cable = new Cable(_game.Server!) { Delay = TimeSpan.FromMilliseconds(500) };
        GameSettings.Current = GameSettings.Current with { Gate = cable.Gate };
        _game.PressStart();
        _game.ReachHub();
        _game.PlayUntil(() => GameGuideManager.Instance?.CurrentStep is not null);
        Assert.Equal("FirstReward", GameGuideManager.Instance!.CurrentStep!.Node.Parent!.Name);
    }

    /// <summary>
    /// One text breaks off in the middle, the other is valid JSON with a number as device id; after
    /// either the same account must come back.
    /// </summary>
    [Theory]
    [InlineData("{ \"devi")]
    [InlineData("{ \"deviceId\": 5 }")]
    public void Damaged_preferences_do_not_cost_the_player_his_account(string preferences)
    {
        _game.Logged.Expect("preferences.json is damaged");
        _game.LogIn();
        long player = UserData.Instance.Info!.Id;

        File.WriteAllText(Path.Combine(Folders.Data, "preferences.json"), preferences);
        _game.Restart();
        _game.LogIn();
        Assert.Equal(player, UserData.Instance.Info!.Id);
    }
}
