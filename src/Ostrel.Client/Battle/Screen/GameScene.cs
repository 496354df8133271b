/*
 * Switches the groups of battle controls and displays on and off through the Active flags of their
 * nodes. InitSceneWithShip picks steering and weapon buttons for a ship, while ShowUI and HideUI
 * switch the larger groups around them. What shows depends on the ship type, the battle mode,
 * auto-combat, the steering setting and _isCarrierView, which the steering controls read. Under
 * auto-combat HideManualGroups has to run after the calls that switch groups on, since it only
 * switches off.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The root of the battle screen: decides which groups of controls and displays are shown.</summary>
[Single]
public sealed partial class GameScene : Component
{
    public Node HUDRoot = null!;
    public Node Crosshair = null!;
    public CrosshairMgr CrosshairMgr = null!;
    public Node InfoLines = null!;
    public Node Obj_BattleTopMenu = null!;
    public Node Bottom = null!;
    public Node DestroyerBtns = null!;
    public Node SubmarineBtns = null!;
    public Node CarrierBtns = null!;
    public Node VelocityTips = null!;
    public Node EasyButtonMove = null!;
    public Node EasyMove = null!;
    public Node GameStallSlider = null!;
    public Node BattleSupply = null!;
    public Node AutoCombat = null!;

    /// <summary>
    /// Kept so that a later ShowSteering, after a change of control mode for instance, still hides
    /// the helm during the carrier view.
    /// </summary>
    private bool _isCarrierView;

    public static GameScene? Instance => Engine.Current.Singles.Get<GameScene>();

    public Screen Screen => field ??= Node.Need<Screen>();

    /// <summary>Set by a campaign battle, for the pause panel.</summary>
    public Func<MissionBrief>? Mission { get; set; }

    /// <summary>A lesson teaches the helm that a new player has.</summary>
    private static bool UsesJoystick => !IsInBattleTutorial() && PlayerSettings.UsesJoystick;

    public static bool IsInBattleTutorial() => BattleManager.Mode == BattleManager.BattleMode.BATTLE_TUTORIAL;

    public void InitSceneWithShip(GameShip.GameShipType type)
    {
        ShowSteering();
        ShowButtonWithShip(type);
        if (BattleManager.IsAutoCombat)
            HideManualGroups();
    }

    public void ShowButtonWithShip(GameShip.GameShipType type)
    {
        SubmarineBtns.Active = type == GameShip.GameShipType.Submarine;
        CarrierBtns.Active = type == GameShip.GameShipType.Carrier;
        // The destroyer buttons are the default for every type but submarine and carrier. The two
        // flags above are read back here, so they must be set first.
        DestroyerBtns.Active = !SubmarineBtns.Active && !CarrierBtns.Active;
        if (SubmarineBtns.Active)
            CrosshairMgr.EnableSSCrosshair();
        else if (CarrierBtns.Active)
        {
            // The view is then taken from the camera. Without a camera controller the comparison
            // with true gives false, and the steering shows.
            CrosshairMgr.Disable();
            SetCarrierView(GameCameraController.Instance?.IsCarrierView == true);
        }
    }

    public void SetCarrierView(bool isCarrierView)
    {
        // Once the ship is sunk, neither the remembered view nor the controls change any more.
        if (BattleManager.Current.IsMyShipSunk())
            return;
        _isCarrierView = isCarrierView;
        VelocityTips.Active = !isCarrierView;
        ShowSteering();
        if (isCarrierView)
            HideCrosshair();
    }

    public void ShowUI()
    {
        Bottom.Active = HUDRoot.Active = true;
        AutoCombat.Active = BattleManager.IsAutoCombat;
        if (BattleManager.IsAutoCombat)
            HideManualGroups();
        else
            Crosshair.Active = InfoLines.Active = true;
    }

    /// <summary>
    /// Writes the flags of these five groups alone. What was chosen for the ship's buttons and the
    /// steering keeps its own flags.
    /// </summary>
    public void HideUI() => Bottom.Active = Crosshair.Active = InfoLines.Active = HUDRoot.Active = AutoCombat.Active = false;

    public void SetEasyButtonsVisible(bool flag) => EasyButtonMove.Active = EasyMove.Active = flag;

    public void HideControlButtons()
    {
        SubmarineBtns.Active = DestroyerBtns.Active = CarrierBtns.Active = false;
        SetEasyButtonsVisible(false);
    }

    public void HideCrosshair() => Crosshair.Active = false;

    public void ShowCrosshair() => Crosshair.Active = true;

    public void HideBottomGo() => Bottom.Active = false;

    public void HideBattleSupply() => BattleSupply.Active = false;

    /// <summary>
    /// In PVP the controls stay hidden until JoinFight calls ShowUI. Under auto-combat ShowUI runs
    /// at once, to drop the manual groups; in other modes the groups are left as they are.
    /// </summary>
    protected override void OnStarted()
    {
        GameUtil.RemoveUIBackgroundScene();
        BattleManager.Current.StartGame();
        if (BattleManager.Mode == BattleManager.BattleMode.PVP)
            HideUI();
        else if (BattleManager.IsAutoCombat)
            ShowUI();
        Schedule(LoadingScreen.Instance.HidePauseScreen, after: 1);
        Engine.Suspension.KeepsScreenAwake = true;
    }

    /// <summary>
    /// The flag belongs to the engine, not to this scene, so it would outlive the battle if it were
    /// not cleared here.
    /// </summary>
    protected override void OnDestroyed() => Engine.Suspension.KeepsScreenAwake = false;

    /// <summary>While a robot has the ship, only the displays stay.</summary>
    private void HideManualGroups()
    {
        HideCrosshair();
        // The names listed are the ones that stay. A new child of Bottom vanishes under
        // auto-combat unless its name is added, and so does a listed one that is renamed.
        foreach (Node group in Bottom.Children)
            if (group.Name is not ("TurretCDPanel" or "Ping" or "BattleCrosshair" or "BuffIconMenu"))
                group.Active = false;
    }

    /// <summary>
    /// EasyButtonMove tells whether the steering is up. After HideControlButtons, or in the carrier
    /// view, a change of mode must not bring it back.
    /// </summary>
    private void OnControlModeChanged()
    {
        if (EasyButtonMove.Active)
            ShowSteering();
    }

    /// <summary>
    /// Outside the carrier view just one of EasyMove and GameStallSlider shows. In the tutorial
    /// UsesJoystick is false whatever the setting, so the slider shows.
    /// </summary>
    private void ShowSteering()
    {
        EasyButtonMove.Active = !_isCarrierView;
        EasyMove.Active = !_isCarrierView && UsesJoystick;
        GameStallSlider.Active = !_isCarrierView && !UsesJoystick;
    }
}
