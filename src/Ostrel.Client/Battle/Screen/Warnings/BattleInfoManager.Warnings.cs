using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Tutorials;
using Trigger = Ostrel.Client.Battle.BattleFeedbackMgr.Trigger;

namespace Ostrel.Client.Battle;

/// <remarks>Danger to the player's ship: being spotted, land ahead, low durability, and where torpedoes, planes and hits come from.</remarks>
public sealed partial class BattleInfoManager
{
    /// <summary>Every ship is lit for her first second, whether or not anybody sees her.</summary>
    private const float SpawnLightSeconds = 1.5f;

    private const float LowDurability = 0.25f,
        SlowestWarnedSpeed = 0.3126f,
        ShipLengthsAhead = 3,
        SecondsAhead = 3.5f,
        HeldSpeed = 0.35f;

    private const double HeldSeconds = 3;

    public Node LightenSprit = null!,
        WaringForMount = null!,
        Arrows = null!;
    public Label Aground = null!;
    public Flash HitEffectObject = null!;
    public Template Torpedo = null!,
        PlaneWarning = null!,
        HitArc = null!;

    private readonly Dictionary<long, BearingArrow> _hitArcs = [];
    private double? _firstSeenAt,
        _heldSince;
    private bool _isLighten,
        _hasWarnedOfLosses;

    /// <summary>The torpedoes that have an arrow.</summary>
    public int TorpedoCount { get; private set; }

    private uint Obstacles => field == 0 ? field = Engine.Layers.Mask("Terrain", "rock", "Boundary") : field;

    public void SetLighten(bool lighten)
    {
        if (lighten == _isLighten)
            return;
        _isLighten = lighten;
        if (lighten)
            BattleFeedbackMgr.Instance.Feedback(Trigger.Lighten);
        LightenSprit.Active = lighten && BattleManager.IsMatch;
    }

    /// <summary>An arrow for a torpedo that runs at the player; the caller destroys it. A whole spread raises one alarm.</summary>
    public Node CreatMarkForTorpedo()
    {
        if (TorpedoCount++ == 0)
            BattleFeedbackMgr.Instance.Feedback(Trigger.TorpedoAttackRange);
        Node arrow = Torpedo.Spawn(Arrows);
        arrow.Need<BearingArrow>().AtEnd(() => TorpedoCount--);
        return arrow;
    }

    /// <summary>An arrow for attacking planes. The caller sets the source of its <see cref="BearingArrow"/>, and destroys it.</summary>
    public Node CreatePlaneWarningIconMark() => PlaneWarning.Spawn(Arrows);

    /// <summary>Points at where a shell came from. The arc keeps to that place, so it does not give an unseen ship's course away.</summary>
    public void ShowHitDirection(DamagePacket hit)
    {
        if (
            hit.AttackType is not (>= BattleAttackType.gun and <= BattleAttackType.vice_gun)
            || BattleManager.Current.GetGameShip(hit.AttackPlayerId) is not { } attacker
        )
            return;
        if (!_hitArcs.TryGetValue(hit.AttackPlayerId, out BearingArrow? arc))
            _hitArcs[hit.AttackPlayerId] = arc = HitArc.Spawn(Arrows).Need<BearingArrow>();
        arc.Place = attacker.Node.Position;
        arc.Node.Need<Flash>().Show();
    }

    public void SetScreenEffect(bool gto, float time)
    {
        if (!gto || HitEffectObject.Node.Active)
            return;
        HitEffectObject.Seconds = HitEffectObject.FadeSeconds = time;
        HitEffectObject.Show();
    }

    protected override void OnFrame()
    {
        if (GameShip.playerShip is not { isSunk: false } ship)
        {
            SetLighten(false);
            return;
        }
        _firstSeenAt ??= Engine.Time.Now;
        SetLighten(ship.Lighten && Engine.Time.Now - _firstSeenAt > SpawnLightSeconds);
        if (_hasWarnedOfLosses || ship.DurabilityRate > LowDurability)
            return;
        _hasWarnedOfLosses = true;
        BattleFeedbackMgr.Instance.Feedback(Trigger.DurabilityDeficiency);
        GameSoundManager.Instance.PlayUISFX("heavy_losses");
    }

    private void WarningDisplay()
    {
        bool isHeld = IsHeld();
        Node? obstacle = GameShip.playerShip is { isSunk: false } ship ? ObstacleAhead(ship) : null;
        if (obstacle is not null && !WaringForMount.Active)
        {
            GameSoundManager.Instance.PlayUISFX("collision_alert");
            GameSoundManager.Instance.PlayBattleSFX("collision_alert");
        }
        WaringForMount.Active = obstacle is not null || isHeld;
        Aground.Text =
            isHeld ? KeyNames.Fill(Engine.Texts["hud_back_off"])
            : obstacle?.Name == SeaMap.Edge ? Engine.Texts["hud_edge_ahead"]
            : Engine.Texts["hud_land_ahead"];
    }

    /// <summary>A shore or the edge of the battle has stopped her, and full ahead will never free her.</summary>
    private bool IsHeld()
    {
        if (JoystickController.Own is not { OrderedStall: Helm.FullAhead, Ship.Physics: var physics } || physics.ForwardSpeed >= HeldSpeed)
            _heldSince = null;
        else if (physics.collisionHead || physics.IsHeadingOffMap())
            // The swell lifts her off again and again.
            _heldSince ??= Engine.Time.Now;
        return Engine.Time.Now - _heldSince >= HeldSeconds;
    }

    /// <summary>The land, the edge of the map or the limit of a campaign battle that she will soon meet.</summary>
    private Node? ObstacleAhead(GameShip ship)
    {
        Vector3 velocity = ship.Body.Velocity with { Y = 0 };
        return
            velocity.Length() >= SlowestWarnedSpeed
            && Engine.Physics.Raycast(
                ship.Node.Position,
                Vector3.Normalize(velocity),
                out RayHit hit,
                ship.ShipLength * ShipLengthsAhead + velocity.Length() * SecondsAhead,
                Obstacles
            )
            ? hit.Node
            : null;
    }
}
