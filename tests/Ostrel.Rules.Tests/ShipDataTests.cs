/*
 * Checks a ship's properties, its oxygen under water and the statuses that burn, heal or alter it.
 * Most tests put statuses on the target ship, move the battle's clock and call ProcessShipBuffs,
 * which settles what has fallen due and returns a change or null. Nothing happens by the passing
 * of time alone, so the order of adding, passing and processing matters. The ship starts with a
 * durability of 1000, on which the expected numbers rest.
 */
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BuffStatus;

namespace Ostrel.Rules.Tests;

public sealed class ShipDataTests
{
    private readonly TestBattle _battle = new();

    private PlayerShipData Ship => _battle.Them.ShipData;

    [Fact]
    public void A_change_refers_to_the_base_and_can_be_taken_back()
    {
        // Value is left at 0 and only InitialValue is set; the last check on it proves that the
        // ship's changes do not reach the delivered record.
        var delivered = new ShipProperty { Id = MaxVelocity, InitialValue = 200 };
        var record = new BattlePlayerShip { PlayerShip = new PlayerShip(), ShipProperties = new ShipProperties() };
        record.ShipProperties.Items.Add(delivered);
        var ship = new PlayerShipData(_battle.Rules, record, "cruiser", 1);
        Assert.Equal((200, 200), (ship.MaxVelocity, ship.GetObScuredProperty(MaxVelocity)));

        ship.SetProperty(MaxVelocity, 260);
        var tenth = ValueInfo.Ratio(0.1);
        // The tenth is taken of the base 200, not of the present 260: 260 + 20 = 280. Taking it
        // back therefore lands exactly on 260.
        Assert.Equal(280, ship.ChangeProperty(MaxVelocity, tenth, 1));
        Assert.Equal(260, ship.ChangeProperty(MaxVelocity, tenth, -1));
        Assert.Equal(200, ship.ResetProperty(MaxVelocity));
        // This moves the base itself from 200 to 220, so the reset that follows returns 220.
        ship.ChangeInitialVal(MaxVelocity, tenth, 1);
        Assert.Equal((220, 0), (ship.ResetProperty(MaxVelocity), delivered.Value));

        // Changing a property that the ship lacks returns 0 and must not create it.
        Assert.Equal(0, ship.ChangeProperty(HideRate, tenth, 1));
        Assert.False(ship.PropertyExist(HideRate));
    }

    [Fact]
    public void A_submarine_breathes()
    {
        PlayerShipData ship = _battle.Them.With((OxygenCapability, 20), (OxygenConsumption, 10), (OxygenRestoration, 4)).ShipData;
        ship.Oxygen = 20;
        ship.SetUnderWater(true);
        // Five steps of 0.2 seconds must add up to one full second, which uses 10 of the 20 oxygen
        // and costs no durability yet.
        for (int i = 0; i < 5; i++)
        {
            _battle.Pass(0.2);
            ship.UpdateOxygen(out _, out _);
        }
        Assert.Equal((10, 1000), (ship.Oxygen, ship.Durability));

        // The remaining 10 oxygen last one second, and the rest of the time costs 500 durability.
        _battle.Pass(2.5);
        ship.UpdateOxygen(out _, out bool sunk);
        Assert.Equal((0, 500, false), (ship.Oxygen, ship.Durability, sunk));
        ship.SetUnderWater(false);
        // Five seconds at 4 per second refill the 20 exactly.
        _battle.Pass(5);
        ship.UpdateOxygen(out bool full, out _);
        Assert.Equal((20, true), (ship.Oxygen, full));
        ship.SetUnderWater(true);
        // The oxygen lasts two of these nine seconds, and the others use up the 500 durability
        // that were left.
        _battle.Pass(9);
        ship.UpdateOxygen(out _, out sunk);
        Assert.True(sunk);
    }

