/*
 * Plays battles end to end: a test opens a match through its Arena, lets one connected client
 * report hits, positions, dives and attacks as packets, and compares the relay's notices with the
 * server's own Match, its seats and their tallies. Nearly every test starts at the Fight helper,
 * whose player comes first and so also speaks for the robots. Battle time moves by Arena.Pass in
 * steps of at most 0.2 seconds, so a test waits for burning or for lack of air by passing seconds.
 * Taking notices removes them, so each check sees only what has come since the last look at that
 * kind.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;
using Ostrel.Server.Battles;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Tests;

public sealed class CombatTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no match, player or clock is
    /// shared between tests.
    /// </summary>
    private readonly Arena _arena = new();

    /// <summary>
    /// Arena.Dispose also asserts that the server logged no errors, so a test can still fail here
    /// after its body has passed.
    /// </summary>
    public void Dispose() => _arena.Dispose();

    [Fact]
    public void Hits_and_fires_add_up_to_the_statistics_of_the_summary()
    {
        // The numbers at the end must add up from separate sources: gun hits, fire, and the final
        // blow by Sink. The enemy starts undamaged, so her whole durability must come back as the
        // player's damage.
        Fighter own = Fight("Iowa");
        _arena.Meet(own);
        // The loop below needs an unknown number of hits to start a fire, so the target is the
        // enemy with the most durability to lose.
        BattlePlayer enemy = own.Enemies.MaxBy(player => player.BattlePlayerShip!.Durability)!;
        // Shots fired are reported apart from hits. The summary must show these 60 attacks however
        // many hits follow.
        own.Send(BattlePacket.Attack, new BattleAttack { Type = BattleAttackType.gun, Count = 60 });
        // The only armour-piercing hit of the test, and the only one on the armour body; the
        // summary is expected to hold exactly one magazine_breakdown.
        own.Hit(own.Id, enemy.Id, BattleAttackType.ap_gun, BattleShipBodyType.armorBody, 0, 0);
        List<DamagePacket> hits = own.Take<DamagePacket>(BattlePacket.DamagePacketNotify);
        // The loop stops at the first notice with a fire, so the last entry of hits is the one
        // that lit it. The clock stands still meanwhile, so nothing burns between the hits.
        while (!hits.Exists(hit => hit.EffectBuffs.Exists(status => status.BuffStatus == BuffStatus.debuff_fire)))
        {
            own.Hit(own.Id, enemy.Id);
            hits.Add(own.Take<DamagePacket>(BattlePacket.DamagePacketNotify).Single());
        }
        _arena.Pass(3);
        // What the fire took is the durability after the last hit less that in her latest notice:
        // 50,000 after the hit and 49,400 after three seconds would give 600.
        long burnt =
            hits[^1].UnderAttackPlayerBlood
            - own.Take<OxygenDurabilityPacket>(BattlePacket.OxygenDurabilityNotify)
                .Last(ship => ship.PlayerId == enemy.Id)
                .CurrentDurability;

        // Sinks her directly on the server in the player's name. The blow is booked as one more
        // gun hit worth the durability she had left, which is why the checks below count
        // hits.Count + 1.
        _arena.MatchOf(own.Player)!.Sink(enemy.Id, own.Id);
        BattleReportChange sinking = own.Take<BattleReportChange>(BattlePacket.ReportChangeNotify).Single();
        Assert.Equal((BattleReportChange.SinkType.first_blood, 1, 0), (sinking.Type, sinking.AtkAllianceSinks, sinking.UnderAllianceSinks));
        // A ladder match has seven ships a side, so one loss leaves 14 - 1 = 13.
        Assert.Equal(13, own.Take<DamagePacket>(BattlePacket.DamagePacketNotify).Single().AlivePlayerCount);
        _arena.MatchOf(own.Player)!.WinBy(enemy.Id);
        _arena.Pass(0.2);
        // Sent when the match is already decided but before Summary passes the 1.6 seconds to the
        // booking. The distance must still reach the statistics.
        own.Send(BattlePacket.Drive, new BattleDrive { Distance = 4200, Speed = 30 });

        BattlePlayerSummarize result = _arena.Summary(own).Summarize!;
        BattleStatisticInfo statistics = result.BattleStatistics!;
        Assert.Equal(
            (BattleResult.lose, enemy.BattlePlayerShip!.Durability, 1, 4200),
            (result.Result, statistics.Damage, statistics.Sinks, statistics.DriveDistance)
        );
        WeaponBattleInfo guns = statistics.WeaponInfos.Single();
        // Guns get all the damage except the burning. With a durability of 60,000 and 600 burnt,
        // the guns must show 59,400 and the fire 600.
        Assert.Equal((60, hits.Count + 1, statistics.Damage - burnt), (guns.Attacks, guns.Hits, guns.Damage));
        BattleEffectInfo fires = result.DamageEffects.Single(medal => medal.Effect == BattleDamageEffect.fire);
        Assert.True(burnt > 0);
        Assert.Equal((1, burnt), (fires.Count, fires.Damage));
        Assert.Equal(1, result.DamageEffects.Single(medal => medal.Effect == BattleDamageEffect.magazine_breakdown).Count);
        Assert.Contains(result.SailorSummarizes, sailor => sailor.ChgFormation > 0);
        Assert.True(result.Rewards is { RepairShipGold: > 0, SailorSupplyGold: > 0 });
    }

    [Fact]
    public void The_whole_voyage_counts_though_a_client_that_was_started_anew_knows_the_last_part_only()
    {
        Fighter own = Fight("Iowa");
        _arena.Meet(own);
        // Meet left the ship at (1000, 1000), so the server sees her move 120 units along x before
        // the client starts anew.
        own.SailTo(1120, 1000);
        // Join opens a new connection and sends Connect, as a fresh client does, where Rejoin
        // would send Reconnect.
        own.Join();
        _arena.MatchOf(own.Player)!.WinBy(own.Id);
        _arena.Pass(0.2);
        own.Send(BattlePacket.Drive, new BattleDrive { Distance = 1, Speed = 30 });

        // The client claimed a distance of 1 just before. A result of at least 4 shows that the
        // part sailed before the new start was not lost to that claim.
        Assert.InRange(_arena.Summary(own).Summarize!.BattleStatistics!.DriveDistance, 4, 40);
    }

    [Fact]
    public void A_beginner_gets_the_ship_that_he_was_hitting_when_an_allys_fire_finishes_her()
    {
        Fighter own = Fight("Wickes");
        _arena.Meet(own);
        IReadOnlyList<Seat> seats = _arena.MatchOf(own.Player)!.Seats;
        Seat ally = seats.First(seat => !seat.IsPerson && seat.Side == own.Own.Seat!.Alliance);
        Seat enemy = seats.First(seat => seat.Side != ally.Side && seat.Type.Stars <= 3);
        // The ally's hits go on until one starts a fire, at most 300 times or 60 seconds.
        // Restoring the durability before each hit keeps the enemy from sinking early; without a
        // fire, the check at the end finds no sinking and fails.
        for (int i = 0; i < 300 && !enemy.Ship.HasBuff(BuffStatus.debuff_fire); i++)
        {
            enemy.Ship.Durability = enemy.Ship.MaxDurability;
            own.Hit(ally.Id, enemy.Id);
            _arena.Pass(0.2);
        }
        // Armour-piercing: a fire of his own would be his kill anyway.
        own.Hit(own.Id, enemy.Id, BattleAttackType.ap_gun, data: [0, 0]);
        // Take waits until the relay has handled the shot. Only then may the durability drop to 1,
        // or the shot itself could sink her instead of the fire.
        own.Take(BattlePacket.DamagePacketNotify);
        enemy.Ship.Durability = 1;
        // With one point left, the ally's fire sinks her within these two seconds, and the report
        // must name the player who hit her last.
        _arena.Pass(2);

        Assert.Equal(own.Id, own.Take<BattleReportChange>(BattlePacket.ReportChangeNotify).Single().AtkPlayerId);
    }

    [Fact]
    public void A_ship_scores_no_hits_from_afar_and_no_more_than_her_guns_can_fire()
    {
        Fighter own = Fight("Fletcher");
        // Only the own ship goes to the middle. The enemies are still far off, so none of the 500
        // claimed hits may produce a notice; this has to come before Meet, which puts all ships on
        // one spot.
        own.SailTo(1000, 1000);
        Assert.Equal(0, Claim(500));
        _arena.Meet(own);
        // Of 500 claims at one moment, only 15 to 40 count. Ten more seconds allow another 5 to
        // 20, so the limit grows with time and not with the number of claims.
        Assert.InRange(Claim(500), 15, 40);
        _arena.Pass(10);
        Assert.InRange(Claim(500), 5, 20);

        // Returns how many claims were accepted, one damage notice each. Take empties the list, so
        // one call's count does not run into the next.
        int Claim(int hits)
        {
            for (int i = 0; i < hits; i++)
                own.Hit(own.Id, own.Enemies.MaxBy(player => player.BattlePlayerShip!.Durability)!.Id);
            return own.Take(BattlePacket.DamagePacketNotify).Count;
        }
    }

    [Fact]
    public void A_ramming_needs_both_reports_and_ends_when_the_ships_part()
    {
        Fighter own = Fight("Iowa");
        long enemy = own.Enemies.MaxBy(player => player.BattlePlayerShip!.Durability)!.Id;
        _arena.Meet(own);
        // The first report names the enemy as the attacker. Alone it must do no damage; the one
        // with the roles swapped completes the pair.
        own.Hit(enemy, own.Id, BattleAttackType.collision);
        Assert.Empty(own.Take(BattlePacket.DamagePacketNotify));

        own.Hit(own.Id, enemy, BattleAttackType.collision);
        DamagePacket[] hits = [.. own.Take<DamagePacket>(BattlePacket.DamagePacketNotify)];
        // Both ships are damaged, and the order of the notices is fixed: first the enemy, then the
        // own ship.
        Assert.Equal([enemy, own.Id], hits.Select(hit => hit.UnderAttackPlayerId));
        _arena.Pass(2);
        Seat rammed = _arena.MatchOf(own.Player)!.Seats.Single(seat => seat.Id == enemy);
        // The collision goes on hurting after the impact: two seconds later she has lost at least
        // one more point but is still afloat.
        Assert.InRange(rammed.Ship.Durability, 1, hits[0].UnderAttackPlayerBlood - 1);
        // All that she lost, at the impact and after it, must stand in the player's tally. He is
        // the only person in the match, hence People[0].
        Assert.Equal(rammed.Ship.MaxDurability - rammed.Ship.Durability, _arena.MatchOf(own.Player)!.People[0].Tally.Totals.Damage);
        // Unlike the ramming, the parting needs one report only, and it ends the collision status
        // on both ships.
        own.Send(BattlePacket.ShipSeparate, new ShipSeparate { PlayerId = own.Id, OtherPlayerId = enemy });

        Assert.Equal(
            [BuffStatus.debuff_collision, BuffStatus.debuff_collision],
            own.Take<ShipChangedInfo>(BattlePacket.ShipChangedNotify).Select(change => change.EndBuffStatus.Single().BuffStatus)
        );
    }

    [Fact]
    public void A_submarine_that_stays_down_suffocates_however_often_she_says_so()
    {
        Fighter own = Fight("Gato");
        PlayerShipData boat = _arena.MatchOf(own.Player)!.People[0].Ship;

        // The dive is reported again every 0.8 seconds. If a repeated report refilled the air, the
        // boat would outlast the limit of 400 seconds and the checks below would fail.
        for (double waited = 0; !boat.IsSunk && waited < 400; waited += 0.8)
        {
            own.Send(BattlePacket.FloatDive, new FloatDivePacket { PlayerId = own.Id, UnderWater = true });
            _arena.Pass(0.8);
        }

        Assert.Equal(0, own.Take<OxygenDurabilityPacket>(BattlePacket.OxygenDurabilityNotify)[^1].CurrentOxygen);
        Assert.Contains(own.Take<ShipChangedInfo>(BattlePacket.ShipChangedNotify), change => change.Sunk);
        // Nobody else sank her, so the report has to be of the suicide kind.
        Assert.Equal(BattleReportChange.SinkType.suicide, own.Take<BattleReportChange>(BattlePacket.ReportChangeNotify).Single().Type);
    }

    [Fact]
    public void A_submarine_uses_no_air_while_the_server_sleeps_and_goes_on_when_its_clock_is_set_back()
    {
        Fighter own = Fight("Gato");
        PlayerShipData boat = _arena.MatchOf(own.Player)!.People[0].Ship;
        own.Send(BattlePacket.FloatDive, new FloatDivePacket { PlayerId = own.Id, UnderWater = true });
        // First the clock jumps an hour ahead, then an hour back, with the boat under water all
        // the time.
        foreach (int hours in new[] { 1, -1 })
        {
            // Read before the jump, so that air wrongly used for the leap would show in the
            // difference. Both times it must match three seconds of diving, not an hour and not
            // nothing.
            long before = boat.Oxygen;
            _arena.Server.Time.Set(_arena.Server.Time.GetUtcNow().AddHours(hours));
            _arena.Pass(3);
            Assert.InRange(before - boat.Oxygen, 20, 40);
        }
    }

    [Fact]
    public void A_squadron_can_be_shot_down_only_in_the_air_and_is_replaced_from_the_hangar()
    {
        Fighter own = Fight("Essex");
        PlaneObject squadron = own.Ships.Ships.Single(ship => ship.PlayerId == own.Id).Planes[0];
        Seat gunner = _arena
            .MatchOf(own.Player)!
            .Seats.First(seat => seat.Side != own.Own.Seat!.Alliance && seat.Type.ShipType == "carrier");
        PlayerShipData carrier = _arena.MatchOf(own.Player)!.People[0].Ship;
        // The number in the hangar before the loss, to compare with what is left once the squadron
        // has been replaced.
        int spare = carrier.GetPlanesFromGarage(squadron.Type);
        var salvo = new PlaneUnderAttacks();
        salvo.Packets.AddRange(
            Enumerable.Repeat(
                new PlaneUnderAttack
                {
                    AttackType = BattleAttackType.s_antiaircraft_gun,
                    AttackPlayerId = gunner.Id,
                    UnderAttackPlayerId = own.Id,
                    UnderAttackObjectId = squadron.UniqueId,
                    Data = { 0 },
                },
                60
            )
        );
        // The planes are still on deck, so all 60 reports must be ignored. The same salvo counts
        // after the take-off.
        own.Send(BattlePacket.PlaneUnderAttack, salvo);
        Assert.Empty(own.Take(BattlePacket.PlaneDamageNotify));

        own.Send(BattlePacket.PlaneCommand, new PlaneCommand { ObjectId = squadron.UniqueId, Command = PlaneCommandId.TakeOff });
        // Twenty salvos make 1,200 reports, far more than one squadron needs. The surplus must not
        // bring down a second one.
        for (int i = 0; i < 20; i++)
            own.Send(BattlePacket.PlaneUnderAttack, salvo);

        List<PlaneDamagePacket> bursts =
        [
            .. own.Take<PlaneDamagePackets>(BattlePacket.PlaneDamageNotify).SelectMany(batch => batch.Packets),
        ];
        Assert.True(bursts[0].Durability > bursts[1].Durability);
        // Exactly one squadron is lost. With four planes in a team and 20 in the hangar, the
        // bursts add up to four, the gunner is credited with four, and 16 stay in the hangar.
        Assert.Equal((0, carrier.TeamPlanes), (bursts[^1].Durability, bursts.Sum(burst => burst.DestroyedPlanes)));
        Assert.Equal(carrier.TeamPlanes, gunner.Tally[BattleDamageEffect.plane_sink].Count);
        Assert.Equal(spare - carrier.TeamPlanes, carrier.GetPlanesFromGarage(squadron.Type));
    }

    [Fact]
    public void Whoever_flies_a_robots_squadron_does_not_get_her_attacks()
    {
        Fighter own = Fight("Essex");
        // Both sides get the same ship classes, so there are two carriers: the player's and a
        // robot's on the other side.
        List<ShipObject> carriers = own.Ships.Ships.FindAll(ship => ship.Planes.Count > 0);
        Assert.Equal(2, carriers.Count);

        // One client sends both attacks, and the packet names no ship, only the launching
        // squadron. The server has to find the owner by that.
        foreach (ShipObject carrier in carriers)
            own.Send(
                BattlePacket.Attack,
                new BattleAttack
                {
                    Type = BattleAttackType.plane_torpedo,
                    Count = 4,
                    LauncherIds = { carrier.Planes[0].UniqueId },
                }
            );
        own.Sync();

        IEnumerable<Seat> seats = carriers.Select(carrier => _arena.MatchOf(own.Player)!.Seats.Single(seat => seat.Id == carrier.PlayerId));
        // Crediting the sender would give 8 and 0 instead of 4 and 4.
        Assert.Equal([4, 4], seats.Select(seat => seat.Tally.Totals.Attacks));
    }

    [Fact]
    public void A_talent_acts_from_the_start_and_is_published_once()
    {
        TestPlayer player = _arena.Server.LogIn();
        // The talent must be in the store before the match is made.
        _arena.Change(
            player,
            (owner, ship) =>
            {
                PlayerSailor sailor = owner.Get<PlayerSailors>().Sailors.First(held => held.EquippedShipId == ship.Id);
                (sailor.Talent, sailor.Proficiency) = (new SailorTalent { Id = 1, Level = 1 }, 100_000);
            }
        );

        Fighter own = _arena.Fight(Arena.Ladder, player)[0];
        // A hit after the start must not publish the talent again: the Single calls below allow
        // one notice with one effect for the whole fight so far.
        own.Hit(own.Id, own.Enemies[0].Id);

        PlayerBattleEffect effect = own.Take<AutoBattleEffects>(BattlePacket.AutoBattleEffectsNotify).Single().Effects.Single();
        // The value from the invitation serves as the base; the range published with the talent
        // has to exceed it.
        double range = own.Own.BattlePlayerShip!.ShipProperties!.Items.Single(property => property.Id == ShipPropertyId.GunMaxRange).Value;
        Assert.Single(effect.SailorEffects);
        Assert.True(effect.ShipProperties.Last(property => property.ShipProperty == ShipPropertyId.GunMaxRange).CurrentValue > range);
    }

    [Theory]
    [InlineData(Arena.Ladder, true, BattleResult.capture_win)]
    [InlineData(Arena.Sprint, true, BattleResult.capture_win)]
    [InlineData(Arena.Regular, false, BattleResult.even)]
    public void Captures_or_the_clock_end_a_match(long mode, bool captures, BattleResult expected)
    {
        Fighter own = Fight("Iowa", mode);
        Match match = _arena.MatchOf(own.Player)!;
        // Read before the fight goes on, so that the end announced later can be compared with the
        // original plan.
        long planned = match.Schedule!.EndAt;
        if (captures)
        {
            // The alliances are 1 and 2, so 3 minus the own number gives the circle with the other
            // side's number.
            CircleRule circle = match.Field.Rules.Circles.Single(circle => circle.Number == 3 - own.Own.Seat!.Alliance);
            own.SailTo(circle.Place.X, circle.Place.Z);
            own.Send(BattlePacket.CaptureEnter, new CapturePacket { CaptureAreaNumber = circle.Number });
            _arena.Pass(80);
            // One position and one report of entering yield no capture even after 80 seconds. Once
            // the position is reported again, the capture follows in the loop below without a
            // second CaptureEnter.
            Assert.Equal(0, match.Referee.Captures(own.Id));
            own.SailTo(circle.Place.X, circle.Place.Z);
        }

        while (!match.IsOver)
            _arena.Pass(0.2);

        // A capture must end the match before the planned time; without one it runs to the clock
        // and ends even.
        Assert.Equal(captures, own.Take<ChannelItemSchedule>(BattlePacket.EndNotify).Single().EndAt < planned);
        Assert.Equal(expected, _arena.Summary(own).Summarize!.Result);
    }

    private Fighter Fight(string ship, long mode = Arena.Ladder) => _arena.Fight(mode, _arena.Veteran("first", ship))[0];
}
