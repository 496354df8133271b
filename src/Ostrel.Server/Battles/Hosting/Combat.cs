/*
 * Carries a battle's damage from its cause to its consequences. Hits come in through Publish, from
 * a client's report or from Destroy, while Tick works through burning and other statuses, and then
 * oxygen, ship by ship. A loss by any of these ways ends in OnSunk, which judges it against the
 * earlier losses in _sinkers and passes it to referee, tally, clients and talents. Nothing here
 * locks, yet the dictionaries and the reused _acted and _vitals are shared by these paths, so
 * calls must come one at a time.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;
using static Orvanta.Common.proto.BattleReportChange;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Battles;

/// <summary>The fight: runs the rules on what clients report and on the passing of time, and publishes the results.</summary>
/// <param name="random">For wounds. The rules' own source is theirs alone.</param>
internal sealed partial class Combat(Channel channel, BattleRules rules, Referee referee, IReadOnlyList<CircleRule> circles, Random random)
{
    private readonly Talents _talents = new(channel, rules.Buffs);
    private readonly HitAllowance _allowance = new();
    private readonly List<BuffStatusInfo> _acted = [];
    /// <summary>
    /// Filled anew for each ship whose values changed in a tick, so it must be sent before the loop
    /// goes on to the next.
    /// </summary>
    private readonly OxygenDurabilityPacket _vitals = new();

    /// <summary>Whom each wreck was sunk by.</summary>
    private readonly Dictionary<Seat, Seat> _sinkers = [];

    /// <summary>Which person last hit each ship, and when.</summary>
    private readonly Dictionary<Seat, (Seat Person, DateTime At)> _hunters = [];

    public void Begin()
    {
        foreach (Seat seat in channel.Seats)
            _talents.OnBegin(seat);
    }

    public void End()
    {
        foreach (Seat seat in channel.People)
            _talents.OnEnd(seat);
    }

    public void Tick(double seconds)
    {
        _allowance.Tick(seconds);
        foreach (Seat seat in channel.Seats)
        {
            seat.Way += Seat.FastestShip * seconds;
            if (seat.Ship.IsSunk)
                continue;
            // A client reports only entering and leaving, so the last known location is checked
            // again each tick: a ship that has strayed too far is taken out of the circle without
            // a report.
            if (seat.Circle != 0)
                PlaceInCircle(seat);
            (long, long) before = (seat.Ship.Durability, seat.Ship.Oxygen);
            RunStatuses(seat);
            Breathe(seat);
            // Either step may have sunk her, and then the sinking has already been published.
            if (seat.Ship.IsSunk || before == (seat.Ship.Durability, seat.Ship.Oxygen))
                continue;
            (_vitals.PlayerId, _vitals.CurrentDurability, _vitals.CurrentOxygen) = (seat.Id, seat.Ship.Durability, seat.Ship.Oxygen);
            channel.SendAll(BattlePacket.OxygenDurabilityNotify, _vitals);
        }
        _talents.Publish();
    }

    /// <summary>A ship has lost her runner. The next one reports anew whether she is in a circle or under water.</summary>
    public void ForgetPlace(Seat seat)
    {
        // Without this the next tick would put her back into the circle that her last runner
        // reported.
        seat.Circle = 0;
        referee.Exit(seat.Id);
        if (seat.Ship.UnderWater)
            seat.Ship.SetUnderWater(false);
    }

    /// <summary>One shell that takes all the ship has left.</summary>
    public void Destroy(Seat victim, Seat attacker)
    {
        if (victim.Ship.IsSunk)
            return;
        var damage = new DamagePacket
        {
            AttackPlayerId = attacker.Id,
            UnderAttackPlayerId = victim.Id,
            AttackType = BattleAttackType.ap_gun,
            Value = victim.Ship.DecrDurability(victim.Ship.Durability),
            At = rules.UnixNow,
            Sunk = true,
        };
        Publish(damage, attacker, victim);
        _talents.Publish();
    }

    private void Publish(DamagePacket damage, Seat attacker, Seat victim)
    {
        // Must come before the send, as it adds the lost hands to the same packet.
        Wound(victim, damage);
        Tally.CountHit(attacker, victim, damage);
        // Hits by robots or by her own side leave the earlier entry standing; SinkerOf relies on
        // that.
        if (attacker.IsPerson && attacker.Side != victim.Side)
            _hunters[victim] = (attacker, rules.Now);
        // The referee hears of the sinking only in OnSunk below, so a ship sunk by this hit is
        // still among those afloat. With 5 and 4 afloat, the packet says 8.
        damage.AlivePlayerCount = referee.Afloat(1) + referee.Afloat(2) - (damage.Sunk ? 1 : 0);
        channel.SendAll(BattlePacket.DamagePacketNotify, damage);
        if (damage.Sunk)
            OnSunk(victim, attacker, damage.AttackType, null);
    }

    /// <summary>The stations in the part that was hit lose the share of their hands that the ship lost of her durability.</summary>
    private void Wound(Seat victim, DamagePacket damage)
    {
        foreach (ShipSailorInfo sailor in victim.Ship.SailorData!.Sailors)
        {
            if (sailor.DamageBodyType != damage.Body)
                continue;
            // Adding a random fraction before cutting off keeps the average exact, so small hits
            // count too. 500 damage of 4000 on a station of 30 gives 3.75: 4 hands are lost three
            // times in four, otherwise 3. The share is taken of the full station, hence the cap at
            // the hands still there.
            double expected = (double)sailor.MaxFormation * damage.Value / victim.Ship.MaxDurability;
            int lost = Math.Min(sailor.CurFormation, (int)(expected + random.NextDouble()));
            if (lost == 0)
                continue;
            sailor.CurFormation -= lost;
            damage.SailorInfos.Add(new SailorBattleInfo { PlayerSailorId = sailor.PlayerSailorId, LossFormation = lost });
        }
    }

    private void RunStatuses(Seat seat)
    {
        ShipChangedInfo? change = seat.Data.ProcessShipBuffs(_acted);
        // Credited even when there is no change to publish. Damage whose causer has no seat here
        // is booked to the ship herself.
        foreach (BuffStatusInfo status in _acted)
            if (status.BuffStatus == BuffStatus.debuff_collision || BuffManager.IsDebuff(status.BuffStatus))
                Tally.CountBurn(channel.Find(status.AtkPlayerId) ?? seat, seat, status);
        if (change is null)
            return;
        Publish(seat, change);
        if (change.Sunk)
            OnSunk(seat, SinkerOf(seat, change.SinkPlayerBuff), null, change.SinkPlayerBuff?.BuffStatus);
    }

    /// <summary>
    /// Who lit the fire that finished her. At low grades a person who was hitting her gets the kill before a robot of his side, as robots
    /// also hold their guns for him.
    /// </summary>
    private Seat SinkerOf(Seat seat, BuffStatusInfo? status)
    {
        // Without a known causer she counts as her own sinker, and stays so: _hunters holds only
        // persons of the other side, so the side check below fails. If a robot's fire finishes a
        // three-star ship, a person of its side who hit her 6 seconds ago gets the kill; after 10
        // seconds the robot keeps it.
        Seat sinker = channel.Find(status?.AtkPlayerId ?? 0) ?? seat;
        return
            !sinker.IsPerson
            && seat.Type.Stars <= 3
            && _hunters.TryGetValue(seat, out (Seat Person, DateTime At) hunter)
            && hunter.Person.Side == sinker.Side
            && rules.Now - hunter.At < TimeSpan.FromSeconds(10)
            ? hunter.Person
            : sinker;
    }

    private void Breathe(Seat seat)
    {
        PlayerShipData ship = seat.Ship;
        // The statuses that ran just before may have sunk her, and she must not sink twice.
        if (ship.IsSunk || ship.OxygenCapability == 0)
            return;
        long before = ship.Oxygen;
        ship.UpdateOxygen(out _, out bool hasSuffocated);
        if (hasSuffocated)
        {
            Publish(seat, new ShipChangedInfo { PlayerId = seat.Id, Sunk = true });
            OnSunk(seat, seat, null, null);
        }
        else if (ship.Oxygen < before)
            _talents.OnOxygenUsed(seat);
    }

    private void Publish(Seat seat, ShipChangedInfo change)
    {
        (change.Durability, change.Oxygen, change.At) = (seat.Ship.Durability, seat.Ship.Oxygen, rules.UnixNow);
        channel.SendAll(BattlePacket.ShipChangedNotify, change);
    }

    private void OnSunk(Seat wreck, Seat sinker, BattleAttackType? weapon, BuffStatus? status)
    {
        // Judged before this loss is recorded, or it would itself rule out first blood. Suicides
        // and sinkings by the own side don't use first blood up. Revenge is for a sinker that this
        // wreck had sunk earlier, for instance when a fire lit by a ship already lost finishes
        // her.
        SinkType type =
            sinker == wreck ? SinkType.suicide
            : sinker.Side == wreck.Side ? SinkType.sink_by_alliance
            : !_sinkers.Any(earlier => earlier.Key.Side != earlier.Value.Side) ? SinkType.first_blood
            : _sinkers.GetValueOrDefault(sinker) == wreck ? SinkType.revenge
            : SinkType.none;
        _sinkers[wreck] = sinker;
        wreck.Data.SunkAt = rules.Now;
        referee.Sink(wreck.Id);
        Tally.CountSinking(sinker, wreck, weapon, status, rules.UnixNow, isFirstBlood: type == SinkType.first_blood);
        // Both alliance counts go by the side of the lost ships, whoever sank them, and include
        // this wreck. If her side has now lost 3 and the other 2, AtkAllianceSinks is 3 and
        // UnderAllianceSinks 2, even after a suicide.
        channel.SendAll(
            BattlePacket.ReportChangeNotify,
            new BattleReportChange
            {
                UnderAtkPlayerId = wreck.Id,
                AtkPlayerId = sinker.Id,
                Type = type,
                AtkSerialSinks = sinker.Side == wreck.Side ? 0 : sinker.Tally.Totals.Sinks,
                UnderAllianceSinks = _sinkers.Keys.Count(sunk => sunk.Side != wreck.Side),
                AtkAllianceSinks = _sinkers.Keys.Count(sunk => sunk.Side == wreck.Side),
            }
        );
        _talents.OnSinking(wreck, sinker);
    }
}
