/*
 * Runs buff rules at the moments of a battle, such as its begin, a shot or a sinking, and collects
 * the results in one shared message. The methods for single moments only add to Effects; the
 * caller sends them with Publish, which also empties the message for the next round. OnBegin is
 * the exception and publishes by itself.
 */
using Hawser;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using static Orvanta.Common.Battle.BuffEffectPos;

namespace Ostrel.Server.Battles;

/// <summary>Lets the crews' skills and talents act at the moments that are no hit, and publishes what they did.</summary>
internal sealed class Talents(Channel channel, BuffHandler buffs)
{
    /// <summary>Gathers until <see cref="Publish"/>.</summary>
    public AutoBattleEffects Effects { get; } = new();

    public void OnBegin(Seat seat)
    {
        // The effects go out before the consumables, so the list sent to the player already
        // reflects what his crew did at the start.
        buffs.BeginWithCrew(seat.Data, Effects);
        Publish();
        channel.Send(seat, HawserPacket.Packet.ConsumableChangedNotify, Scene.Consumables(seat));
    }

    public void OnEnd(Seat seat) => RunAlone(seat, BuffEffPosBattleEnd);

    public void OnFire(Seat seat, BattleAttackType weapon, long count) => RunAlone(seat, BuffEffPosFire, [0, (long)weapon, count]);

    public void OnOxygenUsed(Seat seat) => RunAlone(seat, BuffEffPosAftDeductOxygen, [0]);

    public void OnTakeOff(Seat seat) => RunAlone(seat, BuffEffPosPlaneTakeOff);

    public void OnEvent(Seat seat, ReportEventRequest.EventType what) =>
        buffs.OtherAutoOUseBuffs(seat.Data, BuffEffPosEvent, [0, (long)what, 0], Effects);

    public void OnSinking(Seat wreck, Seat sinker)
    {
        // Both the sinker's own call and the calls for the other ships get this one list, with the
        // victim's id before the sinker's.
        List<long> facts = [0, wreck.Id, sinker.Id, 0, 0];
        buffs.AutoUseBuffs(sinker.Data, wreck.Data, BuffEffPosSink, facts, Effects);
        foreach (Seat seat in channel.Seats)
        {
            if (seat.Ship.IsSunk)
                continue;
            // The talents of the one who sank her have had their turn.
            if (seat != sinker)
                buffs.OtherAutoOUseBuffs(seat.Data, BuffEffPosSink, facts, Effects);
            // Runs for the sinker too, unlike the call above, but for no ship that is sunk.
            buffs.OtherAutoEffectBuffStatus(seat.Data, BuffEffPosSink, facts, Effects);
        }
    }

    public void Publish()
    {
        if (Effects.Effects.Count == 0)
            return;
        // Sending comes first, because the loop and the final Clear empty the very objects that
        // are sent.
        channel.SendAll(HawserPacket.Packet.AutoBattleEffectsNotify, Effects);
        foreach (PlayerBattleEffect effect in Effects.Effects)
        {
            channel.Find(effect.PlayerId)!.Data.ResetBattleEffects();
            effect.EndBuffStatus.Clear();
        }
        Effects.Effects.Clear();
    }

    /// <summary>With the ship as the attacker, and nobody attacked.</summary>
    private void RunAlone(Seat seat, BuffEffectPos moment, List<long>? facts = null)
    {
        // A moment without facts of its own still passes a list with a single 0.
        var hook = new BuffHook(seat.Data, null, HandlingType.HandlingAtker, facts ?? [0]);
        buffs.AutoUseSailorBuffs(hook, moment, Effects);
        buffs.AutoUseSailorBuffStatus(hook, moment, Effects);
    }
}
