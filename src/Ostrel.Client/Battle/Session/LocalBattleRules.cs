/*
 * Settles battle reports on this machine: Send sorts each message by its type, and the outcome of
 * a hit, flak burst or used item goes back through a notify method of the battle. Hits and flak
 * take their numbers from the battle's calculator, while captures go straight to the skirmish
 * referee. The one thing kept between calls is the collision manager, where a ramming report waits
 * for its counterpart.
 */
using Hawser;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Decides hits, rams and item use on this machine, in battles without a server. Statistics have no reader here.</summary>
internal sealed class LocalBattleRules(BattleManager battle) : IBattleReports
{
    private readonly CollisionManager _collisions = new();

    public void Send(HawserPacket.Packet id, WireMessage? message = null)
    {
        // A message of another type, or a capture without a referee, matches no case and is
        // dropped. The id counts only for captures, where anything but CaptureEnter means leaving.
        switch (message)
        {
            case UnderAttackPacket hit:
                ProcessHitUnderPVE(hit);
                break;
            case PlaneUnderAttack burst:
                ProcessFlak(burst);
                break;
            case PlaneCommand { Command: PlaneCommandId.TakeOff } order:
                battle.GetGamePlane(order.ObjectId)?.Data.Status = PlaneState.TakeOff;
                break;
            case UseItemRequest use:
                UseItem(use);
                break;
            case CapturePacket place when battle.Engine.Singles.Get<Skirmish>()?.Referee is { } referee:
                long playerId = place.PlayerId == 0 ? battle.LocalPlayerId : place.PlayerId;
                if (id == HawserPacket.Packet.CaptureEnter)
                    referee.Enter(playerId, place.CaptureAreaNumber);
                else
                    referee.Exit(playerId);
                break;
        }
    }

    public void SendId(HawserPacket.Packet id, long playerId) { }

    private void ProcessHitUnderPVE(UnderAttackPacket hit)
    {
        // An ordinary hit is settled at once. A ramming report has no effect until the collision
        // manager returns its partner; then both are settled, each with its own attacker and
        // victim.
        if (!CollisionManager.IsCollisionPkg(hit))
            Resolve(hit);
        else if (_collisions.GetCachedPkg(hit, battle.Rules.UnixNow) is { } partner)
        {
            Resolve(hit);
            Resolve(partner);
        }
    }

    private void Resolve(UnderAttackPacket hit)
    {
        // What is still in the air when a battle is decided sinks nobody.
        if (
            !battle.IsBattleEnd
            && battle.GetPlayerBattleData(hit.AttackPlayerId) is { } attacker
            && battle.GetPlayerBattleData(hit.UnderAttackPlayerId) is { } victim
        )
            battle.OnDamagePacketNotify(battle.Rules.Calculator.CalculateDamage(hit, attacker, victim, null));
    }

    private void ProcessFlak(PlaneUnderAttack burst)
    {
        if (
            battle.GetPlayerBattleData(burst.AttackPlayerId) is not { } attacker
            || battle.GetPlayerBattleData(burst.UnderAttackPlayerId) is not { } victim
            || victim.GetPlaneData(burst.UnderAttackObjectId) is not { } plane
        )
            return;
        // The rules replace a lost squadron, and so does the squadron when it hears of it. Here both draw on one garage.
        int spare = victim.ShipData.GetPlanesFromGarage(plane.Type);
        // Say there are 5 spares and the calculator takes one: the garage drops to 4, is set back
        // to 5, and only the squadron's own draw counts. Without the reset it would end at 3.
        PlaneDamagePacket? damage = battle.Rules.Calculator.CalculatePlaneDamage(burst, attacker, victim, null);
        victim.ShipData.PlanesInGarage[plane.Type] = spare;
        battle.OnPlaneDamageNotify(damage);
    }

    private void UseItem(UseItemRequest use)
    {
        // Player id 0 means the local player. A sunk ship, or an item that yields no change, ends
        // the call without a notice.
        long playerId = use.PlayerId == 0 ? battle.LocalPlayerId : use.PlayerId;
        if (
            battle.GetPlayerBattleData(playerId) is not { ShipData.IsSunk: false } player
            || player.UseItem(use.ItemId, out _) is not { } change
        )
            return;
        (change.Durability, change.Oxygen) = (player.ShipData.Durability, player.ShipData.Oxygen);
        battle.OnShipChangeNotify(change);
        if (playerId == battle.LocalPlayerId)
            battle.Engine.Receivers.Broadcast("UseItmeSuccess", use.ItemId);
    }
}
