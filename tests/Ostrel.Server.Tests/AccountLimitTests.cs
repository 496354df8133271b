/*
 * Checks what the server refuses at login and at the till: malformed or unproven accounts, too
 * many attempts, exhausted ids and play money off loopback. Post sends a raw body to the login
 * address and returns the error in the reply, or null on success; TryAccounts repeats it with
 * numbered names and counts the outcomes. Most tests use a TestServer, whose clock and store they
 * can reach. The play-money test starts a ServerProcess because it depends on command-line
 * options.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text;
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Server.Store;

namespace Ostrel.Server.Tests;

public sealed class AccountLimitTests
{
    /// <summary>
    /// A fragment without outer braces, because Post puts it into an object after the version. The
    /// name is 32 hex digits, the form that these tests log in with.
    /// </summary>
    private const string Device = """ "udid-account":{"name":"0123456789abcdef0123456789abcdef"} """;

    /// <summary>The bodies are sent as Latin-1, so that "ÿ" is a byte that no UTF-8 has.</summary>
    [Theory]
    [InlineData(""" "main-account":{"domain":"local","name":"0123456789abcdef0123456789abcdef"} """, Constants.LoginInvalidMainDomain)]
    [InlineData(""" "main-account":{"domain":"default","name":"anna"},""" + Device, Constants.LoginInvalidMainDomain)]
    [InlineData(""" "udid-account":{"name":"anna"} """, Constants.LoginInvalidAccount)]
    [InlineData(""" "udid-account":[] """, Constants.LoginInvalidAccount)]
    [InlineData(Device + "," + Device, Constants.LoginInvalidParameter)]
    [InlineData(""" "udid-account":{"name":"0123456789abcdefÿ"} """, Constants.LoginInvalidParameter)]
    [InlineData(""" "udid-account":{"name":"0123456789abcdef\ud800"} """, Constants.LoginInvalidParameter)]
    [InlineData(""" "ÿ":1,""" + Device, Constants.LoginInvalidParameter)]
    [InlineData(""" "\ud800":1,""" + Device, Constants.LoginInvalidParameter)]
    public async Task A_login_without_proof_or_with_a_malformed_body_is_refused(string members, string error)
    {
        using var server = new TestServer();
        // A refusal still arrives with status 200, which Post asserts, so the error text is what
        // tells the cases apart.
        Assert.Equal(error, await Post(server, members));
    }

    [Fact]
    public async Task An_address_can_make_only_so_many_accounts_and_attempts_but_loopback_is_free()
    {
        using var local = new TestServer();
        Assert.Equal([(null, 100)], await TryAccounts(local, 100));

        // The test's client connects from loopback, so trust is switched off to have it treated
        // like an outside address.
        using var shared = new TestServer(settings => settings with { Limits = new() { IsTrusted = _ => false } });
        // Sixteen accounts and 44 refusals make 60 attempts; beyond these the limit on logins
        // answers first.
        Assert.Equal([(null, 16), ("server_too_many_accounts", 44), ("server_too_many_logins", 40)], await TryAccounts(shared, 100));
        shared.Time.Advance(TimeSpan.FromMinutes(1));
        // TryAccounts begins at name 0 again, so the first 16 are known accounts that may log in,
        // while the 4 new ones still meet the account limit. The limit on attempts has recovered
        // after the minute.
        Assert.Equal([(null, 16), ("server_too_many_accounts", 4)], await TryAccounts(shared, 20));
        shared.Time.Advance(TimeSpan.FromHours(1));
        // The same 16 get in again, and the hour has made room for two new accounts.
        Assert.Equal([(null, 18), ("server_too_many_accounts", 2)], await TryAccounts(shared, 20));
    }

    [Fact]
    public async Task When_the_ids_run_out_newcomers_are_told_so_and_players_still_get_in()
    {
        using var server = new TestServer();
        server
            .Server.World.Get<GameStore>()
            .Do(work =>
            {
                // Writing this row directly leaves 199899 as the last id to be given out, without
                // creating the others.
                work.Write("insert into players (id, name) values (199898, 'last but one')", new { });
                return true;
            });

        Assert.Equal(199_899, server.LogIn("last").Id);
        Assert.Equal("server_full", await Post(server, Device));
        // The same name gets its old id back, so a full server turns away newcomers but not those
        // who have an account.
        Assert.Equal(199_899, server.LogIn("last").Id);
    }

    [Fact]
    public async Task Logging_in_again_and_again_does_not_pile_up_tokens()
    {
        using var server = new TestServer();
        for (int i = 0; i < 50; i++)
            Assert.Null(await Post(server, Device));

        GameStore store = server.Server.World.Get<GameStore>();
        // Fifty logins of one account must leave at least one token and no more than ten.
        Assert.InRange(store.Do(work => work.Find("select 1 from tokens", new { }, _ => 1)).Count, 1, 10);
    }

    /// <summary>
    /// Without the option, the address decides: play money is taken on loopback and refused
    /// elsewhere. An explicit "on" or "off" overrides that.
    /// </summary>
    [Theory]
    [InlineData("127.0.0.1", null, true)]
    [InlineData("127.0.0.1", "off", false)]
    [InlineData("0.0.0.0", null, false)]
    [InlineData("0.0.0.0", "on", true)]
    public void Off_loopback_the_server_warns_and_takes_play_money_only_when_asked(string address, string? playMoney, bool isTaken)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("ostrel-server-");
        string[] options = playMoney is null ? ["--address", address] : ["--address", address, "--play-money", playMoney];
        using (var server = new ServerProcess(Path.Combine(folder.FullName, "server.sqlite3"), TestServer.BuiltTables, options))
        using (var player = new TestPlayer(server.Address.Replace(address, "127.0.0.1"), "buyer"))
        {
            PlaceOrderResponse order = player.Call<PlaceOrderResponse>(
                "Order.PlaceOrder",
                new PlaceOrderRequest { MarketChannelGoodId = 10001 }
            );

            Assert.Equal(isTaken ? null : Constants.PaidOrderDisabled, order.Error);
            var gifts = new GetMallGoodsRequest { MallGoodTypes = { "first_recharge" } };
            // The first-recharge gift becomes available only if the order really counted, so this
            // checks its effect and not just the missing error.
            Assert.Equal(isTaken, player.Call<PlayerMailGoods>("Order.GetMallGoods", gifts).MailGoods.Single().IsGoodEnough);
            // The warning depends on the address alone; the play-money setting does not silence
            // it.
            Assert.Equal(address == "0.0.0.0", server.Warnings.Exists(line => line.Contains("not encrypted")));
        }
        folder.Delete(recursive: true);
    }

    /// <summary>How often each error came, in order; null stands for success.</summary>
    private static async Task<List<(string? Error, int Count)>> TryAccounts(TestServer server, int count)
    {
        // Names are the numbers from 0 padded to 32 digits, so a second call on the same server
        // meets the accounts of the first.
        var errors = new List<string?>();
        for (int i = 0; i < count; i++)
            errors.Add(await Post(server, $$""" "udid-account":{"name":"{{i:D32}}"} """));
        // Groups come in the order of their first appearance, and their counts need not be of
        // consecutive replies.
        return [.. errors.GroupBy(error => error).Select(same => (same.Key, same.Count()))];
    }

    private static async Task<string?> Post(TestServer server, string members)
    {
        using var http = new HttpClient();
        using var body = new ByteArrayContent(
            Encoding.Latin1.GetBytes($$"""{"version":"{{GameConstants.ProtocolVersion}}",{{members}}}""")
        );
        using HttpResponseMessage reply = await http.PostAsync($"http://{server.Address}/public/login-token", body);
        Assert.Equal(HttpStatusCode.OK, reply.StatusCode);
        // A missing "error" member and a null one both give null, which the callers read as
        // success.
        return (string?)(await reply.Content.ReadFromJsonAsync<JsonObject>())!["error"];
    }
}
