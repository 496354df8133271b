/*
 * Keeps the chosen weapon and shell type, and tells listeners about changes and fire requests
 * through signals. A press goes through OnModeButtonClicked to Select or OnFireButtonClicked; both
 * first ask RefuseIfEmpty. SwitchMode updates the buttons and the range marks on the water but
 * raises nothing, so its callers raise the event where one is due. In the other direction, the
 * fire controller pushes readiness, rest times and depth-charge counts into the panel.
 */
using Keel;
using Kind = Ostrel.Client.Battle.LSTurret.Projectile_Type;
using Trigger = Ostrel.Client.Battle.BattleFeedbackMgr.Trigger;

namespace Ostrel.Client.Battle;

/// <summary>The weapon panel of destroyers, cruisers and battleships. It turns presses into events, and fires nothing itself.</summary>
[Single]
public sealed partial class DDControlPanel : Component
{
    /// <summary>Seconds that the camera takes to come down from the depth-charge view.</summary>
    private const double CameraDescent = 1;

    public AttackModeButton GunButton = null!,
        DepthChargeButton = null!,
        TorpedoButton = null!;
    public Node TelescopeButton = null!;
    public Sprite HESprite = null!,
        ApSprite = null!;
    public Numerals GunRestTimeLabel = null!,
        TorpedoRestTimeLabel = null!,
        TorpedoFanTime = null!;

    /// <summary>
    /// Kept by ShowCDAnimation from the last depth-charge count that it was given, and read by
    /// RefuseIfEmpty.
    /// </summary>
    private bool _depthChargesRanOut;

    public AttackMode Mode { get; private set; } = AttackMode.B_Unknown;

    /// <summary>High-explosive shells are chosen, else armour-piercing ones.</summary>
    public bool isHE { get; private set; }

    public bool isUnderSniper { get; private set; }

    /// <summary>The request that is being raised asks for all guns at once.</summary>
    public bool WantsSalvo { get; private set; }

    /// <summary>The marks on the water. They lie in the world, not below the panel.</summary>
    public Node TorpedoRange { get; private set; } = null!;

    public Node DepthChargeRange { get; private set; } = null!;

    /// <summary>
    /// B_Unknown falls to the guns as well.
    /// </summary>
    public static Kind WeaponOf(AttackMode mode) =>
        mode switch
        {
            AttackMode.B_Torpedo => Kind.Torpedo,
            AttackMode.B_Depthcharge => Kind.DepthCharge,
            _ => Kind.Bullet,
        };

    public AttackMode CurrentAttackMode() => Mode;

    /// <summary>Changes the mode without an event or a change of looks.</summary>
    public void SwitchToGunMode() => Mode = AttackMode.B_Fire;

    public void SetVisible(bool flag) => Node.Need<Widget>().Alpha = flag ? 1 : 0;

    /// <summary>For a ship that the player takes over. After a lost link it is the one that he had, with the weapon that he chose.</summary>
    public void Reset(bool hasTorpedoes, bool hasDepthCharges)
    {
        // Only a panel without a choice yet starts with the guns; otherwise the mode outlives the
        // change of ship.
        if (Mode == AttackMode.B_Unknown)
            SwitchMode(AttackMode.B_Fire);
        (TorpedoButton.Node.Active, DepthChargeButton.Node.Active) = (hasTorpedoes, hasDepthCharges);
        if (isUnderSniper)
            NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
    }

    /// <summary>The first press chooses a weapon, the next fires it.</summary>
    public void OnModeButtonClicked(string buttonName)
    {
        // Throws for a name that is no member of AttackMode, so the button nodes must keep those
        // names.
        AttackMode mode = Enum.Parse<AttackMode>(buttonName);
        if (mode != Mode)
            Select(mode);
        else
            OnFireButtonClicked();
    }

    /// <summary>Chooses a weapon, and never fires.</summary>
    public void Select(AttackMode mode)
    {
        // The check for empty racks comes last because it shows a message, which should appear
        // only when the choice would otherwise have changed.
        if (mode == Mode || GameShip.playerShip is null || RefuseIfEmpty(mode))
            return;
        BattleFeedbackMgr.Instance.Feedback(Trigger.ClickWeapon);
        // Comes before the switch because OnSniperModeChanged raises gun mode when the telescope
        // closes. The event for the weapon chosen here should be the last that listeners get.
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        GameSoundManager.Instance.PlayUISFX("weapon_change");
        SwitchMode(mode);
        On_AttackModeChange.Raise(mode);
    }

    public void OnFireButtonClicked()
    {
        // Without a listener a press gives no feedback either.
        if (On_AttackButtonClicked.Count == 0 || RefuseIfEmpty(Mode))
            return;
        BattleFeedbackMgr.Instance.Feedback(Trigger.ClickLaunch);
        // The enum name travels as text, and the fire controller compares it with nameof of the
        // same members.
        On_AttackButtonClicked.Raise(Mode.ToString());
    }

    public void OnHEAPButtonClicked()
    {
        RefreshHEAPWithoutSFX();
        GameSoundManager.Instance.PlayBattleSFX(isHE ? "change_into_he" : "change_into_ap");
    }

    public void RefreshHEAPWithoutSFX()
    {
        // The state and the looks change before the event, so listeners that read the panel find
        // the new shell type.
        isHE = !isHE;
        ShowShells();
        On_HEAPModeChange.Raise(isHE);
    }

    public void SetWeaponFireStatus(Kind weapon, bool isReady, float restTime)
    {
        ButtonOf(weapon).IsReady = isReady;
        // Depth charges have no label for a rest time, so only their readiness is shown.
        if (weapon != Kind.DepthCharge)
            (weapon == Kind.Torpedo ? TorpedoRestTimeLabel : GunRestTimeLabel).ShowRestTime(restTime);
    }

