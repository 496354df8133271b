using System.Buffers.Binary;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net.Service;

/// <summary>
/// The unit of the game server's protocol: a request, the reply to one, or a push, which is a request that wants no
/// reply. On the wire: 2 bytes id, 2 bytes command, 1 byte flags, 1 byte error code if there is one, then the body.
/// Numbers are big-endian.
/// </summary>
public struct ServicePacket
{
    /// <summary>Length of the header without the error byte.</summary>
    public const int BASE_HEAD_LEN = 5;

    /// <summary>Longer bodies are deflated on a connection that compresses.</summary>
    public const int CompressThreshold = 1024;

    private const int BodyTypeBits = 0x07;
    private const int ResponseBit = 0x10;
    private const int NeedResponseBit = 0x20;
    private const int ErrorBit = 0x40;
    private const int CompressBit = 0x80;

    /// <summary>Number of the request; its reply carries the same.</summary>
    public ushort Id { get; set; }

    /// <summary>Service id in the high byte, command id in the low byte.</summary>
    public ushort Cmd { get; set; }

    public BodyType BType { get; set; }

    public bool Response { get; set; }

    public bool NeedResponse { get; set; }

    public Error Error { get; set; }

    public object? Data { get; set; }

    public readonly bool HasError => Error != Error.None;

    /// <summary>The body as log lines may show it.</summary>
    public readonly string DataDesc => Body.Describe(Data);

    /// <summary>Reads the header and leaves the body, still as it travelled, in <paramref name="body"/>.</summary>
    /// <exception cref="InvalidDataException">The payload is shorter than its header.</exception>
    public static ServicePacket ReadHeader(ReadOnlySpan<byte> payload, out ReadOnlySpan<byte> body, out bool deflated)
    {
        if (payload.Length < BASE_HEAD_LEN)
            throw new InvalidDataException("packet shorter than its header");
        int flags = payload[4];
        var packet = new ServicePacket
        {
            Id = BinaryPrimitives.ReadUInt16BigEndian(payload),
            Cmd = BinaryPrimitives.ReadUInt16BigEndian(payload[2..]),
            BType = (BodyType)(flags & BodyTypeBits),
            Response = (flags & ResponseBit) != 0,
            NeedResponse = (flags & NeedResponseBit) != 0,
        };
        body = payload[BASE_HEAD_LEN..];
        if ((flags & ErrorBit) != 0)
        {
            if (body.IsEmpty)
                throw new InvalidDataException("packet without its error byte");
            packet.Error = (Error)body[0];
            body = body[1..];
        }
        deflated = (flags & CompressBit) != 0;
        return packet;
    }

    /// <summary>Appends header and body to a frame.</summary>
    internal readonly void WriteTo(ByteQueue frame, bool compress)
    {
        int start = frame.Count;
        int headLength = BASE_HEAD_LEN + (HasError ? 1 : 0);
        frame.GetSpan(headLength);
        frame.Advance(headLength);

        BodyType written = Body.Write(frame, Data, BType);
        bool deflated = compress && frame.Count - start - headLength > CompressThreshold;
        if (deflated)
            Deflated.Pack(frame, start + headLength);

        Span<byte> head = frame.Span[start..];
        BinaryPrimitives.WriteUInt16BigEndian(head, Id);
        BinaryPrimitives.WriteUInt16BigEndian(head[2..], Cmd);
        head[4] = (byte)(
            (int)written
            | (Response ? ResponseBit : 0)
            | (NeedResponse ? NeedResponseBit : 0)
            | (HasError ? ErrorBit : 0)
            | (deflated ? CompressBit : 0)
        );
        if (HasError)
            head[5] = (byte)Error;
    }
}
