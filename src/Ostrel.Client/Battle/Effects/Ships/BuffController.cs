using Keel;
using Orvanta.Common.proto;
using static Orvanta.Common.proto.BuffStatus;

namespace Ostrel.Client.Battle;

/// <summary>
/// Makes a ship's statuses seen and heard in the world, and carries out those that act on the scene: smoke screens, breakdowns
/// that stop her, instant reloads. Icons and lines of text are the HUD's, which hears the same signals of the ship.
/// </summary>
public sealed partial class BuffController : ShipComponent
{
    private const string SpeedUp = "speed_up",
        DurabilityUp = "durability_up";

    private BattleSmoke? _battleSmoke;

    private ShipAnimator Animator => field ??= Node.Need<ShipAnimator>();

    /// <param name="otherID">Who caused it; -1 if nobody is known.</param>
    public void AddBuff(BuffStatusInfo buff, float duration, long otherID)
    {
        BuffStatus kind = buff.BuffStatus;
        if (kind == debuff_fire && buff.Data is [var firePoint, ..])
            Animator.ShowShipFireFx((duration, firePoint));
        if (kind == buff_incr_hide_rate)
        {
            // The old screen would give the ships their concealment back in the middle of the new one.
            EndSmoke();
            _battleSmoke = BattleSmoke.Show(Ship);
            _battleSmoke?.StartRecord(duration);
        }
        CheckBuffAttribute(kind, add: true);
        if (TypeOf(kind) == SpeedUp)
            Animator.ShowShipSpeedUpFx(duration);
        else if (TypeOf(kind) == DurabilityUp)
            Animator.ShowShipDurabilityUpFx(duration);

        if (Ship.IsLocalPlayer)
            BuffSounds.Received(kind);
        else if (!Ship.isAlliance && otherID == Ship.Battle.LocalPlayerId)
            BuffSounds.Inflicted(kind);
    }

    public void AddImmiedateBuff(BuffStatusInfo buff)
    {
        switch (buff.BuffStatus)
        {
            case buff_gun_immediately_reload:
                FinishReload(LSTurret.Projectile_Type.Bullet);
                break;
            case buff_torpedo_immediately_reload:
                FinishReload(LSTurret.Projectile_Type.Torpedo);
                break;
            case buff_mine_immediately_reload:
                FinishReload(LSTurret.Projectile_Type.Mine);
                break;
            case buff_depth_charge_immediately_reload:
                FinishReload(LSTurret.Projectile_Type.DepthCharge);
                break;
            case buff_comsume_item_immediately_reload when buff.Data is [_, var itemId, ..]:
                FinishCooldown((long)itemId);
                break;
        }
    }

    public void RemoveBuff(BuffStatusInfo buff)
    {
        if (buff.BuffStatus == buff_incr_hide_rate && !IsRunning(buff_incr_hide_rate))
            EndSmoke();
        RemoveBuff(buff.BuffStatus);
    }

    /// <summary>Does nothing while another entry of the kind still runs: one fire that is put out leaves the others burning.</summary>
    public void RemoveBuff(BuffStatus kind)
    {
        if (IsRunning(kind))
            return;
        CheckBuffAttribute(kind, add: false);
        if (kind == debuff_fire && !Ship.isSunk)
            Animator.OnShipFire(false);
        else if (TypeOf(kind) == SpeedUp)
            Animator.HideShipSpeedUpFx();
        else if (TypeOf(kind) == DurabilityUp)
            Animator.HideShipDurabilityUpFx();
        if (Ship.IsLocalPlayer)
            BuffSounds.Ended(kind);
    }

    public bool IsBuffEnd(BuffStatus buffType) => !Ship.HasStatus(buffType);

    public bool IsColliding(long playerId) => Ship.ShipData?.IsCollidingPlayer(playerId) == true;

    protected override void OnCreated()
    {
        Ship.BuffAdded.Add(added => AddBuff(added.Buff, added.Seconds, added.Buff.AtkPlayerId));
        Ship.BuffStruck.Add(AddImmiedateBuff);
        Ship.BuffRemoved.Add(RemoveBuff);
    }

    protected override void OnStarted()
    {
        // In a local battle the rules themselves run at this pace.
        if (BattleManager.Mode == BattleManager.BattleMode.PVP)
            Schedule(Process, after: 0, every: 0.2);
    }

    private static string? TypeOf(BuffStatus kind) => GameDataManager.ShareManager.GetBuffType((long)kind);

    private bool IsRunning(BuffStatus kind) => Ship.CountStatus(kind) > 0;

    private void CheckBuffAttribute(BuffStatus kind, bool add)
    {
        if (kind == debuff_motor_breakdown)
        {
            Animator.OnShipPowerSmoke(add);
            Ship.HoldMove(this, add);
        }
        else if (kind == debuff_magazine_breakdown)
        {
            Animator.OnShipTurretSmoke(add);
            Ship.HoldFire(this, add);
        }
    }

    private void EndSmoke()
    {
        if (_battleSmoke.Exists())
            _battleSmoke.DestoryBattleSmlke();
        _battleSmoke = null;
    }

    private void FinishReload(LSTurret.Projectile_Type kind) => Node.SendDown("ImmediatelyFinishReload", kind);

    private void FinishCooldown(long itemId)
    {
        Ship.Battle.GetPlayerBattleData(Ship.playerId)?.ItemData.GetPlayerItem(itemId)?.MakeReady();
        // The buttons show the local player's items only.
        if (Ship.IsLocalPlayer)
            Engine.Receivers.Broadcast("ImmiedatelyFinishCD", itemId);
    }
}