    /// <param name="count">Shown for depth charges only.</param>
    public void ShowCDAnimation(Kind weapon, float duration, float passedTime, int count)
    {
        bool isCounted = weapon == Kind.DepthCharge;
        ButtonOf(weapon).ShowCDAnimation(duration, passedTime, isCounted ? count : 0);
        // A count of 0 blocks both choosing and firing depth charges until a later call brings a
        // higher count.
        if (isCounted)
            _depthChargesRanOut = count == 0;
    }

    public void ShowTorpedoReloadAnimation(float duration, float passedTime) => ShowCDAnimation(Kind.Torpedo, duration, passedTime, 0);

    public void PlayCircle(AttackMode mode) => CircleChange.Play(ButtonOf(WeaponOf(mode)).Node);

    protected override void OnCreated()
    {
        // Both marks start inactive; ShowRanges turns on the one that fits the mode.
        TorpedoRange = new Node(nameof(TorpedoRange), active: false);
        TorpedoRange.Add(new TorpedoRange { Time = TorpedoFanTime });
        DepthChargeRange = new Node(nameof(DepthChargeRange), active: false);
        DepthChargeRange.Add<DepthChargeRange>();
        // New players start with armour-piercing shells.
        UserData player = UserData.Instance;
        // A count of 0 or 1 outside the tutorial gives armour-piercing shells; from 2 on, or in
        // the tutorial, it is high-explosive.
        isHE = player.BattlesFought > 1 || GameScene.IsInBattleTutorial();
        Array.ForEach([GunButton, TorpedoButton, DepthChargeButton], Bind);
        this.Observe(SniperTopics.BeforeOpen, OnSniperOpening);
        this.Observe(SniperTopics.ModeChanged, args => OnSniperModeChanged((bool)args[0]!));
    }

    protected override void OnShown() => ShowRanges();

    /// <summary>
    /// B_Unknown matches neither mark, so both go out. They lie outside the panel's node and would
    /// not vanish with it.
    /// </summary>
    protected override void OnHidden() => ShowRanges(AttackMode.B_Unknown);

    /// <summary>
    /// Replaces the shared signals as a whole, so listeners of this panel do not carry over to the
    /// next one.
    /// </summary>
    protected override void OnDestroyed() => ClearRegisteredActions();

    private AttackModeButton ButtonOf(Kind weapon) =>
        weapon switch
        {
            Kind.Torpedo => TorpedoButton,
            Kind.DepthCharge => DepthChargeButton,
            _ => GunButton,
        };

    /// <summary>
    /// Besides answering, it tells the player why the press had no effect.
    /// </summary>
    private bool RefuseIfEmpty(AttackMode mode)
    {
        bool isEmpty = mode == AttackMode.B_Depthcharge && _depthChargesRanOut;
        if (isEmpty)
            BattleInfoManager.Instance?.AddInfo("Depthchargerunout");
        return isEmpty;
    }

    private void SwitchMode(AttackMode mode)
    {
        if (mode == AttackMode.B_Unknown || mode == Mode)
            return;
        // Going from depth charges to torpedoes, the marks stay hidden for the second in which the
        // camera comes down.
        bool waits = (Mode, mode) is (AttackMode.B_Depthcharge, AttackMode.B_Torpedo);
        Mode = mode;
        GunButton.IsSelect = TorpedoButton.IsSelect = DepthChargeButton.IsSelect = false;
        ButtonOf(WeaponOf(mode)).IsSelect = true;
        ShowShells();
        ShowRanges(waits ? AttackMode.B_Unknown : mode);
        // Drops a reveal left from an earlier switch. Going to torpedoes, back and to torpedoes
        // again within a second would otherwise show the mark too early.
        Unschedule(ShowRanges);
        if (waits)
            Schedule(ShowRanges, after: CameraDescent);
    }

    private void ShowRanges() => ShowRanges(Mode);

    private void ShowRanges(AttackMode mode)
    {
        // The marks can be gone before the panel hides or a scheduled call arrives.
        if (!TorpedoRange.Exists() || !DepthChargeRange.Exists())
            return;
        TorpedoRange.Active = IsShown && mode == AttackMode.B_Torpedo;
        DepthChargeRange.Active = IsShown && mode == AttackMode.B_Depthcharge;
    }

    private void ShowShells()
    {
        Show(HESprite.Node, isHE);
        Show(ApSprite.Node, !isHE);

        void Show(Node button, bool isChosen)
        {
            // With another weapon selected the mark fades to 0.35 but stays, so the player still
            // sees which shells are chosen.
            Widget mark = button.Part<Widget>("Selected");
            (mark.Node.Active, mark.Alpha) = (isChosen, Mode == AttackMode.B_Fire ? 1 : 0.35f);
            button.Part<Widget>("Icon").Alpha = isChosen ? 1 : 0.55f;
        }
    }

    /// <summary>The telescope belongs to the guns.</summary>
    private void OnSniperOpening()
    {
        if (!IsShown || Mode == AttackMode.B_Fire)
            return;
        // Uses SwitchMode and not Select, which would announce that the telescope closes while it
        // is opening. The event therefore has to be raised here.
        SwitchMode(AttackMode.B_Fire);
        On_AttackModeChange.Raise(AttackMode.B_Fire);
    }

    private void OnSniperModeChanged(bool isOpen)
    {
        isUnderSniper = isOpen;
        // Raised even though the mode may be unchanged, so that listeners return to the gun state
        // after the telescope.
        if (IsShown && !isOpen)
            On_AttackModeChange.Raise(AttackMode.B_Fire);
    }
}
