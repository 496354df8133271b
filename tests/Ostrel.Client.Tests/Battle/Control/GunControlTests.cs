/*
 * Checks how keys, mouse and panel buttons choose, aim and fire the weapons. Hands plays the part
 * of the player: tests that fire mostly aim first, which also waits for loaded mounts, then press
 * or click, and read the outcome from the turrets, the panel's mode, the projectiles in flight or
 * the recorded attacks. A press advances the battle by three frames, so the spacing of presses is
 * part of what is tested. The tests that read attack reports set the static BattleManager.Mode to
 * PVP before they fire.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using AttackMode = Ostrel.Client.Battle.DDControlPanel.AttackMode;

namespace Ostrel.Client.Tests.Battle;

public class GunControlTests
{
    /// <summary>
    /// Looked up at each use, so it belongs to the engine that is current at that moment.
    /// </summary>
    private static DDControlPanel Panel => Engine.Current.Singles.Need<DDControlPanel>();

    [Theory]
    [InlineData(1, false, Key.MouseLeft)]
    [InlineData(3, true, Key.MouseLeft, Key.MouseLeft)]
    [InlineData(3, true, Key.Space)]
    public void A_click_fires_one_turret_at_once_and_a_salvo_is_reported_whole(int turrets, bool isReported, params Key[] keys)
    {
        using var hands = new Hands("Iowa");
        List<LSTurret> guns = hands.Own.Weapons.MainGuns;
        hands.Aim(90, guns);
        BattleManager.Mode = BattleManager.BattleMode.PVP;

        hands.Press(keys);

        Assert.Equal(turrets, guns.Count(static gun => !gun.IsReloadReady()));
        // Two clicks come three frames, 0.05 s, apart and count as a salvo. Its report reads as
        // type, number and launcher ids: nine shells from three turrets.
        Assert.Equal(isReported ? ["gun 9 0,1,2"] : [], Attacks(hands));
    }

    [Fact]
    public void Slow_clicks_fire_turret_after_turret_and_damaged_guns_none()
    {
        using var hands = new Hands("Iowa");
        List<LSTurret> guns = hands.Own.Weapons.MainGuns;
        hands.Aim(90, guns);

        hands.Press(Key.MouseLeft);
        // Makes 24 frames, 0.4 s, from press to press, so the second click fires the next turret
        // instead of a salvo.
        hands.Wait(0.35);
        hands.Press(Key.MouseLeft);
        hands.Damage(BuffStatus.debuff_gun_breakdown, seconds: 5);
        hands.Press(Key.Space);

        Assert.Equal([false, false, true], guns.Select(static gun => gun.IsReloadReady()));
    }

    [Fact]
    public void Number_keys_only_select_and_the_second_click_on_a_button_fires()
    {
        using var hands = new Hands("Fletcher");
        hands.Aim(90, hands.Own.Weapons.TorpedoTubes);
        BattleManager.Mode = BattleManager.BattleMode.PVP;

        hands.Press(Key.Four, Key.Four, Key.Three, Key.Three, Key.One, Key.One);
        // Key One has brought the guns back, so this first click only selects the torpedoes.
        hands.Click("B_Torpedo");
        hands.Aim(90, hands.Own.Weapons.TorpedoTubes);
        Assert.Empty(hands.Reports);

        // One click more than there are launchers: the third may add nothing to the two times five
        // torpedoes.
        for (int i = 0; i < 3; i++)
            hands.Click("B_Torpedo");
        hands.Wait(1.5);

        Assert.Equal(["torpedo 5 0", "torpedo 5 1"], Attacks(hands).Order());
        Assert.Equal(10, FiringRange.Flying<LSTorpedo>().Count);
    }

    [Fact]
    public void Guns_load_the_shells_that_the_panel_shows_and_a_change_costs_a_reload()
    {
        using var hands = new Hands("Baltimore");
        List<LSTurret> guns = hands.Own.Weapons.MainGuns;
        hands.Aim(90, guns);

        hands.Press(Key.Two);
        // Aim has waited for loaded guns, so a gun that is not ready further down is reloading
        // because of the change. Here they are still ready.
        Assert.All(guns, static gun => Assert.Equal((false, true), (gun.HE, gun.IsReloadReady())));

        hands.Press(Key.One);
        Assert.All(guns, static gun => Assert.Equal((true, false), (gun.HE, gun.IsReloadReady())));
    }

    [Fact]
    public void Depth_charges_leave_every_rack_and_cannot_be_chosen_once_they_are_gone()
    {
        using var hands = new Hands("Fletcher");
        List<LSTurret> racks = hands.Own.Weapons.DepthChargeRacks;
        // With one charge in each rack a single shot empties them all, so the later Four is
        // refused and the mode stays at B_Fire.
        racks.ForEach(static rack => rack.AmmunitionCount = 1);
        hands.Aim(0, racks);

        hands.Press(Key.Four, Key.MouseLeft);
        Assert.Equal(racks.Count, FiringRange.Flying<LSDepthCharge>().Count);

        hands.Press(Key.Two, Key.Four);
        Assert.Equal(AttackMode.B_Fire, Panel.Mode);
    }

    [Fact]
    public void The_telescope_takes_the_guns_off_the_lock_and_tightens_their_spread()
    {
        using var hands = new Hands("Fletcher", new SkirmishShip("Iowa", Lookout.At(10, 100)));
        LSTurret gun = hands.Own.Weapons.MainGuns[0];
        float spread = gun.Accuracy;
        // Torpedoes are chosen first, to show that the telescope itself brings back the guns.
        hands.Press(Key.Three);
        hands.Battle.PlayUntil(() => gun.GetTarget() == hands.Battle.Enemy.Node);

        hands.Press(Key.MouseRight);
        Assert.Equal((AttackMode.B_Fire, hands.Own.Radar.aimTarget, spread * 0.8f), (Panel.Mode, gun.GetTarget(), gun.Accuracy));
        hands.Own.Node.SendDown("OnShipPropertyChanged");
        // A recalculation of the ship's properties must neither drop the factor nor apply it
        // twice, which would give 0.64.
        Assert.Equal(spread * 0.8f, gun.Accuracy);

        hands.Press(Key.LeftShift);
        hands.Battle.PlayUntil(() => gun.GetTarget() == hands.Battle.Enemy.Node, seconds: 1);
        // With the telescope closed and the lock back, the spread is 1.2 times the value read at
        // the start, not that value itself.
        Assert.Equal(spread * 1.2f, gun.Accuracy);
    }

    [Fact]
    public void Opening_the_telescope_clicks_once()
    {
        using var hands = new Hands("Fletcher");
        // Put in after the battle has started, so that earlier sounds are not counted.
        var ears = new Ears();
        (hands.Battle.Engine.Sound.Output, hands.Battle.Engine.Ui.ClickSound) = (ears, "Click");
        hands.Click("B_Sniper");
        Assert.Equal(1, ears.Heard.Count(static clip => clip == "Click"));
    }

    [Fact]
    public void A_ship_that_comes_back_after_a_lost_link_still_has_the_weapon_that_was_chosen()
    {
        using var hands = new Hands("Fletcher");
        hands.Press(Key.Three);
        // Hands the ship to runner 99 and then back to her own player. The press of One afterwards
        // shows that the panel still governs the radar.
        foreach (long runner in (long[])[99, hands.Own.playerId])
        {
            hands.Battle.Manager.SetShipController(hands.Own.playerId, runner);
            hands.Wait(0.1);
        }
        Assert.Equal((AttackMode.B_Torpedo, true), (Panel.Mode, hands.Own.Radar.IsTorpedoMode));

        hands.Press(Key.One);
        Assert.Equal((AttackMode.B_Fire, false), (Panel.Mode, hands.Own.Radar.IsTorpedoMode));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void Secondary_guns_fire_by_themselves_but_not_at_a_dived_boat(int depth, bool fires)
    {
        using var hands = new Hands("Iowa", new SkirmishShip("Gato", Lookout.At(90, 40)));
        GameShip boat = hands.Battle.Enemy;
        // Keeps the guns silent for the 12 s in which the boat may dive; otherwise they could fire
        // while she is still up. The hold is released with the same object that set it.
        hands.Own.HoldFire(this);
        TestBattle.TakeHelm(boat).Depth = depth;
        hands.Wait(12);

        hands.Own.HoldFire(this, isHeld: false);
        hands.Wait(25);

        Assert.Equal(fires, hands.Own.Weapons.SecondaryGuns.Exists(static gun => gun.AmmunitionCount < gun.DefaultAmmunitionCount));
    }

    [Fact]
    public void Torpedoes_fired_along_the_lead_lane_hit_a_crossing_ship()
    {
        using var hands = new Hands("Fletcher", new SkirmishShip("Baltimore", new Vector3(80, 0, -90)));
        GameShip enemy = hands.Battle.Enemy;
        LSTurret tubes = hands.Own.Weapons.TorpedoTubes[0];
        TestBattle.TakeHelm(enemy).Stall = 2;
        hands.Press(Key.Three);
        hands.Battle.PlayUntil(() => enemy.Node.Position.Z > -45);
        for (int i = 0; i < 30; i++)
        {
            // The lead is worked out anew every 0.1 s for 3 s, because the target sails on and the
            // tubes have to follow.
            hands.Battle.TurnViewTo(TorpedoRange.LeadYaw(tubes.Node.Position, enemy, tubes.ProjectileSpeed));
            hands.Wait(0.1);
        }

        hands.Press(Key.MouseLeft);

        hands.Battle.PlayUntil(() => enemy.DurabilityRate < 1, seconds: 40);
    }

    internal static IEnumerable<string> Attacks(Hands hands) =>
        hands.Reports.OfType<BattleAttack>().Select(static a => $"{a.Type} {a.Count} {string.Join(',', a.LauncherIds)}");

    [Fact]
    public void Auto_aim_is_switched_in_the_middle_of_a_battle()
    {
        using var hands = new Hands("Fletcher", new SkirmishShip("Iowa", new Vector3(0, 0, 150)));
        LSTurret gun = hands.Own.Weapons.MainGuns[0];
        hands.Battle.PlayUntil(() => gun.GetTarget() == hands.Battle.Enemy.Node);

        PlayerSettings.AutoAim = false;
        // No frame is played after the setting changes, so the turret has to get its new target at
        // once.
        Assert.Same(hands.Own.Radar.aimTarget, gun.GetTarget());
        Assert.False(GameCameraController.Instance!.IsAutoAim());

        PlayerSettings.AutoAim = true;
        Assert.Same(hands.Battle.Enemy.Node, gun.GetTarget());
    }
}
