using System.Buffers;
using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text;

namespace Orvanta.Common.Net.Connection;

/// <summary>
/// Cuts the stream into frames: a big-endian length of 4 bytes, which counts itself, then the payload. Frames are
/// handled one after the other, in the order in which they came.
/// </summary>
public class LengthConnection(Socket socket, ServerBase? server = null) : ConnectionBase(socket, server)
{
    public const int BufLenLen = 4;
    public const int PacketMaxLen = 0x1400000;

    private const int Incomplete = 0;
    private const int Refused = -1;

    [ThreadStatic]
    private static ByteQueue? s_frame;

    /// <summary>The most bytes of one packet that this end takes in, as it travels and unpacked; null for all that fit a frame.</summary>
    public int? LongestReceived => Server?.Limits?.LongestPacket;

    private int LongestFrame => LongestReceived ?? PacketMaxLen;

    public void Send(ReadOnlySpan<byte> payload)
    {
        ByteQueue frame = BeginFrame();
        frame.Write(payload);
        SendFrame(frame);
    }

    public override void Response(object? ret, Error error = Error.None) =>
        Send(ret as byte[] ?? Encoding.UTF8.GetBytes(Describe(ret, error)));

    /// <summary>Receives one frame's payload; the bytes are there only during the call.</summary>
    protected virtual void HandleData(ReadOnlySpan<byte> payload) { }

    /// <summary>This thread's own buffer, into which a payload is written for <see cref="SendFrame"/>.</summary>
    private protected static ByteQueue BeginFrame()
    {
        ByteQueue frame = s_frame ??= new ByteQueue();
        frame.Clear();
        frame.GetSpan(BufLenLen);
        frame.Advance(BufLenLen);
        return frame;
    }

    private protected void SendFrame(ByteQueue frame)
    {
        if (frame.Count > PacketMaxLen)
            throw new InvalidDataException($"{frame.Count} bytes are too many for one packet");
        BinaryPrimitives.WriteInt32BigEndian(frame.Span, frame.Count);
        Write(frame.Span);
    }

    protected sealed override int OnReceived(ReadOnlySpan<byte> received)
    {
        int taken = 0;
        int length = FrameLength(received);
        bool mayGoOn = true;
        while (length > 0 && mayGoOn && !IsClosed)
        {
            if (Ticket?.AllowsPacket() == false)
            {
                Log.Default.WarnFormat("{0} dropped: too many packets before the login", Alias);
                Stop();
                break;
            }
            ReadOnlySpan<byte> payload = received.Slice(taken + BufLenLen, length - BufLenLen);
            taken += length;
            length = FrameLength(received[taken..]);
            MoreFollows(length > 0);
            HandleData(payload);
            mayGoOn = !IsTurnOver;
        }
        if (length == Refused)
            Refuse(BinaryPrimitives.ReadUInt32BigEndian(received[taken..]));
        return taken;
    }

    private int FrameLength(ReadOnlySpan<byte> received)
    {
        if (received.Length < BufLenLen)
            return Incomplete;
        uint length = BinaryPrimitives.ReadUInt32BigEndian(received);
        if (length < BufLenLen || length > LongestFrame)
            return Refused;
        return length <= received.Length ? (int)length : Incomplete;
    }

    /// <summary>After a length that cannot be, nothing in the stream can be trusted: the link ends.</summary>
    private void Refuse(uint length)
    {
        string reason =
            length < BufLenLen
                ? $"packet length 0X{length:X8} < 0X{BufLenLen:X8}"
                : $"packet length 0X{length:X8} exceeds 0X{LongestFrame:X8}";
        Log.Default.Write(PeerFaultLevel, $"{Alias} {reason}");
        Response(reason, Error.PacketLengthExceeded);
        Stop();
    }
}
