using System.Numerics;
using Hawser;
using Orvanta.Common.proto;

namespace Ostrel.Server.Battles;

/// <summary>
/// Keeps every ship in the hands of a client that is there. The host runs the robots and the ships of absent players; a player gets his
/// own back when he returns.
/// </summary>
internal sealed class Handovers(Channel channel, Combat combat)
{
    /// <summary>Milliseconds that a returning player waits for the pose of his ship.</summary>
    private const long LongestAnswer = 1500;

    private bool _hasBegun;

    /// <summary>Null while no client is present.</summary>
    public Seat? Host { get; private set; }

    /// <summary>Called before the client counts as present: it learns of the owners with the state of the scene.</summary>
    public void Arrive(Seat seat)
    {
        if (Host is not null)
            return;
        Host = seat;
        Adopt();
    }

    /// <summary>Whoever joins while nobody is present takes himself for the host.</summary>
    public void NameHost(Seat to) => channel.Send(to, channel.Begin(Packet.ResponseSetHost).Write((Host ?? to).Id).End());

    public void Depart(Seat seat)
    {
        seat.ReturnAt = 0;
        foreach (Seat ship in channel.Seats)
            if (ship.Runner == seat)
                combat.ForgetPlace(ship);
        if (Host == seat)
            Appoint(channel.People.Where(other => other.IsPresent).OrderByDescending(other => other.IsReady).FirstOrDefault());
        Adopt();
    }

    /// <summary>The fight starts, if need be without those who are still loading.</summary>
    public void Begin()
    {
        _hasBegun = true;
        if (!Host!.IsReady)
            Appoint(Array.Find(channel.People, seat => seat is { IsPresent: true, IsReady: true }));
        Adopt();
    }

    /// <summary>
    /// The runner of the player's ship is asked where she is. Her exact pose, which it sends to every newcomer, travels ahead of the answer.
    /// </summary>
    public void AskBack(Seat seat, long now)
    {
        if (seat.Runner == seat)
            return;
        seat.ReturnAt = now + LongestAnswer;
        channel.Send(seat.Runner!, HawserPacket.SendId(new PacketWriter(), HawserPacket.Packet.DropControlPlayerNotify, seat.Id));
    }

    public void OnLastPlace(Seat sender, ControlPlayer report)
    {
        if (channel.Find(report.PlayerId) is not { ReturnAt: > 0 } seat || seat.Runner != sender)
            return;
        if (report.Location is { } at)
            seat.SailTo(new Vector3(at.LocationX, at.LocationY, at.LocationZ), at.Angle);
        Give(seat, seat);
    }

    public void Tick(long now)
    {
        foreach (Seat seat in channel.People)
        {
            if (seat.ReturnAt == 0 || now < seat.ReturnAt)
                continue;
            // Nobody has told his client where she is now, so she goes on from where it last saw her.
            seat.Way = Seat.LargestMap;
            Give(seat, seat);
        }
    }

    private void Appoint(Seat? host)
    {
        Host = host;
        if (host is not null)
            channel.SendAll(channel.Begin(Packet.ResponseSetHost).Write(host.Id).End());
    }

    /// <summary>Before the start a person's ship waits for him.</summary>
    private void Adopt()
    {
        if (Host is null)
            return;
        foreach (Seat ship in channel.Seats)
        {
            bool isRun = ship.Runner is { IsPresent: true } runner && (runner.IsReady || !_hasBegun);
            if (!isRun && (_hasBegun || !ship.IsPerson))
                Give(ship, Host);
        }
    }

    private void Give(Seat ship, Seat runner)
    {
        if (runner == ship)
            ship.ReturnAt = 0;
        if (ship.Runner == runner)
            return;
        ship.Runner = runner;
        combat.ForgetPlace(ship);
        channel.SendAll(HawserPacket.Packet.SyncPlayerControler, new PlayerControler { PlayerId = ship.Id, ControlBy = runner.Id });
    }
}
