using Hawser;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Matches;
using static Orvanta.Common.proto.ReportEventRequest;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Battles;

/// <remarks>
/// What clients report. A report counts only from the client that runs the ship it speaks for. One from any other is ignored, since it
/// may have crossed a handover; one with numbers that cannot be throws.
/// </remarks>
internal sealed partial class Combat
{
    private const int MostKnots = 200,
        MostShots = 64,
        MostFirePoints = 16;

    /// <summary>A ship reports where she is every two seconds; so far she may have sailed since.</summary>
    private const double WayBetweenReports = 40;

    private readonly CollisionManager _collisions = new();
    private readonly PlaneDamagePackets _planeDamages = new();

    public void OnReport(Seat sender, BattlePacket id, ref PacketReader reader)
    {
        switch (id)
        {
            case BattlePacket.UnderAttack:
                OnHit(sender, reader.ReceiveProto<UnderAttackPacket>());
                break;
            case BattlePacket.ShipSeparate:
                OnSeparate(sender, reader.ReceiveProto<ShipSeparate>());
                break;
            case BattlePacket.Attack:
                OnAttack(sender, reader.ReceiveProto<BattleAttack>());
                break;
            case BattlePacket.CaptureEnter or BattlePacket.CaptureExit:
                OnCapture(sender, reader.ReceiveProto<CapturePacket>(), isInside: id == BattlePacket.CaptureEnter);
                break;
            case BattlePacket.FloatDive:
                FloatDivePacket dive = reader.ReceiveProto<FloatDivePacket>();
                // Setting it restarts the count of the current second, so repeating it would save all oxygen.
                if (RunBy(sender, dive.PlayerId)?.Ship is { OxygenCapability: > 0 } boat && boat.UnderWater != dive.UnderWater)
                    boat.SetUnderWater(dive.UnderWater);
                break;
            case BattlePacket.UseItem:
                OnUseItem(sender, reader.ReceiveProto<UseItemRequest>());
                break;
            case BattlePacket.ReportEvent:
                OnEvent(sender, reader.ReceiveProto<ReportEventRequest>());
                break;
            case BattlePacket.PlaneCommand:
                OnPlaneCommand(sender, reader.ReceiveProto<PlaneCommand>());
                break;
            case BattlePacket.PlaneUnderAttack:
                OnFlak(sender, reader.ReceiveProto<PlaneUnderAttacks>());
                break;
        }
        _talents.Publish();
    }

    private static void Require(bool isSane, string what)
    {
        if (!isSane)
            throw new InvalidDataException(what + " cannot be right");
    }

    private static bool IsSane(List<double> data) => data.Count <= 2 && data.TrueForAll(value => value is >= 0 and < 10_000);

    /// <param name="playerId">0 for the sender's own ship.</param>
    private Seat? RunBy(Seat sender, long playerId) =>
        (playerId == 0 ? sender : channel.Find(playerId)) is { } seat && seat.Runner == sender ? seat : null;

    private Seat? CarrierOf(Seat sender, int squadronId) =>
        Array.Find(channel.Seats, seat => seat.Runner == sender && seat.Data.AllPlanes.ContainsKey(squadronId));

    private void OnHit(Seat sender, UnderAttackPacket hit)
    {
        (Seat? attacker, Seat? victim) = (channel.Find(hit.AttackPlayerId), channel.Find(hit.UnderAttackPlayerId));
        Require(attacker is not null && victim is not null && attacker != victim && IsSane(hit.Data), "A hit");
        if (BattleCalculator.IsGun(hit.AttackType))
            Require(hit.Data is [<= 90] or [<= 90, < MostFirePoints], "A shell's angle or place");
        else
            Require(Tally.IsShipWeapon(hit.AttackType) && hit.Data.Count <= 1, "A weapon");

        if (!CollisionManager.IsCollisionPkg(hit))
        {
            if (attacker!.Runner == sender && _allowance.TryTake(attacker, victim!, hit.AttackType))
                Resolve(hit);
            return;
        }
        hit.UnderAttackPlayerVelocity = Math.Clamp(hit.UnderAttackPlayerVelocity, 0, MostKnots);
        if (victim!.Runner != sender || !_allowance.TryTake(attacker!, victim, hit.AttackType))
            return;
        if (_collisions.GetCachedPkg(hit, rules.UnixNow) is not { } partner)
            return;
        Resolve(hit);
        Resolve(partner);
    }

    private void Resolve(UnderAttackPacket hit)
    {
        (Seat attacker, Seat victim) = (channel.Find(hit.AttackPlayerId)!, channel.Find(hit.UnderAttackPlayerId)!);
        if (rules.Calculator.CalculateDamage(hit, attacker.Data, victim.Data, _talents.Effects) is { } damage)
            Publish(damage, attacker, victim);
    }

    private void OnSeparate(Seat sender, ShipSeparate parting)
    {
        if (RunBy(sender, parting.PlayerId) is not { } seat || channel.Find(parting.OtherPlayerId) is not { } other)
            return;
        Separate(seat, other);
        Separate(other, seat);
    }

    private void Separate(Seat seat, Seat from)
    {
        if (seat.Ship.IsSunk || seat.Ship.GetCollisionDebuff(from.Id) is not [_, ..] grinding)
            return;
        seat.Ship.ClearCollisionDebuff(from.Id);
        var change = new ShipChangedInfo { PlayerId = seat.Id };
        change.EndBuffStatus.AddRange(grinding);
        Publish(seat, change);
    }

