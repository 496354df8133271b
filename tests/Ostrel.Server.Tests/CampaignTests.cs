/*
 * Fights campaign battles over the server's own calls, each as a pair: the begin takes fuel and
 * gives a record Id, and the commit hands in a result under that Id and is paid. Play does both
 * and moves the clock to the earliest victory in between, while Begin and Commit alone let a test
 * break that order. Claim asks for the reward of a whole campaign. The constructor gives the
 * player the means for the first battle, and xUnit builds a new instance, and with it a new
 * server, for each test case.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Campaigns;
using Ostrel.Server.Players;
using static Orvanta.Common.proto.PlayerCampaignBattleResult;

namespace Ostrel.Server.Tests;

public sealed class CampaignTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly CampaignTables _tables;
    /// <summary>
    /// Not readonly, as a restart or a new day is followed by a new login, and the helpers use
    /// whichever player is held here.
    /// </summary>
    private TestPlayer _player;

    public CampaignTests()
    {
        _player = _server.LogIn();
        _tables = _server.Server.World.Tables.Load(CampaignTables.Read);
        // Must come before the gift: a new player does not yet meet the conditions of even the
        // first battle.
        Assert.Equal(Constants.CampaignPreconditionMismatch, Begin(Level(1, 1)).Error);
        _server.Give(_player, ("fuel", 200), ("experience", 100_000));
    }

    /// <summary>
    /// Read anew on each use, so a test that compares has to keep the earlier value itself.
    /// </summary>
    private long Gold => _player.Count(_server.Id("gold"));

    /// <summary>
    /// The var pattern matches whatever Read gives and only names it, so the sum of Value and Bonus
    /// is always taken and the 0 never is.
    /// </summary>
    private long Fuel =>
        _server.Server.World.Do(_player.Id, player => player.World.Get<FuelTank>().Read(player) is var fuel ? fuel.Value + fuel.Bonus : 0);

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_battle_costs_fuel_and_is_paid_once_and_only_after_its_begin()
    {
        CampaignBattleNodeData_t battle = Level(1, 1);
        (long gold, long fuel, long experience) = (Gold, Fuel, _player.Ships[0].Experience);
        Assert.Equal(Constants.CampaignInvalidRecord, Commit(battle, recordId: 0).Error);

        long record = Begin(battle).RecordId;
        // Fuel is paid at the begin, whatever becomes of the battle.
        Assert.Equal(fuel - battle.Cost.Value, Fuel);
        // Four wrong commits on one open record. It is too early for them all, yet the first three
        // get errors of their own, so the time is checked last. None of them uses up the record,
        // as it is paid below.
        Assert.Equal(Constants.CampaignInvalidRecord, Commit(Level(1, 4), record).Error);
        Assert.Equal(Constants.CampaignPassCompaignInvalidResult, Commit(battle, record, stars: 4).Error);
        Assert.Equal(Constants.CampaignPassCompaignInvalidResult, Commit(battle, record, pass_campaign).Error);
        Assert.Equal(Constants.CampaignTimeoutOrInvalid, Commit(battle, record).Error);
        // The record outlives a restart, and the time away counts towards the earliest victory.
        _server.Restart(away: TimeSpan.FromMilliseconds(battle.EarliestVictory));
        _player = _server.LogIn();
        CommitCampaignBattleResponse paid = Commit(battle, record);
        Assert.True(paid.Success);
        // The reply may have been lost with the link.
        Assert.Equal(paid.ToBytes(), Commit(battle, record).ToBytes());
        // Only one first-pass reward is expected, although the commit was sent twice.
        gold += _server.Server.World.Amount("gold", battle.FirstPassRewards);
        experience += _server.Server.World.Amount("battle_experience", battle.FirstPassRewards);
        Assert.Equal((gold, experience), (Gold, _player.Ships[0].Experience));

        Play(battle);
        Play(battle, failed, stars: 0);
        // The second victory brings PassRewards instead of the first-pass ones, and the failed
        // battle adds no gold.
        Assert.Equal(gold + _server.Server.World.Amount("gold", battle.PassRewards), Gold);
    }

    [Fact]
    public void The_best_result_is_kept()
    {
        (PlayerCampaignBattleResult Result, long Stars, long Bits, string Stored)[] runs =
        [
            (failed, 0, 7, "failed 0 0"),
            (pass, 2, 5, "pass 2 5"),
            (pass, 1, 4, "pass 2 5"),
            (failed, 0, 0, "pass 2 5"),
            (pass, 3, 0xFF, "pass 3 7"),
        ];
        // The runs share one level and build on each other. A failure stores no stars or bits,
        // even when 7 is sent, and a weaker run leaves the better one in place. Of 0xFF only the
        // lowest three bits are kept, which gives 7.
        foreach ((PlayerCampaignBattleResult Result, long Stars, long Bits, string Stored) run in runs)
        {
            PlayerCampaignBattle stored = Play(Level(1, 1), run.Result, run.Stars, run.Bits).Battle!;
            Assert.Equal(run.Stored, $"{stored.Result} {stored.Score} {stored.ScoreInfo}");
        }
    }

    [Fact]
    public void Levels_open_in_order_and_a_cleared_campaign_is_rewarded_once()
    {
        // A lost battle opens nothing: neither the next level, nor the next campaign, nor the hard
        // degree.
        Play(Level(1, 1), failed, stars: 0);
        foreach (CampaignBattleNodeData_t closed in new[] { Level(1, 2), Level(2, 1), Level(1, 1, Degree.Hard) })
            Assert.Equal(Constants.CampaignPreconditionMismatch, Begin(closed).Error);
        Assert.Equal(Constants.CampaignPassCompaignNotSatisfied, Claim(Level(1, 4)).Error);

        ClearFirstCampaign();
        Assert.True(Begin(Level(2, 1)).Success);
        Assert.Equal(Constants.CampaignPreconditionMismatch, Begin(Level(2, 1, Degree.Hard)).Error);
        // Level 3 has been passed as well, but the reward hangs on level 4.
        Assert.Equal(Constants.CampaignPassCompaignNotSatisfied, Claim(Level(1, 3)).Error);
        // The total is worked out before the claim and compared after the refused second one, so a
        // double payment would show.
        long diamonds = _player.Count(_server.Id("diamond")) + _server.Server.World.Amount("diamond", Level(1, 4).PassCampaignRewards);
        Assert.True(Claim(Level(1, 4)).Success);
        Play(Level(1, 4));
        Assert.Equal(Constants.CampaignPassCompaignAlready, Claim(Level(1, 4)).Error);
        Assert.Equal(diamonds, _player.Count(_server.Id("diamond")));
    }

    [Fact]
    public void Hard_battles_have_three_entries_a_day()
    {
        ClearFirstCampaign();
        CampaignBattleNodeData_t hard = Level(1, 1, Degree.Hard);
        // Entries are counted at the begin: three begins without a commit use up the day.
        Assert.Equal([true, true, true], Enumerable.Range(0, 3).Select(_ => Begin(hard).Success));
        Assert.Equal(Constants.CampaignDayEnterCountFull, Begin(hard).Error);

        _server.Time.Advance(TimeSpan.FromDays(1));
        _player = _server.LogIn();
        Assert.True(Begin(hard).Success);
    }

    [Fact]
    public void Only_friends_lend_their_ships_which_then_rest_unless_diamonds_are_paid()
    {
        TestPlayer friend = _server.LogIn("friend");
        Assert.Equal(Constants.CampaignInvalidShip, Begin(Level(1, 1), friend.Id).Error);
        _player.Do("Friend.SendInvitation", friend.Id);
        friend.Do(
            "Friend.HandleInvitation",
            new HandleInvitationRequest { PlayerId = _player.Id, Type = HandleInvitationRequest.HandleType.Accept }
        );

        Assert.True(Begin(Level(1, 1), friend.Id).Success);
        // An exact comparison, which works only because the clock does not move between the begin
        // and this line.
        Assert.Equal(_server.Server.World.Clock.UnixNow + 600_000, _player.Push<PlayerFriendShipCooldown>().ReadyAt);
        Assert.Equal(Constants.CampaignFriendShipCooldown, Begin(Level(1, 1), friend.Id).Error);

        _server.Give(_player, ("diamond", 100));
        long diamonds = _player.Count(_server.Id("diamond"));
        _player.Do("Campaign.RemoveFriendShipCooldown", friend.Id);
        // The price is 68, so the 100 diamonds given above cover it.
        Assert.Equal(diamonds - 68, _player.Count(_server.Id("diamond")));
        Assert.True(Begin(Level(1, 1), friend.Id).Success);

        friend.Do("Friend.Remove", _player.Id);
        // The last begin has made the ship rest again, but with the friendship gone there is no
        // paying for it.
        Assert.Equal(Constants.FriendNotFriend, _player.Call<SimpleResponse>("Campaign.RemoveFriendShipCooldown", friend.Id).Error);
    }

    /// <summary>
    /// A battle missing from the tables would pass through here as null, so ask only for levels and
    /// degrees that exist.
    /// </summary>
    private CampaignBattleNodeData_t Level(long campaign, long level, Degree degree = Degree.Normal) =>
        _tables.Battle(_tables.Node(campaign, level), degree)!;

    /// <summary>
    /// The nodes are played in the order of the table, which has to be the order in which they
    /// open. Campaigns[0] must be the campaign that Level calls 1.
    /// </summary>
    private void ClearFirstCampaign() => _tables.Campaigns[0].Nodes.ForEach(node => Assert.True(Play(Level(1, node.Level)).Success));

    /// <summary>
    /// A friend of 0 means that no ship is borrowed; the player's own first ship is sent in either
    /// case.
    /// </summary>
    private BeginCampaignBattleResponse Begin(CampaignBattleNodeData_t battle, long friend = 0) =>
        _player.Call<BeginCampaignBattleResponse>(
            "Campaign.BeginCampaignBattle",
            new BeginCampaignBattleRequest
            {
                CampaignBattleId = battle.Id,
                FriendPlayerId = friend,
                PlayerShipId = _player.Ships[0].Id,
            }
        );

    private CommitCampaignBattleResponse Commit(
        CampaignBattleNodeData_t battle,
        long recordId,
        PlayerCampaignBattleResult result = pass,
        long stars = 1,
        long bits = 4
    ) =>
        _player.Call<CommitCampaignBattleResponse>(
            "Campaign.CommitCampaignBattle",
            new CommitCampaignBattleRequest
            {
                RecordId = recordId,
                Battle = new()
                {
                    CampaignBattleId = battle.Id,
                    Result = result,
                    Score = stars,
                    ScoreInfo = bits,
                },
            }
        );

    private CommitCampaignBattleResponse Play(
        CampaignBattleNodeData_t battle,
        PlayerCampaignBattleResult result = pass,
        long stars = 1,
        long bits = 4
    )
    {
        // An error of the begin is not looked at here and shows only in the reply to the commit.
        long record = Begin(battle).RecordId;
        // Without this step the commit would be refused with CampaignTimeoutOrInvalid.
        _server.Time.Advance(TimeSpan.FromMilliseconds(battle.EarliestVictory));
        return Commit(battle, record, result, stars, bits);
    }

    /// <summary>
    /// The claim carries pass_campaign, the very result that a commit is refused for.
    /// </summary>
    private GetPassCampaignRewardResponse Claim(CampaignBattleNodeData_t battle) =>
        _player.Call<GetPassCampaignRewardResponse>(
            "Campaign.GetPassCampaignReward",
            new PlayerCampaignBattle { CampaignBattleId = battle.Id, Result = pass_campaign }
        );
}
