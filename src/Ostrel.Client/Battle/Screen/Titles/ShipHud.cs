/*
 * Spawns the title under the HUD layer when the ship is created, fills in what does not change,
 * and subscribes to the ship's events. From then on control comes two ways: OnFrame refreshes
 * durability, distance and the level of detail for other ships, while damage events pass through
 * DisplayDamage, which sums hits by kind before handing them to the title. Without a HUD layer or
 * ship data Title stays null, and the methods that can run then check for it. The player's own
 * ship shows damage numbers only.
 */
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Owns a ship's floating title: fills it, chooses how much it shows, and turns hits into damage numbers.</summary>
public sealed class ShipHud : ShipComponent
{
    /// <summary>
    /// Names the call for both Send and On, so the two must use the same number.
    /// </summary>
    private const byte MicCall = 115;
    private const double ComboSeconds = 1.5;

    /// <summary>Fire and flooding take a little every second. No shell reports this type.</summary>
    private const BattleAttackType StatusDamage = BattleAttackType.gun;

    /// <summary>Within this part of the player's weapon range a title shows durability.</summary>
    private const float CloseRange = 0.6f;

    /// <summary>
    /// Serves twice: as the depth at which the sign appears, and as the height above zero where it
    /// floats.
    /// </summary>
    private const float SonarSignHeight = 0.5f;

    /// <summary>
    /// Stays null unless the ship is an enemy submarine.
    /// </summary>
    private Node? _sonarSign;
    private bool _isMicOpen;
    /// <summary>
    /// One series for each kind of damage, so that a burning ship's toll does not run into shell
    /// hits. These must not become readonly: Add would then change a copy of the struct.
    /// </summary>
    private RunningTotal _guns,
        _secondaryGuns,
        _statuses,
        _torpedoes;
    private int _numbers;

    /// <summary>Null without a battle screen.</summary>
    public HUDTitle? Title { get; private set; }

    /// <param name="damageNumber">Negative for damage. Only hits that the player dealt or took show.</param>
    public void DisplayDamage(float damageNumber, long projectileOwnerId, BattleAttackType type, BattleShipBodyType body, bool isPenetrated)
    {
        if (Title is null || !Ship.Visible || !Ship.IsLocalPlayer && projectileOwnerId != Ship.Battle.LocalPlayerId)
            return;
        // Torpedoes are large whatever they did, and so are penetrations of the armour body. Other
        // penetrations are middle, the rest small.
        HudTextFontSize size =
            type == BattleAttackType.torpedo || isPenetrated && body == BattleShipBodyType.armorBody ? HudTextFontSize.large
            : isPenetrated ? HudTextFontSize.middle
            : HudTextFontSize.small;
        // Both kinds of shell add to one number.
        type = type == BattleAttackType.ap_gun ? BattleAttackType.he_gun : type;
        // Add also replaces damageNumber with the sum of its series, so the title receives the
        // total and not the single hit. Types without a series keep their own amount.
        bool isCombo = type switch
        {
            BattleAttackType.he_gun => _guns.Add(ref damageNumber, Engine.Time.Now),
            BattleAttackType.vice_gun => _secondaryGuns.Add(ref damageNumber, Engine.Time.Now),
            BattleAttackType.torpedo => _torpedoes.Add(ref damageNumber, Engine.Time.Now),
            StatusDamage => _statuses.Add(ref damageNumber, Engine.Time.Now),
            _ => false,
        };
        Title.AddText(damageNumber, Ship.IsLocalPlayer ? HudTextColor.underAttack : HudTextColor.normal, size, NextPlace(), isCombo, type);
    }

    public void SetIsLocked(bool flag)
    {
        // Unlocking works at any time. Locking is skipped when the mark is already on, which would
        // restart its animation, and during the tutorial movie.
        if (!flag)
            Title?.Unlock();
        else if (Title is { IsLocked: false } && !HUDRoot.IsInTutorialMovie)
            Title.MarkedAsLocked();
    }

    /// <summary>
    /// The alliance travels along so that the receiver can ignore microphones of the other side.
    /// </summary>
    public void SendSyncMic(bool isOpenMic) => identity.Send(MicCall, Target.OthersSaved, (int)Ship.Alliance, isOpenMic);

    protected override void OnCreated()
    {
        // Registered before the early return, so the call has a handler even when there is no
        // title.
        identity.On<int, bool>(MicCall, SyncIsOpenMic);
        if (Engine.Singles.Get<HUDRoot>() is not { } layer || Ship.shipProto is not { } type)
            return;
        Title = Engine.Assets.Template("HudTextWidget")!.Spawn(layer.Node).Need<HUDTitle>();
        layer.Add(Title);
        // The own mast reaches up to the crosshair.
        Title.SetTarget(Node, Ship.IsLocalPlayer ? 0 : GameUtil.GetShipPivotHeight(Ship));
        Title.SetTitleAndType(Ship.Battle.GetPlayerName(Ship.playerId), Ship.ShipType, Ship.isAlliance);
        Title.SetShip(type);
        Title.SetRank(Ship.Battle.PlayerBattleDatas[Ship.playerId].Merit);
        Title.SetVIPLevel(Ship.Battle.GetPlayerVIPLevel(Ship.playerId));
        // OnFrame turns the details on for other ships. It leaves the own ship alone, so hers stay
        // off.
        Title.ShowDetails(false);
        if (Ship is { ShipType: GameShip.GameShipType.Submarine, isAlliance: false })
            _sonarSign = Engine.Assets.Template("SonarSign")!.Spawn(layer.Node);

        // Every ship's title hears which ship was locked, so locking one also clears the mark from
        // the others.
        this.Observe(Ship.Battle.ShipLocked, locked => SetIsLocked(locked == Ship));
        // Events carry positive amounts, while DisplayDamage takes damage as negative.
        Ship.Damaged.Add(hit =>
            DisplayDamage(-hit.Value, hit.AttackPlayerId, hit.AttackType, hit.Body, hit.BreakdownType == BreakdownType.Breakdwon)
        );
        Ship.StatusDamaged.Add(toll =>
            DisplayDamage(-toll.Amount, toll.AttackerId, StatusDamage, BattleShipBodyType.normalBody, isPenetrated: false)
        );
        // The own ship's title shows no statuses, so it needs no buff events.
        if (Ship.IsLocalPlayer)
            return;
        Ship.BuffAdded.Add(_ => CheckBuffAttribute());
        Ship.BuffRemoved.Add(_ => CheckBuffAttribute());
    }