    private void OnAttack(Seat sender, BattleAttack attack)
    {
        // A missing weapon decodes as 0, which the summary could not encode.
        Require(Enum.IsDefined(attack.Type) && attack.Count is >= 0 and <= MostShots, "A salvo");
        // Planes name their squadron: the host also flies those of robots and absent players.
        bool isByPlanes = attack.Type is BattleAttackType.plane_torpedo or BattleAttackType.plane_bomb;
        Seat? seat = isByPlanes ? CarrierOf(sender, attack.LauncherIds.FirstOrDefault()) : sender;
        if (seat is not { Ship.IsSunk: false })
            return;
        seat.Tally.CountAttack(attack.Type, attack.Count);
        _talents.OnFire(seat, attack.Type, attack.Count);
    }

    private void OnCapture(Seat sender, CapturePacket report, bool isInside)
    {
        if (RunBy(sender, report.PlayerId) is not { } seat)
            return;
        seat.Circle = isInside ? report.CaptureAreaNumber : 0;
        PlaceInCircle(seat);
    }

    /// <summary>What her client says counts only while she is seen there.</summary>
    private void PlaceInCircle(Seat seat)
    {
        foreach (CircleRule circle in circles)
            if (circle.Number == seat.Circle && circle.IsNear(seat.Location.LocationX, seat.Location.LocationZ, WayBetweenReports))
            {
                referee.Enter(seat.Id, circle.Number);
                return;
            }
        referee.Exit(seat.Id);
    }

    private void OnUseItem(Seat sender, UseItemRequest request)
    {
        Seat? seat = RunBy(sender, request.PlayerId);
        string refusal = "";
        ShipChangedInfo? change = seat is { Ship.IsSunk: false } ? seat.Data.UseItem(request.ItemId, out refusal) : null;
        var response = new UseItemResponse
        {
            Success = change is not null,
            Error = refusal,
            PlayerId = seat?.Id ?? request.PlayerId,
            ItemId = request.ItemId,
        };
        if (change is null)
        {
            channel.Send(sender, BattlePacket.UseItem, response);
            return;
        }
        if (seat == sender)
            seat.UsedSupplies.Add(request.ItemId);
        // Everybody counts the use, because any client may be given the ship next.
        channel.SendAll(BattlePacket.UseItem, response);
        Publish(seat!, change);
    }

    /// <summary>Every enemy client reports a sighting, so only a change counts.</summary>
    private void OnEvent(Seat sender, ReportEventRequest report)
    {
        if (channel.Find(report.ReportPlayerId) is not { Ship.IsSunk: false } seat)
            return;
        if (report.Event is EventType.Lighted or EventType.Hidden)
        {
            bool isLighted = report.Event == EventType.Lighted;
            if (seat.Data.IsLighted == isLighted)
                return;
            seat.Data.IsLighted = isLighted;
        }
        else if (seat.Runner != sender)
            return;
        _talents.OnEvent(seat, report.Event);
    }

    private void OnPlaneCommand(Seat sender, PlaneCommand command)
    {
        Seat? carrier = CarrierOf(sender, command.ObjectId);
        if (carrier?.Data.GetPlaneData(command.ObjectId) is not { } squadron)
            return;
        bool wasInTheAir = squadron.Status == PlaneState.TakeOff;
        // A squadron that was shot down has been replaced already, and a take-off is repeated for each new target.
        if (wasInTheAir == (command.Command == PlaneCommandId.TakeOff))
            return;
        // The client's deck timers run in game time, a little off the server's, and the squadron flies whatever is decided here.
        if (command.Command == PlaneCommandId.TakeOff)
            squadron.FlyableAt = default;
        if (squadron.OnHandleComand(command) && command.Command == PlaneCommandId.TakeOff)
            _talents.OnTakeOff(carrier);
    }

    private void OnFlak(Seat sender, PlaneUnderAttacks bursts)
    {
        Require(
            bursts.Packets.Count <= MostShots && bursts.Packets.TrueForAll(burst => burst.Data.Count == 1 && IsSane(burst.Data)),
            "Flak"
        );
        _planeDamages.Packets.Clear();
        foreach (PlaneUnderAttack burst in bursts.Packets)
        {
            if (RunBy(sender, burst.UnderAttackPlayerId) is not { } carrier || channel.Find(burst.AttackPlayerId) is not { } gunner)
                continue;
            // What is left of a salvo must not hit the planes that replace a squadron just shot down.
            if (carrier.Data.GetPlaneData(burst.UnderAttackObjectId) is not { Status: PlaneState.TakeOff } squadron)
                continue;
            if (rules.Calculator.CalculatePlaneDamage(burst, gunner.Data, carrier.Data, _talents.Effects) is not { } damage)
                continue;
            gunner.Tally.CountFlak(damage, squadron.ItemId);
            // The rules reuse their record for the next burst.
            _planeDamages.Packets.Add(WireMessage.Decode<PlaneDamagePacket>(damage.ToBytes()));
        }
        if (_planeDamages.Packets.Count > 0)
            channel.SendAll(BattlePacket.PlaneDamageNotify, _planeDamages);
    }
}
