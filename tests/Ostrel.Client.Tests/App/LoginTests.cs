/*
 * Follows the login from the list of servers through the login token and the connect token to the
 * connection, with its failures and the secrets it handles. Most of it runs in a PlayedGame with a
 * real server, while a WebStub gives prepared answers where a faulty or unusual server is needed.
 * LogInAtStub points the first listed server at the stub and then starts the login as the
 * selection panel would. Answers must be set before that, and static state such as
 * LoginManager.gameState has to be put back by the test that changes it.
 */
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public sealed class LoginTests : IDisposable
{
    private readonly PlayedGame _game = new();
    private readonly WebStub _web = new();

    public void Dispose()
    {
        _web.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void Tokens_stand_in_no_log_and_no_file_and_the_stored_one_can_be_read_back()
    {
        _game.Logged.ExpectLostLink();
        CaughtLog log = _game.Logged;
        _game.LogIn();
        var online = OnlineManager.ShareManager();
        // The login token comes first and the connect token is added by the callback below. The
        // later steps rely on this order, and the count of 2 proves that the second one did
        // arrive.
        List<string> tokens = [online.LoginToken];
        online.GetConnectToken("service", (token, _, _) => tokens.Add(token!.Token));

        // Coming back sends the one token, and a request that fails has the other in its address.
        OnlineManager.ServiceConnection.ResetConnection();
        _game.Call<PlayerInfo>("Player.GetPlayerInfo");
        _game.EndServer();
        Error? failure = null;
        // The token is set again so that the request which is about to fail carries it; the server
        // is down, and the error report must not give it away.
        online.LoginToken = tokens[0];
        online.GetConnectToken("service", (_, error, _) => failure = error);
        _game.PlayUntil(() => failure == Error.HttpRequestFailed);

        _game.StartServer();
        _game.Restart();
        Assert.Equal(tokens[0], StoredLogin.Token);
        // Proves that the return with the token really took place and was logged. Without it, the
        // absence of the token from the log would say nothing.
        Assert.Contains(log.Lines, line => line.Contains("Player.RecheckSession"));
        Assert.DoesNotContain(log.Lines, line => line.Contains(DeviceLogin.GetUUID()));
        Assert.Equal(2, tokens.Count);
        // The log and the files in the data folder are joined into one text, so one search per
        // token covers them all. Lock files are left out.
        string written = string.Concat(
            log.Lines.Concat(Directory.GetFiles(Folders.Data).Where(file => !file.EndsWith(".lock")).Select(File.ReadAllText))
        );
        Assert.All(tokens, token => Assert.DoesNotContain(token, written));
    }

    [Fact]
    public void Each_server_gets_a_secret_of_its_own_and_accounts_of_earlier_versions_keep_theirs()
    {
        _game.Engine.Preferences.Set("deviceId", "the name that every server was sent");
        _game.Engine.Preferences.Set("payCallBackUrl", "http://earlier.example:4000/");
        string local = NameAt("127.0.0.1:4000"),
            anna = NameAt("anna.example:4000");
        // Changed only after the old secret has been given to its server, so ben.example must
        // still get a secret of its own.
        _game.Engine.Preferences.Set("payCallBackUrl", "http://ben.example:4000/");

        Assert.Equal("the name that every server was sent", local);
        Assert.Equal(local, NameAt("earlier.example:4000"));
        Assert.Distinct([local, anna, NameAt("ben.example:4000")]);
        // Neither the case of the host name nor the port makes a different server. A server listed
        // as moved keeps the secret of its new host, as the next line shows.
        Assert.Equal(anna, NameAt("Anna.example:5000"));
        Assert.Equal(anna, NameAt("moved.example:4000"));

        static string NameAt(string gate)
        {
            GameSettings.Current = new GameSettings { Gate = gate, MovedServers = { ["moved.example"] = "anna.example" } };
            return DeviceLogin.GetUUID();
        }
    }

    [Fact]
    public void The_list_of_servers_fills_in_what_its_entries_leave_out()
    {
        _game.Logged.Expect("no servers in it");
        _web.Answer(
            "ostrel-servers.php",
            """
            { "servers": [{ "serverid": "7", "address": "https://a.test", "notice": "x" },
                { "serverid": "8", "status": "Close", "address": "b.test:80" }] }
            """
        );
        OnlineManager online = ListServers();
        Assert.Equal(
            [("7", "Open", ""), ("8", "Close", "")],
            online.UsableServers.Select(server => (server.ServerId, server.Status, server.Notice))
        );
        Assert.Equal("https://a.test/public/login-token", online.LoginTokenUrl);
        online.UsingServerId = "8";
        Assert.Equal("http://b.test:80/account/connect-token", online.ConnectTokenUrl);

        // Without any servers in the list, the gate itself serves as the address for the login.
        _web.Answer("ostrel-servers.php", "{}");
        Assert.Equal(_web.Address + "/public/login-token", ListServers().LoginTokenUrl);
    }

    /// <summary>
    /// Each row goes one step further or fails in another way: no JSON, no token, a refusal by
    /// name, no connect token, and a port where nothing listens. In the last row the game state
    /// alone stops the login.
    /// </summary>
    [Theory]
    [InlineData("<html>", "", "0", "E_HTTP_REQUEST_FAILED")]
    [InlineData("""{ "success": true }""", "", "0", "E_HTTP_REQUEST_FAILED")]
    [InlineData("""{ "error": "E_LOGIN_EXPIRED_TOKEN" }""", "", "0", "E_LOGIN_EXPIRED_TOKEN")]
    [InlineData("""{ "success": true, "token": "t", "player": "5" }""", """{ "success": false }""", "0", "E_GET_CONNECT_TOKEN_FAILED")]
    [InlineData(
        """{ "success": true, "token": "t", "player": "5" }""",
        """{ "success": true, "playerId": 5, "host": "127.0.0.1", "port": 1, "token": "c" }""",
        "0",
        "NetworkNotConnected"
    )]
    [InlineData("", "", "2", "LocalizeString318")]
    public void A_login_that_fails_says_why_and_can_be_tried_again(string login, string connect, string gameState, string message)
    {
        _game.Logged.Expect(
            "login failed",
            "is no JSON",
            "connect failed",
            "Connection refused",
            "E_GET_CONNECT_TOKEN_FAILED",
            "HTTP Response, error"
        );
        _web.Answer("login-token", login);
        _web.Answer("connect-token", connect);
        LoginManager.gameState = gameState;
        LogInAtStub();

        _game.Message(message).OkButton.Click();
        // The token is stored once both requests have succeeded, which is true of the refused
        // connection alone. A login whose connect token fails leaves nothing stored.
        Assert.Equal(message == "NetworkNotConnected", StoredLogin.Token.Length > 0);
        // The state is static, so it would block the second login here and those of later tests.
        LoginManager.gameState = "0";
        _game.LogIn();
    }

    [Theory]
    [InlineData("https://ostrel.test/new", 1)]
    [InlineData("file:///bin/sh", 0)]
    public void A_program_that_is_too_old_offers_the_download_if_it_is_a_web_page(string address, int pages)
    {
        _game.Logged.Expect("E_VERSION_MISMATCH", "is no web address");
        var opened = new List<Uri>();
        // Catches the address instead of opening a browser. The row with the file address must
        // leave this list empty.
        _game.Engine.Browser.Launch = opened.Add;
        _web.Answer("login-token", $$"""{ "error": "E_VERSION_MISMATCH", "downloadurl": "{{address}}" }""");
        LogInAtStub();

        _game.Message("E_VERSION_MISMATCH").OkButton.Click();
        Assert.Equal(pages, opened.Count);
        _game.LogIn();
    }

    [Fact]
    public void The_servers_clock_is_measured_at_the_login_and_again_after_a_sleep()
    {
        // The device's clock is three hours slow, 10,800,000 ms, yet the gap after the login must
        // be within a minute. The client therefore has to correct its clock by what the server
        // tells it.
        var device = new SharedClock();
        device.Skip(TimeSpan.FromHours(-3));
        Util.Clock = new ZonedClock(device);
        _game.LogIn();
        Assert.InRange(Gap(), -60_000, 60_000);

        // Moves the game's clock but not that of the device, so the gap is about -300,000 ms until
        // it is measured again.
        _game.Clock.Skip(TimeSpan.FromMinutes(5));
        _game.Engine.Receivers.Broadcast("OnApplicationPause", false);
        // Input stays locked while the clock is being measured, and the wait below demands that
        // the lock is released afterwards.
        Assert.True(_game.Engine.Ui.Locks.IsLocked);
        _game.PlayUntil(() => Math.Abs(Gap()) < 60_000 && !_game.Engine.Ui.Locks.IsLocked);

        long Gap() => OnlineManager.ServerNowTimestamp - _game.Clock.GetUtcNow().ToUnixTimeMilliseconds();
    }

    private OnlineManager ListServers()
    {
        // A separate manager whose gate is the stub, so the shared one of the played game keeps
        // its servers.
        var online = new OnlineManager(new GameSettings { Gate = _web.Address });
        bool isListed = false;
        online.InitServer(() => isListed = true);
        _game.PlayUntil(() => isListed);
        return online;
    }

    private void LogInAtStub()
    {
        _game.Engine.Play(seconds: 1.1);
        _game.PlayUntil(_game.OffersLogin);
        var online = OnlineManager.ShareManager();
        // Replaces the entry by a copy with the stub's address; the selection that follows then
        // sends its requests there.
        online.UsableServers[0] = online.UsableServers[0] with { Address = _web.Address };
        _game.Root.GetBelow<ServerSelectionPanel>()!.OnSelectServerFinish!();
    }
}
