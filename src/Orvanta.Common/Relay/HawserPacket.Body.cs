using System.Buffers.Binary;
using Orvanta.Common;
using Orvanta.Common.proto;

namespace Hawser;

/// <remarks>After the sub-id each argument is a 16-bit length and a message.</remarks>
public static partial class HawserPacket
{
    /// <summary>Appends a whole frame. A message too long for its length field is logged and leaves nothing behind.</summary>
    /// <param name="message">Null for a packet without arguments.</param>
    public static ReadOnlySpan<byte> Send(PacketWriter writer, Packet id, WireMessage? message = null)
    {
        writer.Begin(Hawser.Packet.Custom).Write((byte)id);
        if (message is null)
            return writer.End();
        int start = writer.Length;
        message.WriteTo(writer.Write((short)0));
        Span<byte> argument = writer.WrittenFrom(start);
        if (argument.Length - sizeof(short) <= short.MaxValue)
        {
            BinaryPrimitives.WriteInt16LittleEndian(argument, (short)(argument.Length - sizeof(short)));
            return writer.End();
        }
        Log.Default.ErrorFormat("The battle packet {0} has {1} bytes and was not sent", id, argument.Length);
        writer.Cancel();
        return writer.Written;
    }

    /// <summary>Appends a frame with a player id: bare from a client, as an argument of 8 bytes from the server.</summary>
    public static ReadOnlySpan<byte> SendId(PacketWriter writer, Packet id, long playerId)
    {
        writer.Begin(Hawser.Packet.Custom).Write((byte)id);
        if (id == Packet.DropControlPlayerNotify)
            writer.Write((short)sizeof(long));
        return writer.Write(playerId).End();
    }

    public static T ReceiveProto<T>(this ref PacketReader reader)
        where T : WireMessage, new() => WireMessage.Decode<T>(reader.ReadBytes(reader.Read<short>()));

    /// <summary>The argument of <see cref="Packet.DropControlPlayerNotify"/>.</summary>
    public static long ReceiveId(this ref PacketReader reader) => new PacketReader(reader.ReadBytes(reader.Read<short>())).Read<long>();
}
