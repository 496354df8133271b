/*
 * Works out each frame which end of the submarine faces the aim point, and passes that to the
 * range display, the crosshair and the panel. A press reaches On_ButtonClicked through the panel's
 * signal, and a tube fires only if the FaceDirection kept from the last such frame matches its
 * end. Each shot goes through Fire, which also sends the attack report. The panel is looked up in
 * OnFrame until it exists, so calls to it elsewhere allow for null.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The player's fire control on a submarine: finds the end that faces the aim point, and fires one tube or a mine a press.</summary>
public sealed class SSFireController() : ShipControl(ShipDriver.Player)
{
    /// <summary>Degrees to either side of bow or stern within which the tubes fire.</summary>
    public const float FiringAngle = 30;

    /// <summary>
    /// Length of the animation on a torpedo button after a shot. The reload time is shown apart
    /// from it, through UpdateRestTime.
    /// </summary>
    private const float ShotFlashSeconds = 1;

    private SSControlPanel? _panel;
    private SSTorpedoRange? _range;
    private SSCrosshair? _crosshair;

    public SSFaceDirection FaceDirection { get; private set; } = SSFaceDirection.Unknown;

    public List<LSTurret> frontTorpedos => Ship.Weapons.BowTubes;

    public List<LSTurret> backTorpedos => Ship.Weapons.SternTubes;

    public LSTurret? mine => Ship.Weapons.MineLayers.FirstOrDefault();

    /// <summary>Torpedoes run at the depth of a locked submarine, at the surface for any other lock, else at that of the aim point.</summary>
    private float TargetDepth =>
        MathF.Min(
            0,
            Ship.Radar.lockTarget switch
            {
                { ShipType: GameShip.GameShipType.Submarine } boat => boat.Node.Position.Y,
                not null => 0,
                null => Ship.Radar.aimTarget?.Position.Y ?? 0,
            }
        );

    public void On_ButtonClicked(string buttonName)
    {
        if (!IsShown || Ship.stopFire)
            return;
        // Launchers are numbered through the bow tubes and on into the stern tubes: with four at
        // the bow, the second stern tube is launcher 5.
        bool hasFired = buttonName switch
        {
            SSControlPanel.BowButton => FireTube(frontTorpedos, SSFaceDirection.Front, firstLauncher: 0),
            SSControlPanel.SternButton => FireTube(backTorpedos, SSFaceDirection.Back, firstLauncher: frontTorpedos.Count),
            SSControlPanel.MineButton => Fire(mine?.CanFire() == true ? mine : null, launcher: 0),
            _ => false,
        };
        if (hasFired)
            _panel?.PlayCircle(buttonName);
    }

    protected override void OnStarted()
    {
        this.Observe(SSControlPanel.On_AttackButtonClicked, On_ButtonClicked);
        _range = new Node(nameof(SSTorpedoRange)).Add<SSTorpedoRange>();
        _range.SetTorpedoTurret(frontTorpedos.FirstOrDefault(), backTorpedos.FirstOrDefault());
        AtEnd(_range.Node.Destroy);
        _crosshair = GameScene.Instance?.CrosshairMgr.EnableSSCrosshair();
    }

    protected override void OnHidden() => _range?.Direction = SSFaceDirection.Unknown;

    protected override void OnFrame()
    {
        if (_panel is null && Engine.Singles.Get<SSControlPanel>() is { } panel)
        {
            // Mines are drawn once here and then only when a layer fires or reloads, unlike the
            // tubes, which are refreshed in OnFrame.
            _panel = panel;
            panel.MineLayer.Node.Active = mine is not null;
            ShowMines();
        }
        // Without an aim point FaceDirection keeps its last value, and the tube buttons and
        // crosshair are left as they were.
        if (Ship.Radar.aimTarget is not { Position: var aim })
            return;
        FaceDirection = CheckDirection(aim);
        _range!.Direction = _panel is { IsShown: true } ? FaceDirection : SSFaceDirection.Unknown;
        ShowTubes();
        // The tube nearest to ready counts: progress of 0.4 and 0.9 shows 0.9.
        float loaded = 0;
        foreach (LSTurret tube in FaceDirection == SSFaceDirection.Back ? backTorpedos : frontTorpedos)
            loaded = MathF.Max(loaded, tube.ReloadProgressValue);
        _crosshair?.SetWorldPosition(aim with { Y = TargetDepth }, loaded, FaceDirection != SSFaceDirection.Unknown);
    }

    private static bool HasLoaded(List<LSTurret> tubes) => tubes.Exists(static tube => tube.IsReloadReady());

    private static float RestTime(List<LSTurret> tubes)
    {
        // An end without tubes must give 0, or the label would get float.MaxValue. Rests of 12 and
        // 5 seconds give 5.
        float least = tubes.Count > 0 ? float.MaxValue : 0;
        foreach (LSTurret tube in tubes)
            least = MathF.Min(least, tube.RestReloadTime);
        return least;
    }

    private static bool Fire(LSTurret? mount, int launcher)
    {
        if (mount is null)
            return false;
        mount.Fire();
        AttackReport.Send(mount, mount.WeaponsCount, [launcher]);
        return true;
    }

    private bool FireTube(List<LSTurret> tubes, SSFaceDirection facing, int firstLauncher)
    {
        if (Ship.IsTorpedoDamaged)
        {
            BattleFeedbackMgr.Instance.Feedback(BattleFeedbackMgr.Trigger.IsTorpedoDamaged);
            return false;
        }
        // FrontOutRange and BackOutRange don't match either, so beyond FiringAngle the press does
        // nothing.
        if (FaceDirection != facing || tubes.Find(MountReadiness.CanFire) is not { } tube)
            return false;
        // Set at every shot, as the lock or aim point may have changed. An aim point at height 12
        // gives 0, one at -20 gives -20.
        tube.TargetDepth = TargetDepth;
        return Fire(tube, firstLauncher + tubes.IndexOf(tube));
    }

    private SSFaceDirection CheckDirection(Vector3 aim)
    {
        // The bow is tried first: 20 degrees off it is Front, 60 is FrontOutRange, and beyond 90
        // the stern is measured instead.
        if (frontTorpedos is [var bow, ..] && Off(bow, Ship.Node.Forward) is <= 90 and var offBow)
            return offBow <= FiringAngle ? SSFaceDirection.Front : SSFaceDirection.FrontOutRange;
        if (backTorpedos is not [var stern, ..])
            return SSFaceDirection.Unknown;
        // An aim point can lie more than 90 degrees off both ends, for example close abeam between
        // the bow and stern tubes. The last direction then stands.
        return Off(stern, -Ship.Node.Forward) switch
        {
            <= FiringAngle => SSFaceDirection.Back,
            <= 90 => SSFaceDirection.BackOutRange,
            _ => FaceDirection,
        };

        // Heights are dropped, so the depth of the boat or the target doesn't widen the angle.
        float Off(LSTurret tube, Vector3 axis) => Angles.Between(axis with { Y = 0 }, (aim - tube.Node.Position) with { Y = 0 });
    }

    private void ShowTubes()
    {
        if (_panel is null)
            return;
        // While the direction is unknown, the button shown last stays.
        if (FaceDirection != SSFaceDirection.Unknown)
            _panel.OnCameraDirChanged(FaceDirection is SSFaceDirection.Front or SSFaceDirection.FrontOutRange);
        _panel.UpdateWeaponFireStatus(
            FaceDirection == SSFaceDirection.Front && HasLoaded(frontTorpedos),
            FaceDirection == SSFaceDirection.Back && HasLoaded(backTorpedos)
        );
        _panel.UpdateRestTime(RestTime(frontTorpedos), RestTime(backTorpedos));
    }

    private void ShowMines()
    {
        if (mine is not { } layer)
            return;
        // The animation wants the time passed, not the time left: a FiringRate of 30 with 12 to go
        // gives 18.
        _panel?.ShowMineCD(layer.FiringRate, layer.FiringRate - layer.RestShortReloadTime, layer.AmmunitionCount);
        _panel?.SetMineButtonEnabled(layer.AmmunitionCount > 0);
    }

    private void OnTargetCreated(Node aimPoint)
    {
        foreach (LSTurret tube in Ship.Weapons.TorpedoTubes)
            tube.SetTarget(aimPoint);
    }

    private void On_TurretFire(Node turret)
    {
        // A mine layer redraws its count and reload, while a tube only starts the short animation
        // on the button of its end.
        LSTurret mount = turret.Need<LSTurret>();
        if (mount == mine)
            ShowMines();
        else if (frontTorpedos.Contains(mount))
            _panel?.ShowFrontTorpedoCD(ShotFlashSeconds, 0, 0);
        else if (backTorpedos.Contains(mount))
            _panel?.ShowBackTorpedoCD(ShotFlashSeconds, 0, 0);
    }

    private void On_TurretReloaded(Node turret)
    {
        // Tubes need nothing here, because ShowTubes reads their reload state itself.
        if (turret == mine?.Node)
            ShowMines();
    }
}
