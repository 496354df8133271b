using System.Buffers.Binary;
using System.Net.Sockets;
using Orvanta.Common;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Connection;

namespace Hawser;

/// <summary>One end of a relay link: cuts the stream into frames of a little-endian length, an id and a body.</summary>
public abstract class RelayConnection(Socket socket, ServerBase? server = null) : ConnectionBase(socket, server)
{
    public const int ProtocolVersion = 12;

    /// <summary>The index of a creation whose template follows as a path.</summary>
    public const ushort TemplateByPath = ushort.MaxValue;

    /// <summary>Bytes of Opus in one <see cref="Packet.VoiceFrame"/>.</summary>
    public const int LongestVoiceFrame = 200;

    public int LongestFrame { get; set; } = 1 << 24;

    /// <summary>Sends whole frames; on a broken link they are dropped, and the receive loop reports the loss.</summary>
    public void Send(ReadOnlySpan<byte> frames)
    {
        try
        {
            if (!IsStop && !frames.IsEmpty)
                Write(frames);
        }
        catch (IOException)
        {
            Stop();
        }
    }

    /// <summary>Runs on a socket thread. The frame begins with its id, and its bytes are valid only during the call.</summary>
    protected abstract void OnFrame(ReadOnlySpan<byte> frame);

    protected sealed override int OnReceived(ReadOnlySpan<byte> received)
    {
        int taken = 0;
        while (received.Length - taken >= sizeof(int) && !IsClosed)
        {
            int length = BinaryPrimitives.ReadInt32LittleEndian(received[taken..]);
            if (length < 1 || length > LongestFrame)
            {
                Log.Default.WarnFormat("{0} sent a relay frame of {1} bytes", Alias, length);
                Stop();
            }
            else if (received.Length - taken - sizeof(int) < length)
                break;
            else
            {
                OnFrame(received.Slice(taken + sizeof(int), length));
                taken += sizeof(int) + length;
            }
        }
        return taken;
    }
}
