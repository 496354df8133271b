/*
 * Follows season passes from sale through levels to the rewards, which are either asked for or
 * come by mail after the pass has ended. The constructor gives a fresh player the diamonds to buy
 * with. Experience is gained by using an item, and time passes only when a test advances the
 * server's clock.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Tasks;

namespace Ostrel.Server.Tests;

/// <summary>In March the first pass is on sale.</summary>
public sealed class SeasonPassTests : IDisposable
{
    /// <summary>
    /// These are the numbers of goods in the shop. Requests for rewards name the pass by its item
    /// id instead.
    /// </summary>
    private const long FirstPass = 27001,
        SecondPass = 28102;

    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public SeasonPassTests()
    {
        _player = _server.LogIn();
        _server.Give(_player, ("diamond", 5000));
    }

    public void Dispose() => _server.Dispose();

    [Fact]
    public void It_brings_tasks_and_a_ship_and_pays_each_level_once()
    {
        Buy(FirstPass);
        Assert.Equal(6, _player.Push<ChangedSeasonTasks>().Tasks!.TaskSteps.Count);
        Assert.True(_player.Ships.Single(ship => ship.PiShipId == _server.Id("Atlanta")).ExpiredAt > 0);

        // LevelUp of the second level is enough for the first as well, so earning exactly this
        // amount makes both levels payable.
        long second = _server.Server.World.Tables.Catalogue.SeasonPasses[0].Levels[1].LevelUp;
        Assert.Equal(second, Earn(second).SeasonPassExp);
        var request = new ReceiveSeasonPassRewardsRequest { SeasonPassId = _server.Id("season_pass_1") };
        Assert.Equal(
            [1L, 2L],
            _player.Call<ReceiveSeasonPassRewardsResponse>("Player.ReceiveSeasonPassRewards", request).SeasonPass!.SeasonPassReceivedLevels
        );
        // The same request again finds nothing left to pay and reports no success.
        Assert.False(_player.Call<ReceiveSeasonPassRewardsResponse>("Player.ReceiveSeasonPassRewards", request).Success);
    }

    [Fact]
    public void Passes_are_sold_in_turn_and_what_is_left_in_one_comes_by_mail()
    {
        // A pass that is not yet on sale gets the same answer as one whose time is over, as the
        // end of this test shows.
        Assert.Equal(Constants.OrderGoodExpired, Refused(SecondPass));
        Buy(FirstPass);
        Assert.Equal(Constants.OrderBuyCountFull, Refused(FirstPass));
        // The player stays one point below the first level, so its reward can only arrive if the
        // points of the finished task are added.
        SeasonPassRewardProto first = _server.Server.World.Tables.Catalogue.SeasonPasses[0].Levels[0];
        // A task that is done but not collected pays for the rest.
        Earn(first.LevelUp - 1);
        _server.Server.World.Do(
            _player.Id,
            player =>
            {
                player.World.Count(player, GoalKind.ShipSunk, 40);
                return true;
            }
        );

        // The two steps enclose the end of the pass: after 96 days it still runs, after 98 it is
        // over.
        _server.Time.Advance(TimeSpan.FromDays(96));
        Assert.Empty(Letters());
        _server.Time.Advance(TimeSpan.FromDays(2));
        MailHead letter = Assert.Single(Letters());
        // Asking once more must not send a second letter.
        Assert.Single(Letters());
        Assert.Contains(
            (first.Rewards[0].Id, first.Rewards[0].Value),
            _player.Call<GetMailBodyResponse>("Mail.GetMailBody", letter.Id).Enclosure!.Items.Select(item => (item.Id, item.Value))
        );
        Assert.Equal(Constants.OrderGoodExpired, Refused(FirstPass));
        Buy(SecondPass);
    }

    private void Buy(long good) => _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = good, Count = 1 });

    private string? Refused(long good) => _player.Refused("Player.BuyGood", new BuyGoodRequest { GoodId = good, Count = 1 });

    /// <summary>
    /// The experience is given as an item and then used. One use with a Value of 1 credits the
    /// whole amount, as the first test expects, and the reply holds the state of the pass.
    /// </summary>
    private PlayerItem Earn(long experience)
    {
        _server.Give(_player, ("season_pass_exp_1", experience));
        var item = new PlayerItem { Id = _server.Id("season_pass_exp_1"), Value = 1 };
        return _player.Call<UseSeasonPassExpResponse>("Player.UseSeasonPassExp", item).SeasonPass!;
    }

    private List<MailHead> Letters()
    {
        // The activities are asked for before the mail, so that a letter sent on this request is
        // already in the list.
        _player.Call<GetActivitysResponse>("Player.GetActivitys", "");
        return _player.Call<MailHeadList>("Mail.GetMailHeadList").Mails.FindAll(letter => letter.Title == "mail_pass_rewards");
    }
}
