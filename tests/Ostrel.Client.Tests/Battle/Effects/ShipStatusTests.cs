/*
 * Checks what status effects, smoke and sinking do to a ship: her durability, her freedom to move,
 * her visibility and her looks. Give puts a status on a ship the way the tests need it, battle
 * time is played, and the ship or her nodes are read. Drawing is switched on in the constructor,
 * before any effect starts. Times of statuses are in milliseconds of the server clock, while Play
 * takes seconds.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests;

public sealed class ShipStatusTests : IDisposable
{
    private readonly TestBattle _battle = new("Fletcher", new SkirmishShip("Iowa", new Vector3(0, 0, 200)));

    public ShipStatusTests() => _battle.Engine.Graphics.IsDrawn = true;

    private GameShip Own => _battle.Own;

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void A_fire_that_ends_leaves_the_others_burning()
    {
        // The first value picks the place of the fire, here fire0 and below fire2. After three
        // seconds in all, only the longer one is left.
        Give(Own, BuffStatus.debuff_fire, seconds: 2, 0, 1000, 1, 10);
        BuffStatusInfo longer = Give(Own, BuffStatus.debuff_fire, seconds: 30, 2, 1000, 1, 10);
        _battle.Play(0.5);
        Assert.Equal(["fire0", "fire2"], Burning(Own));

        _battle.Play(2.5);
        Assert.Equal(["fire2"], Burning(Own));

        _battle.Manager.RemoveBuffs(Own.playerId, [longer]);
        _battle.Play(0.1);
        Assert.Empty(Burning(Own));
    }

    [Fact]
    public void The_smoke_of_a_hidden_ship_does_not_betray_her()
    {
        GameShip enemy = _battle.Enemy;
        Give(enemy, BuffStatus.debuff_fire, seconds: 30, 1, 1000, 1, 10);
        // She is shown first to prove that there is smoke at all; otherwise the check after hiding
        // her would pass on nothing.
        enemy.View.IsHidden = false;
        _battle.Play(0.5);
        Assert.Contains(enemy.Node.AllBelow<Particles>(), p => p.IsAlive);

        enemy.View.IsHidden = true;
        _battle.Play(0.1);
        Assert.DoesNotContain(enemy.Node.AllBelow<Particles>(), p => p.IsAlive);
    }

    [Fact]
    public void A_ship_that_sinks_out_of_sight_shows_in_her_own_explosion()
    {
        GameShip enemy = _battle.Enemy;
        enemy.Visible = false;
        // Holds at once, without a frame played, and so does the reverse after the sinking.
        Assert.True(enemy.View.IsHidden);
        _battle.Manager.OnPVEShipSunk(enemy.playerId);
        Assert.False(enemy.View.IsHidden);
    }

    [Fact]
    public void A_motor_breakdown_stops_the_ship_while_it_lasts_and_frees_her_from_nobody_else()
    {
        Give(Own, BuffStatus.debuff_motor_breakdown, seconds: 1, 0);
        Assert.True(Own.stopMove);
        // The test itself becomes a second holder. When the breakdown ends after a second she must
        // stay stopped until this hold is released too.
        Own.HoldMove(this);
        _battle.Play(1.5);
        Assert.True(Own.stopMove);
        Own.HoldMove(this, isHeld: false);
        Assert.False(Own.stopMove);
    }

    [Theory]
    [InlineData(BuffStatus.debuff_fire, -25)]
    [InlineData(BuffStatus.buff_incr_durability, 24)]
    public void Two_due_triggers_are_played_forward_once(BuffStatus kind, long change)
    {
        // The 100 points taken off leave room for the repair to add to; the value after the loss
        // is the one compared.
        long before = Own.ShipData!.Durability -= 100;
        // With 1000 ms between triggers, those of 1500 and 500 ms ago are due and the next comes
        // in 500. Twice 12.7 is 25.4: the fire takes 25 in all, while the repair adds 24, twice
        // 12.
        Give(Own, kind, seconds: 30, 0, 1000, 1, 12.7).TriggerAt = OnlineManager.ServerNowTimestamp - 1500;

        Own.Node.Need<BuffController>().Process();
        // Nothing is due any more, so a second pass right away must not change the durability
        // again.
        Own.Node.Need<BuffController>().Process();

        Assert.Equal(before + change, Own.ShipData.Durability);
    }

    [Fact]
    public void A_fire_reports_all_that_it_burns()
    {
        long before = Own.ShipData!.Durability,
            reported = 0;
        Own.StatusDamaged.Add(damage => reported += damage.Amount);
        // The first trigger comes after one second and the fire ends after 3.5, so the five
        // seconds played cover its whole life.
        Give(Own, BuffStatus.debuff_fire, seconds: 3.5, 0, 1000, 1, 10).TriggerAt = OnlineManager.ServerNowTimestamp + 1000;
        _battle.Play(5);
        // Without this, a fire that burned and reported nothing would pass as well.
        Assert.True(reported > 0);
        Assert.Equal(before - Own.ShipData.Durability, reported);
    }

    /// <summary>
    /// The edge of the smoke lies between 14.9 and 15.1 from its middle. An enemy at 29 spoils the
    /// cover even in the very middle.
    /// </summary>
    [Theory]
    [InlineData(14.9f, 200, true)]
    [InlineData(15.1f, 200, false)]
    [InlineData(0, 29, false)]
    public void Smoke_hides_a_ship_within_it_unless_an_enemy_is_near(float fromSmoke, float fromEnemy, bool isHidden)
    {
        float plain = Own.hideRate;
        BattleSmoke smoke = BattleSmoke.Show(Own)!;
        smoke.Node.Position = new Vector3(fromSmoke, 0, 0);
        _battle.Enemy.Body.Teleport(new Vector3(0, 0, fromEnemy), Quaternion.Identity);
        // The smoke lasts one second: it still covers her at 0.5 and is gone at 1.5, when her own
        // hide rate must be back.
        smoke.StartRecord(1);
        _battle.Play(0.5);
        Assert.Equal(isHidden ? 1 : plain, Own.hideRate);

        _battle.Play(1);
        Assert.Equal((plain, false), (Own.hideRate, Own.InSmoke));
    }

    [Fact]
    public void A_ship_stays_hidden_when_one_of_two_smoke_screens_ends()
    {
        _battle.Enemy.Body.Teleport(new Vector3(0, 0, 100), Quaternion.Identity);
        BattleSmoke first = BattleSmoke.Show(Own)!,
            second = BattleSmoke.Show(Own)!;
        first.StartRecord(30);
        second.StartRecord(30);
        _battle.Play(0.5);

        Assert.True(Own.Lighten);

        first.DestoryBattleSmlke();
        // Her Lighten state was still on half a second after the smoke went up. It must go out by
        // now, though one of the two screens has ended.
        _battle.Play(1.5);
        Assert.Equal((1, false), (Own.hideRate, Own.Lighten));

        // Firing shows her in spite of the second screen, but only for a time: 6.5 seconds later
        // the smoke hides her again.
        Own.RevealByGunfire();
        _battle.Play(0.5);
        Assert.True(Own.Lighten);
        _battle.Play(6);
        Assert.False(Own.Lighten);
    }

    [Fact]
    public void A_ship_is_scorched_below_half_her_durability_and_goes_down_burning()
    {
        GameShip enemy = _battle.Enemy;
        ShipDecal paint = enemy.Node.Need<ShipDecal>();
        // The smallest whole number not below half: of 101 it is 51, which leaves her paint clean,
        // and 50 scorches it.
        enemy.ShipData!.Durability = (long)Math.Ceiling(enemy.durability / 2);
        _battle.Play(0.1);
        Assert.Equal("Default", paint.PatternTextureName);
        enemy.ShipData.Durability--;
        _battle.Play(0.1);
        Assert.Equal("Default_Damaged", paint.PatternTextureName);

        _battle.Manager.OnPVEShipSunk(enemy.playerId);
        Assert.Equal("Default_Destroyed", paint.PatternTextureName);
        Assert.Equal(enemy.Model.FirePoints.Length, enemy.Node.Need<ShipAnimator>().GetFireNum());
        // The fires of the wreck must also go out again.
        _battle.PlayUntil(() => !enemy.Node.Need<ShipAnimator>().OnFire, seconds: 25);
    }

    /// <summary>
    /// Names the points under Dummy whose Fire child is active. It is lazy, so it shows the state
    /// at the moment of the assertion.
    /// </summary>
    private static IEnumerable<string> Burning(GameShip ship) =>
        ship.Node.Descendant("Dummy")!.Children.Where(point => point.Child("Fire") is { Active: true }).Select(point => point.Name);

    /// <summary>
    /// Needs at least one value: the first goes into Data[0], the rest are passed on to NewStatus.
    /// </summary>
    private BuffStatusInfo Give(GameShip ship, BuffStatus kind, double seconds, params double[] values)
    {
        PlayerBattleData cause = _battle.Manager.GetPlayerBattleData(ship.playerId)!;
        long end = OnlineManager.ServerNowTimestamp + (long)(seconds * 1000);
        BuffStatusInfo status = _battle.Manager.Rules.Buffs.NewStatus(kind, cause, end, 0, values.AsSpan(1));
        status.Data[0] = values[0];
        // The status handed back by the ship's data is the one passed on and returned, so that
        // callers who set TriggerAt or remove it work on that one.
        status = ship.ShipData!.AddBuffStatus(status)!;
        _battle.Manager.AddBuffs(ship.playerId, [status]);
        return status;
    }
}
