using System.Numerics;
using Hawser;
using Orvanta.Common.proto;

namespace Ostrel.Server.Battles;

/// <summary>The networked objects of a match: hands out their ids, knows who may speak for each, and forwards their remote calls.</summary>
internal sealed class NetworkObjects(Channel channel)
{
    /// <summary>0 means none and 1 the aim point; clients make up their own ids from the upper bound on.</summary>
    private const uint FirstId = 2,
        IdBound = 0x800000;

    private const byte ShipCreation = 14,
        ShellCreation = 10,
        TorpedoCreation = 11,
        PositionCall = 62,
        RotationCall = 63,
        OwnerCall = 66,
        Persistent = 1;

    /// <summary>For one ship: far more shells, torpedoes and flak bursts than she can have under way.</summary>
    private const int MostProjectiles = 400,
        LongestCreation = 256;

    /// <summary>For each ship and squadron. No client of ours needs nearly as much.</summary>
    private const int MostSavedCalls = 16,
        LongestSavedCall = 1024;

    /// <summary>A shell created below the sea goes straight into the client's depot.</summary>
    private static readonly Vector3 s_outOfSight = new(-10_000);

    private readonly Dictionary<uint, Entry> _objects = [];
    private readonly Dictionary<Seat, int> _projectiles = [];
    private readonly Dictionary<Seat, List<uint>> _lostOf = [];
    private uint _nextId = FirstId;

    /// <summary>An id for a ship or one of her squadrons. Whoever runs the ship speaks for it.</summary>
    public int Add(Seat ship) => (int)Add(new Entry(ship, Creator: null));

    /// <summary>Creates a projectile on every client. Ships come only with the server's list.</summary>
    public void Create(Seat sender, ref PacketReader reader, long now)
    {
        if (reader.Rest.Length > LongestCreation || reader.Read<ushort>() != RelayConnection.TemplateByPath)
            throw new InvalidDataException("A creation is too long, or names no path");
        byte flag = reader.Read<byte>();
        ReadOnlySpan<byte> request = reader.Rest;
        (string template, byte kind, object?[] arguments) = (reader.ReadString(), reader.Read<byte>(), reader.ReadArguments());
        if (kind == ShipCreation || flag == 0)
            throw new InvalidDataException("Clients create only projectiles");
        // Hits are reported by the client that runs the projectile's ship, so nobody may launch one for another's.
        if (Array.Find(arguments, argument => argument is long) is not long owner || channel.Find(owner) is not { } ship)
            throw new InvalidDataException("A projectile belongs to no ship");
        if (ship.Runner != sender || _projectiles.GetValueOrDefault(ship) >= MostProjectiles)
            return;

        var entry = new Entry(ship, sender);
        uint id = Add(entry);
        _projectiles[ship] = _projectiles.GetValueOrDefault(ship) + 1;
        channel.SendAll(BeginCreation(sender, id).WriteBytes(request).End());
        if (kind == TorpedoCreation)
            entry.Torpedo = new TorpedoRun(template, arguments, now);
        if (flag != Persistent)
            return;
        if (kind == ShellCreation)
            arguments[0] = s_outOfSight;
        entry.Saved = BeginCreation(sender, id).WriteString(template).Write(kind).WriteArguments(arguments).End().ToArray();
    }

    /// <summary>An object that the sender may not destroy, or that only he knows, goes on his client alone.</summary>
    public void Destroy(Seat sender, uint id)
    {
        if (_objects.GetValueOrDefault(id) is { Creator: not null } entry && (entry.Creator == sender || entry.Ship.Runner == sender))
            Remove(id);
        else
            channel.Send(sender, Destruction(id));
    }

    /// <param name="frame">With its id: it is passed on as it came.</param>
    public void Forward(Seat sender, Seat? host, ReadOnlySpan<byte> frame)
    {
        var reader = new PacketReader(frame);
        var kind = (Packet)reader.Read<byte>();
        Seat? receiver = kind == Packet.ForwardToPlayer ? channel.Find(reader.Read<long>()) : host;
        uint address = reader.Read<uint>();
        // Ships change hands only by the server's word. A call may also cross a handover, which is nobody's fault.
        if ((byte)address == OwnerCall || _objects.GetValueOrDefault(address >> 8) is not { } entry || entry.Speaker != sender)
            return;
        if (entry.Ship.ObjectId == address >> 8 && (byte)address is PositionCall or RotationCall)
            Follow(entry.Ship, reader.ReadArguments());

        ReadOnlySpan<byte> copy = channel.Begin(kind).WriteBytes(frame[1..]).End();
        if (kind is Packet.ForwardToAllSaved or Packet.ForwardToOthersSaved && entry.Creator is null)
            entry.Save((byte)address, copy);
        if (kind is not (Packet.ForwardToHost or Packet.ForwardToPlayer))
            channel.SendAll(copy, except: kind is Packet.ForwardToOthers or Packet.ForwardToOthersSaved ? sender : null);
        else if (receiver is { IsPresent: true })
            channel.Send(receiver, copy);
    }

