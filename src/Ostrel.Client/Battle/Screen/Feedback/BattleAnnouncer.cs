/*
 * Sorts the events of a battle by what they mean to the local player and hands them to the
 * displays. OnCreated subscribes to the battle, and Watch adds handlers to each ship as it is
 * announced. Sounds and shakes go to BattleFeedbackMgr, medals and warnings to BattleInfoManager,
 * and coloured lines to BattleInformationDisplay. The handlers compare attacker and victim with
 * LocalPlayerId, so most events between other ships end without a reaction.
 */
using Keel;
using Orvanta.Common.proto;
using Trigger = Ostrel.Client.Battle.BattleFeedbackMgr.Trigger;

namespace Ostrel.Client.Battle;

/// <summary>Listens to the world and passes on what deserves a line, a sound or a medal. It stays on while the displays are hidden.</summary>
public sealed class BattleAnnouncer : Component
{
    /// <summary>Topic: a fire broke out on the player's ship.</summary>
    public const string OnShipFire = "OnShipFire";

    /// <summary>
    /// Joined with the name of a BuffStatus member to form a text key, as in
    /// "BattleInfoGetBuffdebuff_fire". Renaming a member therefore silences its line unless the
    /// texts follow.
    /// </summary>
    private const string GainedPrefix = "BattleInfoGetBuff",
        EndedPrefix = "BattleInfoRemoveBuff";

    private BattleManager _battle = null!;

    private static BattleFeedbackMgr Feedback => BattleFeedbackMgr.Instance;

    private BattleInfoManager Info => field ??= Engine.Singles.Need<BattleInfoManager>();

    protected override void OnCreated()
    {
        _battle = BattleManager.Current;
        this.Observe(_battle.ShipAdded, Watch);
        this.Observe(_battle.DamageApplied, OnDamage);
        this.Observe(_battle.PlaneDamaged, OnPlaneDamage);
        this.Observe(
            SniperTopics.ModeChanged,
            args => Feedback.Feedback(args is [true] ? Trigger.ClickStartShooting : Trigger.ClickShutShooting)
        );
    }

    /// <summary>
    /// Reads ProjectilesContainer.Instance, which has to exist by the time this runs.
    /// </summary>
    protected override void OnStarted() => this.Observe(ProjectilesContainer.Instance.PlayerHit, OnPlayerHit);

    /// <summary>
    /// Added statuses are followed on every ship, since the player also hears what he inflicted on
    /// enemies; removed ones matter on his own ship alone.
    /// </summary>
    private void Watch(GameShip ship)
    {
        ship.BuffAdded.Add(added => OnStatusAdded(ship, added.Buff));
        ship.Sunk.Add(attackerId => OnSunk(ship, attackerId));
        if (ship.IsLocalPlayer)
            ship.BuffRemoved.Add(buff => OnStatusRemoved(ship, buff.BuffStatus));
    }

    private void OnPlayerHit(PlayerHit hit)
    {
        Feedback.Feedback(Trigger.HitTarget);
        if (hit.Medal is { } medal)
            Info.AddBattleMedal(medal);
    }

    /// <summary>
    /// Feedback gets every packet, the hit direction needs the player as victim, and the medals
    /// need him as attacker of someone outside his alliance.
    /// </summary>
    private void OnDamage(DamagePacket packet)
    {
        Feedback.ActionForDiffAttackType(packet);
        if (packet.UnderAttackPlayerId == _battle.LocalPlayerId)
            Info.ShowHitDirection(packet);
        if (packet.AttackPlayerId != _battle.LocalPlayerId || _battle.IsMyAlliance(packet.UnderAttackPlayerId))
            return;
        // With a server, a shell counts only once it is confirmed. Other weapons get their own medals as they strike.
        if (
            BattleManager.Mode == BattleManager.BattleMode.PVP
            && packet.AttackType is >= BattleAttackType.gun and <= BattleAttackType.vice_gun
        )
            Info.AddBattleMedal(BattleMedal.BulletHitEnemy);
        // Max means that the status has no medal. It must not get through, because it lies one
        // past the end of the array in which BattleInfoManager counts medals.
        foreach (BuffStatusInfo buff in packet.EffectBuffs)
            if (GameDataManager.ShareManager.GetBattleMedal(buff.BuffStatus) is var medal and not BattleMedal.Max)
                Info.AddBattleMedal(medal);
    }

    private void OnPlaneDamage(PlaneDamagePacket packet)
    {
        // Damage that brings no plane down is passed over. A shooter gets a medal, an owner a
        // warning line.
        if (packet.DestroyedPlanes <= 0)
            return;
        if (packet.AttackPlayerId == _battle.LocalPlayerId)
            Info.AddBattleMedal(BattleMedal.ShotDown);
        else if (packet.UnderAttackPlayerId == _battle.LocalPlayerId)
            Info.AddInfo("GameLocalizeString7");
    }

    private void OnSunk(GameShip ship, long attackerId)
    {
        // The player's own end is told by cause: his own doing, an unknown attacker, or an enemy.
        // For other ships, a medal is due only if the player sank one that is not an ally.
        if (ship.IsLocalPlayer)
            BattleInformationDisplay.Show(
                LineColors.Taken,
                attackerId == ship.playerId ? "SankOneself"
                    : attackerId == BattleManager.UnknownId ? "pveTip3"
                    : "BattleInfoSinkByEnemy",
                _battle.GetPlayerName(attackerId)
            );
        else if (attackerId == _battle.LocalPlayerId && !ship.isAlliance)
            Info.AddBattleMedal(BattleMedal.SinkEnemy);
    }

    private void OnStatusAdded(GameShip ship, BuffStatusInfo buff)
    {
        BuffStatus kind = buff.BuffStatus;
        if (!ship.IsLocalPlayer)
        {
            // On a foreign ship, a status counts only if the player caused it and the ship is no
            // ally; the line then names the victim.
            if (!ship.isAlliance && buff.AtkPlayerId == _battle.LocalPlayerId)
                ShowStatus(LineColors.Dealt, GainedPrefix + kind, _battle.GetPlayerName(ship.playerId));
            return;
        }
        // Kinds below debuff_max are harmful and get the colour of damage taken, the rest that of
        // good news. The order of the enum decides this.
        ShowStatus(kind < BuffStatus.debuff_max ? LineColors.Taken : LineColors.Good, GainedPrefix + kind);
        if (kind == BuffStatus.debuff_magazine_breakdown)
            Feedback.CameraShake(0.5f);
        if (kind == BuffStatus.debuff_fire)
            NotificationCenter.DefaultCenter.Announce(OnShipFire);
    }

    private void OnStatusRemoved(GameShip ship, BuffStatus kind)
    {
        // The same status can be present more than once. With two fires, the end of the first says
        // nothing and the end of the last gives the line, provided the count has already dropped
        // when BuffRemoved is raised.
        if (ship.CountStatus(kind) == 0)
            ShowStatus(LineColors.Good, EndedPrefix + kind);
    }

    /// <summary>Only the statuses that are worth a line have a text.</summary>
    private void ShowStatus(Color color, string key, string? victim = null)
    {
        if (!Engine.Texts.Has(key))
            return;
        if (victim is null)
            BattleInformationDisplay.Show(color, key);
        else
            BattleInformationDisplay.Show(color, "ui_label_value", victim, Localized.Text(key));
    }
}
