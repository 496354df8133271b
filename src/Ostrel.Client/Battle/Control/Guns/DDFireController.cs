/*
 * Turns the panel's fire requests into shots of the player's ship, and reports weapon readiness
 * back to the panel. On_ButtonClicked picks the method for guns, torpedoes or depth charges;
 * salvos go through FireGroup, which reports them as one attack. OnFrame binds the panel once it
 * exists, then chooses the tubes, syncs the aim and refreshes the buttons. The panel may be
 * missing at any time, so every use of it allows for null.
 */
using Keel;
using AttackMode = Ostrel.Client.Battle.DDControlPanel.AttackMode;
using Kind = Ostrel.Client.Battle.LSTurret.Projectile_Type;
using Trigger = Ostrel.Client.Battle.BattleFeedbackMgr.Trigger;

namespace Ostrel.Client.Battle;

/// <summary>The player's fire control on a gun ship: fires what the panel asks for, and shows the panel how the weapons stand.</summary>
public sealed partial class DDFireController() : ShipControl(ShipDriver.Player)
{
    private const double DoubleClickSeconds = 0.3;
    private const float ShakeSeconds = 0.2f,
        ShotFlashSeconds = 1;

    private DDControlPanel? _panel;
    /// <summary>
    /// The gun of the last single click and its real time; cleared by a salvo, so that a third
    /// quick click starts over.
    /// </summary>
    private (LSTurret? Gun, double At) _singleShot;

    /// <summary>The tubes that fire next.</summary>
    public LSTurret? CurrentTorpedoTurret { get; private set; }

    private ShipWeapons Weapons => Ship.Weapons;

    public List<LSTurret> GetBulletTurrets() => Weapons.MainGuns;

    public void On_ButtonClicked(string buttonName)
    {
        // The end of the battle is asked only in PVP mode, since && binds tighter than ||.
        if (!IsShown || Ship.stopFire || BattleManager.Mode == BattleManager.BattleMode.PVP && Ship.Battle.IsBattleEnd)
            return;
        switch (buttonName)
        {
            case nameof(AttackMode.B_Fire):
                FireGuns();
                break;
            case nameof(AttackMode.B_Torpedo):
                FireTorpedoes();
                break;
            case nameof(AttackMode.B_Depthcharge):
                DropDepthCharges();
                break;
        }
    }

    /// <summary>The guns unload and start their reload anew.</summary>
    public void OnHEAPModeChanged(bool isHE)
    {
        if (!IsShown)
            return;
        foreach (LSTurret gun in Weapons.MainGuns)
        {
            gun.HE = isHE;
            // Changing shells costs a short reload, even for a gun that was loaded.
            gun.UnsafeLetTurretInShortReload();
        }
        _panel?.ShowCDAnimation(Kind.Bullet, ShotFlashSeconds, 0, 0);
    }

    protected override void OnStarted()
    {
        this.Observe(DDControlPanel.On_AttackButtonClicked, On_ButtonClicked);
        this.Observe(DDControlPanel.On_HEAPModeChange, OnHEAPModeChanged);
        this.Observe(SniperTopics.ModeChanged, args => OnSinperModeChange((bool)args[0]!));
        // Makes the ship's shells ready ahead of the first shot.
        if (HWManager.isConnected)
            BulletDepot.Instance.PrecreatedBullets(Ship);
    }

    /// <summary>The panel is bound anew when the player gets the ship back from a robot.</summary>
    protected override void OnHidden() => _panel = null;

    protected override void OnFrame()
    {
        // Asked in each frame until a panel exists, because it may appear after this controller or
        // be replaced while the ship is away.
        if (_panel is null && Engine.Singles.Get<DDControlPanel>() is { } panel)
            Bind(panel);
        ChooseTubes();
        SyncAimPoint();
        ShowReadiness(Kind.Bullet);
        ShowReadiness(Kind.Torpedo);
        ShowReadiness(Kind.DepthCharge);
    }

    private static void Feedback(Trigger trigger) => BattleFeedbackMgr.Instance.Feedback(trigger);

    private void Bind(DDControlPanel panel)
    {
        _panel = panel;
        panel.Reset(Weapons.TorpedoTubes.Count > 0, Weapons.DepthChargeRacks.Count > 0);
        // Takes over the panel's shell type without unloading, unlike OnHEAPModeChanged.
        foreach (LSTurret gun in Weapons.MainGuns)
            gun.HE = panel.isHE;
        // With no time to run, this only brings the count up to date, and with it the panel's
        // knowledge of whether any charges are left.
        if (Weapons.DepthChargeRacks is [var rack, ..])
            panel.ShowCDAnimation(Kind.DepthCharge, 0, 0, rack.AmmunitionCount);
    }

    /// <summary>A click fires one gun at once; a second click soon after makes it a salvo.</summary>
    private void FireGuns()
    {
        if (Ship.IsGunDamaged)
        {
            Feedback(Trigger.IsGunDamaged);
            return;
        }
        List<LSTurret> guns = Weapons.MainGuns;
        // A click at 10.0 s fires one gun; one at 10.2 s finds it as the opener and fires a salvo,
        // while one at 10.4 s is a new single shot.
        LSTurret? opener = Engine.Time.RealNow - _singleShot.At < DoubleClickSeconds ? _singleShot.Gun : null,
            next = guns.Find(MountReadiness.CanFire);
        if (opener is null && next is null)
        {
            // The hint to turn the guns is only for when none is on target; if one is, the sound
            // alone says that it is not ready.
            if (!guns.Exists(static gun => gun.IsTargetLocked()))
                Feedback(Trigger.MainGunTurnTo);
            GameSoundManager.Instance.PlayBattleSFX("not_ready");
            return;
        }
        if (opener is null && _panel?.WantsSalvo != true)
        {
            // Cannot be null: without an opener, the check above has returned if no gun can fire.
            next!.Fire();
            _singleShot = (next, Engine.Time.RealNow);
        }
        else
        {
            _singleShot = default;
            // The opener has fired already but still counts in the salvo's report.
            FireGroup(guns, gun => gun == opener || gun.CanFire());
            if (!_isSniper)
                GameCameraController.Instance?.ShakeCamera(ShakeSeconds);
        }
        if (BattleManager.IsMatch)
            Ship.RevealByGunfire();
        _panel?.PlayCircle(AttackMode.B_Fire);
    }

