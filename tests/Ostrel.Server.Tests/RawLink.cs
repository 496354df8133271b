using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Orvanta.Common.Net.Service;

namespace Ostrel.Server.Tests;

/// <summary>A bare socket to the server, for clients that do not behave: it reads only when it is told to.</summary>
public sealed class RawLink : IDisposable
{
    private const byte WantsReply = 0x20;

    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };

    public RawLink(int port) => _socket.Connect(IPAddress.Loopback, port);

    public static byte[] Request(ServiceFile.Command command, string text = "") =>
        Request(command, BodyType.String, Encoding.UTF8.GetBytes(text));

    public static byte[] Request(ServiceFile.Command command, BodyType type, byte[] body)
    {
        byte[] frame = [0, 0, 0, 0, 0, 1, command.ServiceId, command.Id, (byte)(WantsReply | (byte)type), .. body];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        return frame;
    }

    /// <summary>False when the server closed the connection before all was sent.</summary>
    public bool Send(byte[] frame, int times = 1)
    {
        byte[] burst = [.. Enumerable.Repeat(frame, Math.Min(times, 100)).SelectMany(bytes => bytes)];
        try
        {
            for (int sent = 0; sent < times; sent += 100)
                _socket.Send(burst);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>Reads and drops what comes. True when the server closes the connection before it has been silent for so long.</summary>
    public bool IsClosedWithin(TimeSpan silence)
    {
        byte[] buffer = new byte[1 << 16];
        // Poll would not do: it answers "nothing to read" for a moment while a reset arrives.
        _socket.ReceiveTimeout = (int)silence.TotalMilliseconds;
        try
        {
            while (_socket.Receive(buffer) > 0) { }
            return true;
        }
        catch (SocketException error)
        {
            return error.SocketErrorCode != SocketError.TimedOut;
        }
    }

    /// <summary>Ends the connection with a reset, as a killed client does.</summary>
    public void Dispose() => _socket.Close(timeout: 0);
}