    /// <summary>Each case puts a second status of a kind on a ship that has one for 10 more seconds.</summary>
    [Theory]
    [InlineData(buff_incr_durability, 1000, 5, 1000, 30, 1, 30)] // equal: the later end counts
    [InlineData(buff_incr_oxygen, 1000, 5, 1000, 8, 1, 18)] // equal: longer by the new length
    [InlineData(buff_incr_oxygen, 1000, 5, 1000, 15, 1, 30)] // more than 20 seconds: twice the new length
    [InlineData(buff_incr_oxygen, 1000, 5, 1000, 6, 1, 16)]
    [InlineData(buff_incr_oxygen, 1000, 5, 2000, 3, 1, 3)] // stronger: it takes the place
    [InlineData(buff_incr_oxygen, 1000, 5, 500, 30, 1, 10)] // weaker: it is refused
    [InlineData(debuff_collision, 1000, 5, 1000, 30, 2, 10)] // both stay
    [InlineData(buff_svr_add_incr_durability, 1000, 5, 2000, 30, 1, 10)] // the first stays
    [InlineData(debuff_magazine_boom, 1000, 5, 2000, 30, 1, 10)] // without rules the first stays, too
    public void Statuses_of_a_kind_pile_up(
        BuffStatus kind,
        double interval,
        double amount,
        double newInterval,
        double newLength,
        int count,
        double secondsLeft
    )
    {
        BuffStatusInfo old = _battle.Status(kind, 10, 0, interval, 1, amount);
        Assert.Same(old, Ship.AddBuffStatus(old));
        // The clock has not moved since the first status, so the time left below comes from the
        // merging rule alone.
        Ship.AddBuffStatus(_battle.Status(kind, newLength, 0, newInterval, 1, amount));
        List<BuffStatusInfo> entries = Ship.HitShipBuffDict[kind];
        Assert.Equal((count, secondsLeft * 1000), (entries.Count, entries[0].ExpiredAt - _battle.Rules.UnixNow));
    }

    [Fact]
    public void A_property_status_changes_the_ship_from_start_to_end_and_a_stronger_one_takes_over()
    {
        _battle.Them.With((TorpedoVelocity, 30));
        ShipChangedInfo first = Ship.ServerAddBuffStatus(_battle.Status(buff_torpedo_velocity, 10, 0, 0, 0.1))!;
        Assert.Equal(33, Assert.Single(first.ChgShipProperty).CurrentValue);
        // The weaker 0.05 changes nothing. The stronger 0.2 replaces the 0.1 rather than adding to
        // it: 30 * 1.2 = 36.
        Ship.ServerAddBuffStatus(_battle.Status(buff_torpedo_velocity, 10, 0, 0, 0.05));
        Assert.Equal(33, Ship.GetProertyValue(TorpedoVelocity));
        Ship.ServerAddBuffStatus(_battle.Status(buff_torpedo_velocity, 10, 0, 0, 0.2));
        Assert.Equal(36, Ship.GetProertyValue(TorpedoVelocity));

        _battle.Pass(10);
        ShipChangedInfo ended = _battle.Them.ProcessShipBuffs([])!;
        // One ended status shows that the refused and the replaced one left no entry behind. The
        // ship still remembers the kind after its end.
        Assert.Equal((30, 1), (Ship.GetProertyValue(TorpedoVelocity), ended.EndBuffStatus.Count));
        Assert.True(Ship.HasHitBuffBefore((long)buff_torpedo_velocity));
        Assert.Null(_battle.Them.ProcessShipBuffs([]));
    }

