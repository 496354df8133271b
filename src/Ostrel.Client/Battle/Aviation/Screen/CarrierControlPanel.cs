/*
 * Carries out the player's carrier orders and switches the top view. An attack passes RefusalOf,
 * then the land check, then OrderAttack, which takes ship or point and direction from AimPoint and
 * announces them through CarrierTopics. The current squadron changes only when such an
 * announcement reaches OnCurrentControlPlaneChanged or when OnCreated catches up with the deck.
 * SetView is the one place that changes isCarrierView, and OnFrame dims the buttons by the same
 * rules that the orders are checked with.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Trigger = Ostrel.Client.Battle.BattleFeedbackMgr.Trigger;

namespace Ostrel.Client.Battle;

/// <summary>The carrier's controls: the top view, a button for each squadron, and the orders to attack and to turn back.</summary>
[Single]
public sealed partial class CarrierControlPanel : Component
{
    private const float OrderHeight = 30,
        AboveAllLand = 1000,
        Unavailable = 0.45f;

    public Node AttackButton = null!,
        CallBackButton = null!,
        CarrierViewButton = null!;
    public Hotkey RunDirectionKey = null!;
    public Widget RunDirectionHint = null!;

    private GamePlane? _current;

    public Signal On_CarrierViewButtonClicked { get; } = new();

    public Signal On_ChoosePlaneButtonClicked { get; } = new();

    /// <summary>An order to attack was given.</summary>
    public Signal On_AttackButtonClicked { get; } = new();

    public bool isCarrierView { get; private set; }

    /// <summary>
    /// The field can outlast its squadron, so orders go through this property, which gives null
    /// once the plane no longer exists.
    /// </summary>
    public GamePlane? currentControlPlane => _current.Exists() ? _current : null;

    /// <summary>
    /// Spawned at first use, so an announcement that comes before the view was ever opened finds it
    /// too.
    /// </summary>
    public CarrierAimPoint AimPoint => field ??= CreateAimPoint();

    private static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    public void OnCarrierViewButtonClicked()
    {
        CircleChange.Play(CarrierViewButton);
        // The view switches before the signal is raised, so listeners already see the new
        // isCarrierView.
        SetView(!isCarrierView);
        On_CarrierViewButtonClicked.Raise();
    }

    public void OnAttackButtonClicked()
    {
        if (currentControlPlane is not { } plane)
            return;
        if (RefusalOf(plane) is { } refusal)
            BattleFeedbackMgr.Instance.Feedback(refusal);
        else if (IsOnLand(AimPoint.Position))
            BattleInfoManager.Instance?.AddInfo("GameLocalizeString9");
        else
            OrderAttack(plane);
    }

    public void OnBackButtonClicked()
    {
        // Within the view, a squadron in any state but Flying is left alone without feedback.
        if (!isCarrierView)
            BattleFeedbackMgr.Instance.Feedback(Trigger.CarrierViewNeeded);
        else if (currentControlPlane?.State == PlaneState.Flying)
        {
            CircleChange.Play(CallBackButton);
            Notifications.Announce(CarrierTopics.TurnBackCurrentPlane);
        }
    }

    protected override void OnCreated()
    {
        this.Observe(CarrierTopics.OnCurrentControlPlaneChanged, args => OnCurrentControlPlaneChanged((GamePlane)args[0]!));
        this.Observe(CarrierTopics.OnPlaneLostTarget, args => AimPoint.RunOf((GamePlane)args[0]!)?.SetTarget(null));
        this.Observe(CarrierTopics.OnCarrierSink, LeaveView);
        ObserveSquadrons();
        // In a match the panel is first shown after the countdown, when the squadrons have long been announced.
        BattleManager battle = BattleManager.Current;
        if (battle.GetGameShip(battle.LocalPlayerId)?.Node.Get<CarrierPlaneController>() is { CurrentPlane: { } current } deck)
        {
            // The current squadron is set first, since CreateUIButtons compares with _current to
            // mark the selected button.
            OnCurrentControlPlaneChanged(current);
            CreateUIButtons(deck.Planes);
        }
    }

    protected override void OnHidden()
    {
        // Skipped when the panel itself is being destroyed, since leaving the view would still
        // switch its nodes and announce a change.
        if (!IsDestroyed && !Node.IsDestroyed)
            LeaveView();
    }

    protected override void OnFrame()
    {
        // Outside the top view no squadron counts as commanded, so all three controls go dim and
        // the run cannot be turned.
        GamePlane? plane = isCarrierView ? currentControlPlane : null;
        bool canTurnRun = plane is GameTorpedoPlane { CanControl: true },
            turnsRun = canTurnRun && RunDirectionKey.IsHeld;
        AttackButton.Need<Widget>().Alpha = plane is not null && RefusalOf(plane) is null ? 1 : Unavailable;
        CallBackButton.Need<Widget>().Alpha = plane?.State == PlaneState.Flying ? 1 : Unavailable;
        RunDirectionHint.Alpha = canTurnRun ? 1 : Unavailable;
        // The mouse does one thing at a time: while the key is held it turns the run and the
        // camera stands still, and on release it pans again.
        GameCameraController.Instance?.CarrierCamera?.FollowsMouse = !turnsRun;
        if (turnsRun)
            AimPoint.TurnRun(Engine.Input.Mouse.Look);
    }

    private CarrierAimPoint CreateAimPoint()
    {
        Node node = Engine.Assets.Template("UIPrefabs/CarrierBattleUI/CarrierAimPoint")!.Spawn(GameScene.Instance!.HUDRoot);
        node.Index = 0;
        return node.Need<CarrierAimPoint>();
    }

    private void LeaveView()
    {
        // Sinking and hiding can both end the view; the check keeps the second from announcing it
        // again.
        if (isCarrierView)
            SetView(false);
    }

    private void SetView(bool isOn)
    {
        isCarrierView = isOn;
        GameCameraController.Instance?.SetCarrierView(isOn);
        GameScene.Instance?.SetCarrierView(isOn);
        AimPoint.Node.Active = PlaneButtonRow.Active = CarrierViewButton.Child("Selected")!.Active = isOn;
        if (GameShip.playerShip is { } carrier)
        {
            // Each opening of the view aims the run along the ship's course, whatever direction
            // was left from last time.
            if (isOn)
                AimPoint.Pivot.SetDirection(carrier.Node.Forward);
            else
                GameCameraController.Instance?.ResetWorldPosition(carrier.Node);
        }
        // Announced last, so that observers find the camera, the scene and the buttons already
        // switched.
        Notifications.Announce(CarrierTopics.OnCarrierViewChanged, isOn);
    }

    private void OnCurrentControlPlaneChanged(GamePlane plane)
    {
        AimPoint.SetCurrent(_current = plane);
        foreach (GamePlaneButton button in planeButtons)
            button.IsSelect = button.Plane == plane;
    }

    /// <summary>Null if the squadron takes an order now; <see cref="Trigger.None"/> refuses it without a word.</summary>
    private Trigger? RefusalOf(GamePlane plane) =>
        plane.State switch
        {
            _ when !isCarrierView => Trigger.CarrierViewNeeded,
            PlaneState.Ready when plane.Carrier.IsOnFire => Trigger.CarrierOnFireCantTakeOff,
            PlaneState.Ready when ButtonOf(plane) is { CDFinished: false } => WhyDeckIsBusy(),
            PlaneState.Ready or PlaneState.TakeOff or PlaneState.Flying => null,
            PlaneState.Attacking => Trigger.PlaneAttacking,
            PlaneState.Returning => Trigger.PlaneReturning,
            PlaneState.ReLoading => Trigger.PlaneReloading,
            PlaneState.Supplying => Trigger.PlaneSupplying,
            PlaneState.Landing => Trigger.PlaneLanding,
            _ => Trigger.PlanesLost,
        };

    /// <summary>
    /// Asked only for a ready squadron whose button still cools down. The first squadron in button
    /// order that is landing or taking off gives the reason; if there is none, the refusal stays
    /// silent.
    /// </summary>
    private Trigger WhyDeckIsBusy() =>
        planeButtons.Find(static button => button.Plane.State is PlaneState.Landing or PlaneState.TakeOff)?.Plane.State switch
        {
            PlaneState.Landing => Trigger.PlaneLanding,
            PlaneState.TakeOff => Trigger.PlaneTakeOffing,
            _ => Trigger.None,
        };

    /// <summary>
    /// Looks straight down from height 1000 to 0, so terrain or rock counts only where it rises
    /// above 0, and a sea bed below that does not.
    /// </summary>
    private bool IsOnLand(Vector3 point) =>
        Engine.Physics.Linecast(point with { Y = AboveAllLand }, point with { Y = 0 }, out _, Engine.Layers.Mask("Terrain", "rock"));

    private void OrderAttack(GamePlane plane)
    {
        CircleChange.Play(AttackButton);
        // A picked ship goes before the point. Observers get either a GameShip or a Vector3 and
        // must tell them apart by type; the point is raised to height 30.
        object target = (object?)AimPoint.targetShip ?? AimPoint.Position with { Y = OrderHeight };
        if (AimPoint.RunOf(plane) is { } run)
        {
            Vector3 direction = AimPoint.Pivot.GetDirection();
            // The squadron's own run takes over target and direction, which leaves Pivot free to
            // aim the next order.
            run.SetTarget(AimPoint.targetShip);
            run.SetDirection(direction);
            // Only squadrons with a run send a direction as second argument; the announcement for
            // the others ends with the target.
            Notifications.Announce(CarrierTopics.GoToAttack, target, direction);
        }
        else
            Notifications.Announce(CarrierTopics.GoToAttack, target);
        On_AttackButtonClicked.Raise();
    }
}