    protected override void OnFrame()
    {
        if (Title is null || Ship.IsLocalPlayer)
            return;
        bool isShown = Ship.Visible && Ship.IsAlive();
        Title.ShowDetails(isShown);
        ShowSonarSign(isShown && Node.Position.Y <= -SonarSignHeight);
        Title.SetBar(Ship.CurDurability, Ship.durability);
        // While somebody else runs the ship, her player is away.
        Title.SetVoice(_isMicOpen && identity.ownerID == Ship.playerId);
        // The distance and the level of detail are measured from the player's ship. Once she is
        // sunk or missing, the title shows normal_all without distance or lock.
        if (GameShip.playerShip is { isSunk: false } own)
        {
            float distance = Vector3.Distance(Node.Position, own.Node.Position);
            Title.SetDistance(distance);
            Title.SetHudStatus(StatusSeenFrom(own, distance));
            return;
        }
        Title.SetHudStatus(HudStatus.normal_all);
        Title.HideDistance();
        Title.Unlock();
    }

    /// <summary>
    /// Both nodes hang under the HUD layer and not under the ship, so they would outlive her.
    /// </summary>
    protected override void OnDestroyed()
    {
        Title?.Node.Destroy();
        _sonarSign?.Destroy();
    }

    /// <summary>
    /// The order matters: the movie overrides everything, and a carrier or a lock overrides range.
    /// With a range of 10, a ship at 11 gets ship, one at 8 ship_distance, and one at 5 normal_all
    /// or, for an enemy, ship_distance_blood.
    /// </summary>
    private HudStatus StatusSeenFrom(GameShip own, float distance)
    {
        if (HUDRoot.IsInTutorialMovie)
            return HudStatus.ship;
        if (own.ShipType == GameShip.GameShipType.Carrier)
            return HudStatus.ship_distance_blood;
        if (Title!.IsLocked)
            return HudStatus.normal_all;
        float range = own.WeaponRange;
        return distance > range ? HudStatus.ship
            : distance > range * CloseRange ? HudStatus.ship_distance
            : Ship.isAlliance ? HudStatus.normal_all
            : HudStatus.ship_distance_blood;
    }

    private void ShowSonarSign(bool isShown)
    {
        if (_sonarSign is null)
            return;
        // The offset cancels the depth: at Y = -2 it is 2.5, which puts the sign at 0.5.
        HudFollower follower = _sonarSign.Need<HudFollower>();
        (follower.Target, follower.WorldOffset) = (Node, new Vector3(0, SonarSignHeight - Node.Position.Y, 0));
        _sonarSign.Active = isShown;
    }

    /// <summary>Left and right of the title by turns, at three heights, so that numbers cover neither it nor each other.</summary>
    private Vector2 NextPlace()
    {
        _numbers++;
        // The first six places are (150, 24), (-150, 68), (150, -20), (-150, 24), (150, 68) and
        // (-150, -20); then they repeat.
        return new Vector2(_numbers % 2 == 0 ? -150 : 150, _numbers % 3 * 44 - 20);
    }

    /// <summary>
    /// Rebuilds the whole row on each change, from the kinds that have an icon and a count above
    /// zero.
    /// </summary>
    private void CheckBuffAttribute() =>
        Title!.SetBuff(
            Ship.ShipData!.HitShipBuffDict.Keys.Where(StatusIcons.IsShown)
                .Select(kind => (kind, Count: Ship.CountStatus(kind)))
                .Where(static buff => buff.Count > 0)
        );

    private void SyncIsOpenMic(int alliance, bool isOpenMic) => _isMicOpen = isOpenMic && alliance == Ship.Battle.GetMyAlliance();

    /// <summary>Hits that follow each other closely add up.</summary>
    private struct RunningTotal
    {
        private double _openUntil;
        private float _sum;

        /// <summary>Makes the hit's amount the total, and returns whether it continued a series.</summary>
        public bool Add(ref float amount, double now)
        {
            // Each hit extends the series. After -100 at 10 s and -50 at 11 s the total is -150
            // and stays open until 12.5 s; a hit at that moment or later starts anew. A fresh
            // struct holds 0 here, so its first hit never continues one.
            bool isOpen = now < _openUntil;
            (_sum, _openUntil) = (isOpen ? _sum + amount : amount, now + ComboSeconds);
            amount = _sum;
            return isOpen;
        }
    }
}
