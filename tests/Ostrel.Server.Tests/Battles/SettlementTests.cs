/*
 * Checks what a battle leaves behind once it is over: rewards, costs, statistics, used supplies
 * and the state of the ship. Many tests go through Finish, which fights one battle alone against
 * robots, lets one side win through WinBy and returns the summary. The others call Fight, WinBy
 * and Summary themselves, because they must do something before the end. Changes to a player's
 * belongings are made before the battle, and the account is compared with the summary after it.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.Players;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Tests;

public sealed class SettlementTests : IDisposable
{
    private readonly Arena _arena = new();

    private long Now => _arena.World.Clock.UnixNow;

    public void Dispose() => _arena.Dispose();

    [Fact]
    public void A_victory_is_booked_as_the_summary_says_and_repeated_until_acknowledged()
    {
        TestPlayer player = _arena.Server.LogIn();
        long gold = player.Count(FixedItemIds.Gold);
        // Copies the experience of the crew as numbers now, so that the later comparison is with
        // the state before the battle.
        var crew = player.Sailors.ToDictionary(sailor => sailor.PlayerSailorId, sailor => sailor.Experience);

        BattleSummarize summary = Finish(player, Arena.Ladder, isVictory: true);

        BattlePlayerSummarize result = summary.Summarize!;
        Assert.Equal(Enumerable.Range(0, 6), summary.BriefSummrizes.Select(line => (int)line.Score));
        Assert.Equal(player.Id, summary.BriefSummrizes[0].PlayerId);
        Assert.Equal(3, summary.MvpInfo!.DamageEffects.Single(medal => medal.Effect == BattleDamageEffect.sink).Count);
        // A drop box may hold gold as well, and that is credited along with the reward. Without a
        // box, or without gold in it, this is 0.
        long boxed = result.DropBox?.Items.Find(item => item.Id == FixedItemIds.Gold)?.Value ?? 0;
        Assert.Equal(gold + boxed + Amount(result, "gold"), player.Count(FixedItemIds.Gold));
        Assert.Equal(Amount(result, "experience"), player.Count(_arena.Server.Id("experience")));
        // The ship had no experience before, so her total equals the reward. She is free again
        // from the moment the battle ended.
        Assert.Equal((result.Rewards!.ShipExperience, summary.EndAt), (_arena.ShipOf(player).Experience, _arena.ShipOf(player).UnlockAt));
        // The cast keeps the quotient from being a whole number, and two decimals leave room for
        // rounded rewards.
        Assert.Equal(1.5, (double)result.Rewards.ShipExperience / result.BasicRewards!.ShipExperience, precision: 2);
        Assert.All(result.SailorSummarizes, sailor => Assert.True(sailor.NewExperience > crew[sailor.PlayerSailorId]));
        Assert.Equal(1, player.Count(_arena.Server.Id("ladder_battle")));
        Assert.Contains(
            _arena.World.Do(player.Id, owner => owner.Get<PlayerAchievements>()).Achievements,
            achievement => achievement.CurrentVal == result.BattleStatistics!.Damage
        );
        Assert.Equal(Amount(result, "battle_experience"), _arena.World.Do(player.Id, owner => owner.Get<PlayerDayPvpInfo>()).DayBattleExp);

        // The summary has not been acknowledged, so it must outlive the restart and come again
        // byte for byte. The restart ends the old session, hence the new login.
        _arena.Server.Restart();
        player = _arena.Server.LogIn();
        player.Do("Player.GetSummarizes", 0L);
        Assert.Equal(summary.ToBytes(), player.Push<BattleSummarize>().ToBytes());
        player.Do("Game.AckSummarize", summary.BattleInstanceId);
        // Waits for the answer this time, so that a summary pushed again would have arrived before
        // the check for none.
        player.Call<SimpleResponse>("Player.GetSummarizes", 0L);
        Assert.Empty(player.TakePushes());
        // The summary was sent twice, but its gold was booked once.
        Assert.Equal(gold + boxed + Amount(result, "gold"), player.Count(FixedItemIds.Gold));
    }

    [Fact]
    public void The_first_win_counts_once_a_day_and_the_archives_add_up_until_they_are_reset()
    {
        TestPlayer player = _arena.Veteran("first", "Iowa");
        BattlePlayerSummarize[] results = [.. new[] { true, true, false }.Select(wins => Finish(player, Arena.Ladder, wins).Summarize!)];
        Assert.Equal(
            [true, false, false],
            results.Select(result => result.BattleAdditions.Exists(bonus => bonus.Type == BattleAdditionType.FirstWin))
        );
        // The third battle was lost: it counts as a battle of the day but leaves the wins at two.
        Assert.Equal((3, 2), (results[2].DayPvpSummarizeCnt, results[2].DayPvpWinCnt));

        PlayerModeBattleData Totals() =>
            player.Call<PlayerModeBattleData>(
                "Player.GetPlayerModeBattleData",
                new PlayerModeBattleDataRequest { PlayerId = player.Id, ModeId = Arena.Ladder }
            );
        List<ShipBattleData> Ships() =>
            player.Call<ShipBattleDataResponse>("Player.GetShipBattleData", new ShipBattleDataRequest { PlayerId = player.Id }).ShipsData;
        PlayerModeBattleData totals = Totals();
        // WinBy sinks all seven enemies in the player's name, so two victories give 14 with 7 as
        // the best. He survives both victories and is sunk in the defeat, hence 2 for the battles
        // survived.
        Assert.Equal(
            (3, 2, 1, 14, 7, 2),
            (totals.BattleCount, totals.WinCount, totals.LoseCount, totals.Sink, totals.MostSink, totals.AliveCount)
        );
        Assert.Equal(14, totals.DestroyerSink + totals.CruiserSink + totals.BattleshipSink + totals.SubmarineSink + totals.CarrierSink);
        Assert.Equal(totals.Damage, Ships().Single().Damage);
        Assert.Equal(
            [0, 0, 3],
            player.Call<PlayerBasicFile>("Player.GetPlayerBasicFiles", player.Id).data!.Data.Select(record => record.BattleCount)
        );

        player.Do("Player.ResetBattleData");
        Assert.Equal((0, 0), (Totals().BattleCount, Ships().Count));
    }

    [Fact]
    public void The_port_promises_what_a_first_victory_earns_at_the_weekend()
    {
        _arena.Server.Time.Advance(TimeSpan.FromDays(5));
        TestPlayer player = _arena.Server.LogIn();
        // Read before the battle, so that it is the promise made in port that is compared with
        // what the victory then pays.
        byte[] told = _arena.World.Do(player.Id, owner => owner.World.Get<PlayerState>().Read(owner).SystemConfig)!;

        Assert.Equal(2, Finish(player, Arena.Ladder, isVictory: true).Summarize!.FirstWinReward!.Ratio);
        Assert.Equal(2, Protobuf.Deserialize<SystemConfig>(told).FirstWinRewards.Single().Ratio);
    }

    [Fact]
    public void Rewards_grow_with_the_grade_and_cover_the_repair_even_of_an_idle_defeat()
    {
        List<RewardRates> rates = _arena.World.Tables.Read(
            "SelectBattleRewards",
            row => new RewardRates(row.GetInt("gold"), row.GetInt("ship_experience"), 0, 0, row.GetInt("crew_gold"))
        );
        // The least favourable mode in which rewards must still cover the costs. Arranged battles
        // are left out.
        double lowestRate = _arena.World.Get<MatchTables>().Modes.Values.Where(mode => !mode.IsArranged).Min(mode => mode.RewardRate);

        // Pairs each row with the next one, the first with the second and so on, so the table must
        // be in order of grade and rise strictly in both columns.
        Assert.All(
            rates.Zip(rates.Skip(1)),
            pair => Assert.True(pair.First.Gold < pair.Second.Gold && pair.First.ShipExperience < pair.Second.ShipExperience)
        );
        Assert.All(
            _arena.World.Tables.Catalogue.ShipsById.Values,
            type =>
            {
                // Grades count from one and rows from zero, so a ship of one star takes the first
                // row.
                Earnings Earned(Performance did) => Earnings.Of(did, type, rates[(int)type.Stars - 1], lowestRate);
                Earnings idle = Earned(new Performance(BattleResult.lose, Hulls: 0, Sinks: 0));
                // The repair costs something, but never more than the gold earned, even for a
                // player who hit nothing and lost. A single hull hit must then pay more than
                // idleness.
                Assert.InRange(idle.Repair, 1, idle.Gold);
                Assert.True(Earned(new Performance(BattleResult.lose, Hulls: 1, Sinks: 0)).Gold > idle.Gold);
            }
        );
    }

    [Fact]
    public void A_deserter_loses_and_owes_the_repair_that_he_cannot_pay()
    {
        TestPlayer player = _arena.Server.LogIn();
        _arena.Change(player, (owner, _) => owner.Items.Set("gold", 1));
        Fighter own = _arena.Fight(Arena.Ladder, player)[0];
        _arena.Meet(own);
        // The player is the only person here and so reports the hits of robots too. The damage is
        // to cause a repair bill.
        for (int i = 0; i < 10; i++)
            own.Hit(own.Enemies[0].Id, own.Id);

        own.Send(BattlePacket.Exit);
        BattlePlayerSummarize result = _arena.Summary(own).Summarize!;

        Assert.Equal((BattleResult.lose, 0, 0), (result.Result, result.Rewards!.ShipExperience, player.Count(FixedItemIds.Gold)));
        // His one coin goes towards the bill and the rest stays as a debt: costs of 600 would
        // leave 599. With that debt the ship cannot queue.
        Assert.Equal(result.Rewards.RepairShipGold + result.Rewards.SailorSupplyGold - 1, result.LackRepairGold);
        Assert.Equal(Constants.ShipNotHasRepaired, _arena.Queue(player).Error);
    }

    [Fact]
    public void Harming_allies_is_fined()
    {
        Fighter own = _arena.Fight(Arena.Ladder, _arena.Server.LogIn())[0];
        Match match = _arena.MatchOf(own.Player)!;
        // Sinks a robot of the player's own side in his name. This has to come before WinBy, which
        // ends the match.
        match.Sink(match.Seats.First(seat => !seat.IsPerson && seat.Side == own.Own.Seat!.Alliance).Id, own.Id);
        match.WinBy(own.Id);

        BattlePlayerSummarize result = _arena.Summary(own).Summarize!;

        // He has won, but the harm to his ally takes all gold and ship experience from him and
        // adds a fine.
        Assert.Equal((3, 0, 0), (result.Sinks, Amount(result, "gold"), result.Rewards!.ShipExperience));
        Assert.True(result.Rewards.GoldPunish > 0 && result.BattleStatistics!.AllianceDamge > 0);
    }

    /// <summary>
    /// The fuel is taken when the battle is arranged. It comes back if the player never joined or
    /// if the server ended, but a battle that had begun and was then left by the player is booked
    /// in the usual way.
    /// </summary>
    [Theory]
    [InlineData("never joins", false)]
    [InlineData("server ends", false)]
    [InlineData("client ends", true)]
    public void A_broken_battle_frees_the_ship_and_is_either_booked_or_refunded(string mishap, bool isBooked)
    {
        TestPlayer player = _arena.Server.LogIn();
        long fuel = _arena.FuelOf(player);
        Fighter own = (mishap == "never joins" ? _arena.Invite(Arena.Ladder, player) : _arena.Fight(Arena.Ladder, player))[0];
        Match match = _arena.MatchOf(player)!;
        // Shows that the ship is locked for more than 500 seconds beforehand; otherwise her being
        // free later would prove nothing.
        Assert.True(_arena.ShipOf(player).UnlockAt > Now + 500_000);

        own.Dispose();
        player.Dispose();
        // The match must have noticed the closed link before the clock moves or the server
        // restarts.
        Assert.True(SpinWait.SpinUntil(() => !match.People[0].IsPresent, 30_000));
        if (mishap == "server ends")
            _arena.Server.Restart();
        else
            _arena.Pass(91);
        player = _arena.Server.LogIn();

        Assert.True(_arena.ShipOf(player).UnlockAt <= Now);
        Assert.Equal(isBooked ? fuel - _arena.LadderFuel : fuel, _arena.FuelOf(player));
        Assert.Equal(isBooked ? 1 : 0, player.Call<PlayerBasicSummarizes>("Player.GetPlayerBasicSummarizes").Summarizes.Count);
        // Logging in once more must not refund the fuel a second time.
        Assert.Equal(_arena.FuelOf(player), _arena.FuelOf(_arena.Server.LogIn()));
    }

    /// <summary>
    /// The player owns a single kit. Unused, it stays. Used, it is either replaced in the slot by
    /// the plain repair_kit, or bought again, so that one is left.
    /// </summary>
    [Theory]
    [InlineData(false, false, 1, "repair_kit_2")]
    [InlineData(true, false, 0, "repair_kit")]
    [InlineData(true, true, 1, "repair_kit_2")]
    public void A_used_supply_is_taken_and_then_bought_again_or_replaced(bool isUsed, bool buysAgain, long left, string loaded)
    {
        TestPlayer player = _arena.Server.LogIn();
        long kit = _arena.Server.Id("repair_kit_2");
        _arena.Change(player, (owner, _) => owner.Items.Set("repair_kit_2", 1));
        _arena.Change(player, (_, ship) => (ship.ConsumeSlots[0].ConsumeItemId, ship.ConsumeSlots[0].AutoSupply) = (kit, buysAgain));
        Fighter own = _arena.Fight(Arena.Ladder, player)[0];
        _arena.Meet(own);
        // The kit is refused on an undamaged ship, so this hit decides whether the first request
        // succeeds. The second is refused in each case.
        if (isUsed)
            own.Hit(own.Enemies[0].Id, own.Id);

        own.Send(BattlePacket.UseItem, new UseItemRequest { ItemId = kit });
        own.Send(BattlePacket.UseItem, new UseItemRequest { ItemId = kit });
        Assert.Equal([isUsed, false], own.Take<UseItemResponse>(BattlePacket.UseItem).Select(reply => reply.Success));
        _arena.MatchOf(player)!.WinBy(own.Enemies[0].Id);
        _arena.Summary(own);

        Assert.Equal((left, _arena.Server.Id(loaded)), (player.Count(kit), _arena.ShipOf(player).ConsumeSlots[0].ConsumeItemId));
    }

    [Fact]
    public void A_supply_that_a_robot_uses_for_a_player_who_is_cut_off_costs_him_nothing()
    {
        (TestPlayer player, long kit) = (_arena.Server.LogIn("cut off"), _arena.Server.Id("repair_kit_2"));
        _arena.Change(player, (owner, _) => owner.Items.Set("repair_kit_2", 1));
        _arena.Change(player, (_, ship) => ship.ConsumeSlots[0].ConsumeItemId = kit);
        Fighter[] fighters = _arena.Fight(Arena.Ladder, _arena.Server.LogIn("host"), player);
        (Fighter host, Fighter lost) = (fighters[0], fighters[1]);
        _arena.Meet(host);
        host.Hit(lost.Enemies[0].Id, lost.Id);
        lost.Dispose();
        // Leaves time for the loss to be noticed and the ship to be handed to the host, who may
        // then use items for her.
        _arena.Pass(13);

        host.Send(BattlePacket.UseItem, new UseItemRequest { ItemId = kit, PlayerId = lost.Id });
        Assert.True(host.Take<UseItemResponse>(BattlePacket.UseItem).Single().Success);
        _arena.MatchOf(player)!.WinBy(host.Id);
        _arena.Summary(host);

        // The kit worked in battle but is still in the store of its owner, who did not use it
        // himself.
        Assert.Equal(1, player.Count(kit));
    }

    /// <summary>
    /// A coat lasts BattlesPerCoat battles, and the one fought here is added to those already worn:
    /// from 0 it stays, from one less than the limit it is used up. If it was taken off during the
    /// battle it is used up all the same, but is not bought again. The last argument matters only
    /// as null or not.
    /// </summary>
    [Theory]
    [InlineData(0, false, false, 1, "arctic_white")]
    [InlineData(Pattern.BattlesPerCoat - 1, false, false, 0, null)]
    [InlineData(Pattern.BattlesPerCoat - 1, true, false, 1, "arctic_white")]
    [InlineData(Pattern.BattlesPerCoat - 1, true, true, 0, null)]
    public void A_coat_of_paint_wears_off_and_is_then_bought_again_or_gone(
        long worn,
        bool buysAgain,
        bool isTakenOffDuringBattle,
        long left,
        string? seen
    )
    {
        TestPlayer player = _arena.Server.LogIn();
        long paint = _arena.Server.Id("arctic_white");
        _arena.Change(
            player,
            (owner, ship) =>
            {
                owner.Items.Set("arctic_white", 1);
                owner.Items.Set("gold", 100_000);
                // Writes the number of battles worn into the item itself, so it belongs to the
                // paint and not to one ship.
                Pattern.Remember(owner.Items.Find(paint)!, Pattern.Battles, worn);
                (ship.DecorationItemId, ship.DecorationAutoSupply) = (paint, buysAgain);
            }
        );
        Fighter own = _arena.Fight(Arena.Ladder, player)[0];
        if (isTakenOffDuringBattle)
            player.Do(
                "Player.SetShipConsuemDecoration",
                new SetShipDecorationRequest { PlayerShipId = _arena.ShipOf(player).Id, AutoSupply = buysAgain }
            );
        _arena.MatchOf(player)!.WinBy(own.Id);
        _arena.Summary(own);

        Assert.Equal((left, seen is null ? 0 : paint), (player.Count(paint), _arena.ShipOf(player).DecorationItemId));
    }

    [Fact]
    public void A_ship_that_is_set_to_buy_her_paint_again_keeps_it_when_another_wears_the_last_coat_off()
    {
        TestPlayer player = _arena.Server.LogIn();
        long paint = _arena.Server.Id("arctic_white");
        _arena.Change(
            player,
            (owner, ship) =>
            {
                owner.Items.Set("arctic_white", 1);
                owner.Items.Set("gold", 100_000);
                Pattern.Remember(owner.Items.Find(paint)!, Pattern.Battles, Pattern.BattlesPerCoat - 1);
                // All ships share the one worn coat, and each but the fighting one is set to buy
                // it again.
                foreach (PlayerShip own in owner.Ships)
                    (own.DecorationItemId, own.DecorationAutoSupply) = (paint, own != ship);
            }
        );
        Fighter fighter = _arena.Fight(Arena.Ladder, player)[0];
        _arena.MatchOf(player)!.WinBy(fighter.Id);
        _arena.Summary(fighter);

        long fought = _arena.ShipOf(player).Id;
        // The last coat was replaced for the sake of the other ships. The ship that fought did not
        // ask for that and loses her paint.
        Assert.Equal(1, player.Count(paint));
        Assert.All(
            _arena.World.Do(player.Id, static owner => owner.Ships.ToList()),
            ship => Assert.Equal(ship.Id == fought ? 0 : paint, ship.DecorationItemId)
        );
    }

    [Fact]
    public void Ranking_battles_move_merit_but_not_below_a_protected_level()
    {
        TestPlayer player = _arena.Veteran("first", _arena.World.Tables.Catalogue.ShipsById.Values.First(type => type.Stars == 4).KeyName);

        BattlePlayerSummarize[] results =
        [
            .. new[] { true, false, false, false }.Select(wins => Finish(player, Arena.Ranking, wins).Summarize!),
        ];

        // The victory brings 45, and each defeat costs 20: 45, 25, 5. The last one can take only 5
        // before the floor at 0, and the 15 that it could not take appear as credit.
        Assert.Equal([45, 25, 5, 0], results.Select(result => result.Merit));
        Assert.Equal((-5, 15), (Amount(results[3], "merit"), results[3].Rewards!.MeritCredit));
        // The season keeps the highest merit reached, though it has since fallen to 0.
        Assert.Equal(45, player.Call<SeasonInfo>("Season.GetSeason").SeasonData!.MostMerit);
    }

    [Fact]
    public void Sprint_victories_earn_stars_and_ranks_up_to_the_daily_limit()
    {
        TestPlayer player = _arena.Veteran("first", "Iowa");

        BattlePlayerSummarize[] results = [.. "WLWWWLLWLL".Select(outcome => Finish(player, Arena.Sprint, outcome == 'W').Summarize!)];

        // In rank 10 the third star leads on to rank 9, which begins with one star. Defeats take a
        // star each, but at zero stars the rank is kept, as the seventh battle shows.
        Assert.Equal(
            [(10, 1), (10, 0), (10, 1), (10, 2), (9, 1), (9, 0), (9, 0)],
            results.Take(7).Select(result => (result.SprintRank, result.SprintPoint))
        );
        // Of the ten battles just the fifth pays a sprint reward, the one in which the rank rose.
        Assert.Same(results[4], results.Single(result => result.SprintRewards.Count > 0));
        // Ten battles use up the day, so an eleventh is refused.
        Assert.Equal("server_daily_limit", _arena.Queue(player, Arena.Sprint).Error);
    }

    [Fact]
    public void An_event_adds_its_share_to_the_gold_of_battles_while_it_runs()
    {
        TestPlayer player = _arena.Veteran("first", "Albany");
        Assert.DoesNotContain(Finish(player, Arena.Ladder, true).Summarize!.BattleAdditions, IsOfEvent);
        // The Saturday of every other week.
        _arena.Server.Time.Advance(TimeSpan.FromDays(12));
        // Both calls of Single matter: the event may appear once and carry one value, so its share
        // is not added twice.
        AdditionValue bonus = Finish(player, Arena.Ladder, true).Summarize!.BattleAdditions.Single(IsOfEvent).Values.Single();
        Assert.Equal((201, 0.2f), (bonus.PrivilegeId, bonus.Value));

        static bool IsOfEvent(BattleAddition addition) => addition.Type == BattleAdditionType.Activiy;
    }

    [Fact]
    public void A_bonus_card_raises_what_battles_pay_until_its_days_are_over()
    {
        TestPlayer player = _arena.Veteran("first", "Albany");
        var card = new ProtoInt64 { Value = _arena.Server.Id("gold_card") };
        UsePrivilegeCardResponse Use() => player.Call<UsePrivilegeCardResponse>("Player.UsePrivilegeCard", card);
        // Without a card in store the request is answered with an error. Two are given after that.
        Assert.Equal(Constants.CostNotEnough, Use().Error);
        _arena.Server.Give(player, ("gold_card", 2));
        Use();
        // The second card is added to the first and does not replace it: two cards of three days
        // run for six days from now.
        Assert.Equal(Now + (6 * Constants.DayMilliSeconds), Use().ItemEffect!.ExpiredAt);

        AdditionValue bonus = Finish(player, Arena.Ladder, true).Summarize!.BattleAdditions.Single(IsOfCard).Values.Single();
        Assert.Equal((201, 0.3f), (bonus.PrivilegeId, bonus.Value));
        // Five days on, the bonus is in its last day and still counts; one more day and the six
        // are over.
        _arena.Server.Time.Advance(TimeSpan.FromDays(5));
        Assert.Contains(Finish(player, Arena.Ladder, true).Summarize!.BattleAdditions, IsOfCard);
        _arena.Server.Time.Advance(TimeSpan.FromDays(1));
        Assert.DoesNotContain(Finish(player, Arena.Ladder, true).Summarize!.BattleAdditions, IsOfCard);

        static bool IsOfCard(BattleAddition addition) => addition.Type == BattleAdditionType.AdditionCard;
    }

    /// <summary>
    /// Throws if the reward has no entry for the item or has two, so a missing reward cannot pass
    /// as zero.
    /// </summary>
    private long Amount(BattlePlayerSummarize result, string item) =>
        result.Rewards!.Items.Single(reward => reward.Id == _arena.Server.Id(item)).Value;

    /// <summary>
    /// A defeat is made by letting the first enemy win. The fighter is disposed of on return, so
    /// the same player can fight again in the same test.
    /// </summary>
    private BattleSummarize Finish(TestPlayer player, long mode, bool isVictory)
    {
        using Fighter own = _arena.Fight(mode, player)[0];
        _arena.MatchOf(player)!.WinBy(isVictory ? own.Id : own.Enemies[0].Id);
        return _arena.Summary(own);
    }
}