    private void FireTorpedoes()
    {
        // The reasons for a refusal are tried in this order: damage, reload, then the angle.
        // Without any current tubes the group is empty, so the last one answers.
        if (Ship.IsTorpedoDamaged)
            Feedback(Trigger.IsTorpedoDamaged);
        else if (CurrentTorpedoTurret?.IsReloadReady() == false)
        {
            Feedback(Trigger.WeaponsAreCooling);
            BattleInfoManager.Instance?.AddInfo("BattleInfoTorpedoInCD");
        }
        else if (FireGroup(Weapons.TorpedoTubes, tubes => tubes == CurrentTorpedoTurret && tubes.CanFire()))
            _panel?.PlayCircle(AttackMode.B_Torpedo);
        else
            Feedback(Trigger.TorpedoFiringAngle);
    }

    private void DropDepthCharges()
    {
        if (Ship.IsDepthChargeDamaged)
        {
            Feedback(Trigger.IsDepthChargeDamaged);
            return;
        }
        FireGroup(Weapons.DepthChargeRacks, MountReadiness.CanFire);
        _panel?.PlayCircle(AttackMode.B_Depthcharge);
    }

    /// <summary>Reports the mounts that take part as one attack, and fires those that have not yet. False if none takes part.</summary>
    private static bool FireGroup(List<LSTurret> group, Func<LSTurret, bool> takesPart)
    {
        // Copied to a list before anything fires, because a shot changes CanFire and a lazy query
        // would then give different mounts.
        List<LSTurret> salvo = [.. group.Where(takesPart)];
        if (salvo.Count == 0)
            return false;
        // Counts barrels, not mounts: two mounts of three make 6. The launchers are given by their
        // index in the whole group, so the order of that list matters.
        AttackReport.Send(salvo[0], salvo.Sum(static mount => mount.WeaponsCount), salvo.Select(mount => group.IndexOf(mount)));
        // Tested again to skip the opener, which is still reloading from its own shot.
        foreach (LSTurret mount in salvo.Where(MountReadiness.CanFire))
            mount.Fire();
        return true;
    }

    /// <summary>Keeps the current tubes while they bear and are loaded; else prefers others that are both, then any that bear.</summary>
    private void ChooseTubes()
    {
        if (Weapons.TorpedoTubes is not [var first, ..] all)
            return;
        LSTurret chosen = CurrentTorpedoTurret ?? first;
        // First a bearing, then a load. If A does not bear, B bears but reloads and C does both,
        // this step takes B and the next one C; if C does not bear either, B stays.
        if (!chosen.IsInTargetSector())
            chosen = all.Find(static tubes => tubes.IsInTargetSector()) ?? chosen;
        if (!chosen.IsReloadReady())
            chosen = all.Find(static tubes => tubes.IsInTargetSector() && tubes.IsReloadReady()) ?? chosen;
        CurrentTorpedoTurret = chosen;
        // Repeated each frame in torpedo mode, so the camera follows when the choice changes.
        if (_panel?.Mode == AttackMode.B_Torpedo)
            GameCameraController.Instance?.SetTorpedoTurretPivot(chosen.Node);
    }

    private void ShowReadiness(Kind weapon)
    {
        // One ready mount makes the button ready, and the shortest wait is shown. A ship without
        // this weapon gives false and 0.
        bool isReady = false;
        float? restTime = null;
        foreach (LSTurret mount in Weapons.Group(weapon))
        {
            // Tubes are judged by sector and reload, the same tests by which ChooseTubes picks
            // them.
            isReady |= weapon == Kind.Torpedo ? mount.IsReloadReady() && mount.IsInTargetSector() : mount.CanFire();
            restTime = MathF.Min(restTime ?? float.MaxValue, weapon == Kind.Bullet ? mount.RestShortReloadTime : mount.RestReloadTime);
        }
        _panel?.SetWeaponFireStatus(weapon, isReady, restTime ?? 0);
    }

    private void On_TurretFire(Node turret)
    {
        // Secondary guns have no button, so their shots must not start the animation of the main
        // guns.
        if (turret.Need<LSTurret>() is { IsSecondary: false, ProjectileType: Kind.Bullet or Kind.Torpedo or Kind.DepthCharge } mount)
            _panel?.ShowCDAnimation(mount.ProjectileType, ShotFlashSeconds, 0, mount.AmmunitionCount);
    }

    private void On_TurretReloaded(Node turret)
    {
        if (!IsShown)
            return;
        LSTurret mount = turret.Need<LSTurret>();
        // Shows the new count, which also lets the player choose depth charges again after they
        // had run out.
        if (mount.ProjectileType == Kind.DepthCharge)
            _panel?.ShowCDAnimation(Kind.DepthCharge, 0, 0, mount.AmmunitionCount);
        else if (mount.ProjectileType == Kind.Torpedo && Weapons.TorpedoTubes.TrueForAll(static tubes => tubes.IsReloadReady()))
            GameSoundManager.Instance.PlayUISFX("Sounds/UI/Reload");
    }
}