    /// <summary>Brings a client up to date; it skips the creations that it has.</summary>
    public void Replay(Seat to, long now)
    {
        _lostOf.Remove(to, out List<uint>? lost);
        foreach (uint id in lost ?? [])
            channel.Send(to, Destruction(id));
        foreach ((uint id, Entry entry) in _objects)
            if (entry.Torpedo is { } torpedo && torpedo.ArgumentsAt(now) is { } rest)
                channel.Send(
                    to,
                    BeginCreation(entry.Creator!, id).WriteString(torpedo.Template).Write(TorpedoCreation).WriteArguments(rest).End()
                );
            else
                channel.Send(to, entry.Saved);
    }

    /// <summary>Tells a client what was last said of each ship and squadron. It heeds that only for those that it does not run.</summary>
    public void RepeatCalls(Seat to)
    {
        foreach (Entry entry in _objects.Values)
        foreach ((_, byte[] frame) in entry.SavedCalls)
            channel.Send(to, frame);
    }

    /// <summary>Whoever runs the ship next has her shells, mines and running torpedoes. Nobody would end what else she has fired.</summary>
    public void DropCreationsOf(Seat creator, long now)
    {
        List<uint> lost =
        [
            .. _objects
                .Where(known =>
                    known.Value.Creator == creator && known.Value.Saved is null && known.Value.Torpedo?.ArgumentsAt(now) is null
                )
                .Select(known => known.Key),
        ];
        lost.ForEach(Remove);
        _lostOf[creator] = lost;
    }

    /// <summary>Nobody else knows where the ships are when the only player restarts his game.</summary>
    private static void Follow(Seat ship, object?[] pose)
    {
        if (pose is [Vector3 position, ..])
            ship.SailTo(position);
        else if (pose is [Quaternion rotation])
            ship.TurnTo(Vector3.Transform(Vector3.UnitZ, rotation));
    }

    private uint Add(Entry entry)
    {
        while (!_objects.TryAdd(_nextId, entry))
            _nextId = _nextId + 1 == IdBound ? FirstId : _nextId + 1;
        uint id = _nextId;
        _nextId = id + 1 == IdBound ? FirstId : id + 1;
        return id;
    }

    private void Remove(uint id)
    {
        _objects.Remove(id, out Entry? entry);
        _projectiles[entry!.Ship]--;
        channel.SendAll(Destruction(id));
    }

    private PacketWriter BeginCreation(Seat creator, uint id) =>
        channel.Begin(Packet.ResponseCreate).Write(creator.Id).Write(RelayConnection.TemplateByPath).Write(id);

    private ReadOnlySpan<byte> Destruction(uint id) => channel.Begin(Packet.ResponseDestroy).Write((ushort)1).Write(id).End();

    /// <param name="Creator">Null for a ship or a squadron.</param>
    private sealed record Entry(Seat Ship, Seat? Creator)
    {
        public Seat? Speaker => Creator ?? Ship.Runner;

        public TorpedoRun? Torpedo { get; set; }

        /// <summary>The frame that creates it for those who come later.</summary>
        public byte[]? Saved { get; set; }

        /// <summary>The latest of each kind, in the order in which they came.</summary>
        public List<(byte Call, byte[] Frame)> SavedCalls { get; } = [];

        /// <summary>Ships report their speed several times a second, so the memory of the last frame is used again.</summary>
        public void Save(byte call, ReadOnlySpan<byte> frame)
        {
            byte[] copy = [];
            for (int i = 0; i < SavedCalls.Count; i++)
                if (SavedCalls[i].Call == call)
                {
                    copy = SavedCalls[i].Frame;
                    SavedCalls.RemoveAt(i);
                    break;
                }
            if (frame.Length > LongestSavedCall || SavedCalls.Count == MostSavedCalls)
                return;
            if (copy.Length != frame.Length)
                copy = new byte[frame.Length];
            frame.CopyTo(copy);
            SavedCalls.Add((call, copy));
        }
    }
}