    [Fact]
    public void A_fire_burns_at_its_interval_catches_up_and_pays_what_it_owes_at_its_end()
    {
        var harmful = new List<BuffStatusInfo>();
        BuffStatusInfo fire = _battle.Status(debuff_fire, 10, 1, 1000, 1, 50);
        Ship.AddBuffStatus(fire);
        _battle.Pass(0.9);
        Assert.Null(_battle.Them.ProcessShipBuffs(harmful));
        Assert.Empty(harmful);
        // Now 3.5 seconds have passed, so the ticks at 1, 2 and 3 seconds are made up together: 3
        // * 50 = 150. The burning is told through the harmful list while the return value stays
        // null.
        _battle.Pass(2.6);
        Assert.Null(_battle.Them.ProcessShipBuffs(harmful));
        Assert.Equal((850, fire, 150), (Ship.Durability, Assert.Single(harmful), fire.Damage));
        // The fire ends at 10 seconds, however late it is processed. Its ten ticks, the one at the
        // end included, cost 500 in total.
        _battle.Pass(60);
        ShipChangedInfo change = _battle.Them.ProcessShipBuffs(harmful)!;
        Assert.Equal((500, 500, false), (Ship.Durability, change.Durability, change.Sunk));
        Assert.Same(fire, Assert.Single(change.EndBuffStatus));
    }

    [Fact]
    public void A_fire_that_sinks_the_ship_is_told_once()
    {
        // With 0 as the second value the 0.6 is a share of the full durability: two ticks of 600
        // exceed 1000. With 1, as in the test above, the amount is in points.
        Ship.AddBuffStatus(_battle.Status(debuff_fire, 10, 1, 1000, 0, 0.6));
        Ship.AddBuffStatus(_battle.Status(debuff_motor_breakdown, 10));
        _battle.Pass(2);
        ShipChangedInfo change = _battle.Them.ProcessShipBuffs([])!;
        Assert.Equal((true, 0, 1), (change.Sunk, change.Durability, change.SinkPlayerBuff!.AtkPlayerId));
        // Sinking clears the unrelated motor breakdown as well.
        Assert.Empty(Ship.HitShipBuffDict);

        // A new fire on the sunk ship must not report a second sinking.
        Ship.AddBuffStatus(_battle.Status(debuff_fire, 10, 1, 1000, 0, 0.6));
        _battle.Pass(2);
        Assert.Null(_battle.Them.ProcessShipBuffs([]));
    }

    [Fact]
    public void What_is_due_with_the_fire_that_sinks_a_ship_neither_raises_her_nor_takes_the_credit()
    {
        // All three statuses fall due at the same moments, so the result depends on processing
        // stopping to count once the fire has sunk the ship.
        Ship.AddBuffStatus(_battle.Status(debuff_fire, 10, 1, 1000, 0, 0.6));
        Ship.AddBuffStatus(_battle.Status(debuff_water_seepage, 10, 1, 1000, 1, 10));
        Ship.AddBuffStatus(_battle.Status(buff_incr_durability, 10, 1, 1000, 1, 50));
        _battle.Pass(2);
        ShipChangedInfo change = _battle.Them.ProcessShipBuffs([])!;
        Assert.Equal((true, 0, debuff_fire), (change.Sunk, Ship.Durability, change.SinkPlayerBuff!.BuffStatus));
    }

    [Fact]
    public void A_status_without_rules_or_values_disturbs_no_other()
    {
        var lines = new List<string>();
        using IDisposable _ = Log.RedirectTo((_, line) => lines.Add(line));
        Ship.AddBuffStatus(_battle.Status(debuff_magazine_boom, 1));
        // It has no values and expired long ago, so it must simply end.
        Ship.AddBuffStatus(new BuffStatusInfo { BuffStatus = debuff_fire, ExpiredAt = 1 });
        Ship.AddBuffStatus(_battle.Status(debuff_water_seepage, 10, 1, 1000, 1, 10));
        _battle.Pass(1);
        Assert.Equal(debuff_fire, Assert.Single(_battle.Them.ProcessShipBuffs([])!.EndBuffStatus).BuffStatus);
        _battle.Them.ProcessShipBuffs([]);
        // Two rounds of processing leave a single log line, and the water seepage still does its
        // one tick of 10.
        Assert.Equal((990, 1), (Ship.Durability, lines.Count));
    }
}
