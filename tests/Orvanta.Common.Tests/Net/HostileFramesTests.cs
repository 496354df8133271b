/*
 * Sends malformed traffic through raw sockets to a real ServiceLink and shows that the server
 * still answers afterwards. Frame puts the length before a packet, BadPacket makes random ones,
 * and ReadUntil skips replies until the expected one comes. The generator has a fixed seed, so a
 * failing storm can be repeated.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Net.Sockets;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

/// <summary>A seeded storm of bad bytes: whatever comes, the next good packet is served.</summary>
public sealed class HostileFramesTests : IDisposable
{
    private const int Rounds = 20;
    private const int FramesInRound = 1000;

    private readonly ServiceLink _link = new(compress: true, new PlayerService());
    private readonly Random _random = new(1);

    public void Dispose() => _link.Dispose();

    [Fact]
    public async Task A_link_that_gets_bad_packets_goes_on()
    {
        using Socket socket = await Connect();
        // Until a login has succeeded nothing else is served, so this one goes ahead of the storm.
        await socket.SendAsync(Frame([0, 1, 5, 1, 0x23, (byte)'9']));
        for (int round = 1; round <= Rounds; round++)
        {
            // The round's number, high byte first, comes back in the reply, which ties the reply
            // to this round: round 3 is 0, 3.
            byte[] number = [(byte)(round >> 8), (byte)round];
            // Reading starts before the storm, because replies that nobody takes could fill the
            // buffers and block both ends.
            Task answered = ReadUntil(socket, [.. number, 5, 4, 0x15, 8, 7]);
            for (int i = 0; i < FramesInRound; i++)
                await socket.SendAsync(Frame(BadPacket()));
            await socket.SendAsync(Frame([.. number, 5, 4, 0x25, 8, 7]));
            await answered.WaitAsync(TimeSpan.FromSeconds(30));
        }
    }

    [Fact]
    public async Task A_small_packet_cannot_fill_the_memory()
    {
        using Socket socket = await Connect();
        using var bomb = new MemoryStream();
        // 65 MiB of zeros shrink to a small fraction; the inner block closes the deflater, which
        // writes its last bytes, before the packet is built.
        using (var deflate = new DeflateStream(bomb, CompressionLevel.Fastest, leaveOpen: true))
            for (int i = 0; i < 65; i++)
                deflate.Write(new byte[1024 * 1024]);
        Task refused = ReadUntil(socket, [0, 2, 5, 3, 0x53, 0x11]);
        await socket.SendAsync(Frame([0, 2, 5, 3, 0xA1, .. bomb.ToArray()]));
        await refused.WaitAsync(TimeSpan.FromSeconds(30));
    }

    [Fact]
    public async Task The_server_goes_on_when_links_send_no_frames_at_all()
    {
        for (int i = 0; i < 100; i++)
        {
            using Socket socket = await Connect();
            byte[] noise = new byte[_random.Next(200)];
            _random.NextBytes(noise);
            await socket.SendAsync(noise);
        }
        Assert.Equal(4, _link.Call<long>(_link.Connect(), "Player.Double", 2L));
    }

    /// <summary>Noise, a known command with noise as its body, or a good packet with a few bits turned.</summary>
    private byte[] BadPacket()
    {
        byte[] packet = new byte[_random.Next(60)];
        _random.NextBytes(packet);
        // The draws that match no case, a 2 or a 0 with at most four bytes, leave plain noise,
        // which may be empty.
        switch (_random.Next(3))
        {
            case 0 when packet.Length > 4:
                packet[2] = 5;
                packet[3] = (byte)_random.Next(11);
                break;
            case 1:
                packet = [0, 9, 5, 3, 0x25, .. new ProtoString { Text = "some text" }.ToBytes()];
                // One to four flips; two that hit the same bit cancel out, so the packet can still
                // be good.
                for (int i = _random.Next(4); i >= 0; i--)
                    packet[_random.Next(packet.Length)] ^= (byte)(1 << _random.Next(8));
                break;
        }
        return packet;
    }

    private async Task<Socket> Connect()
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync(_link.Address);
        return socket;
    }

    private static byte[] Frame(byte[] packet)
    {
        byte[] frame = [0, 0, 0, 0, .. packet];
        // The length counts its own four bytes: a packet of 2 bytes gives 6.
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        return frame;
    }

    private static async Task ReadUntil(Socket socket, byte[] reply)
    {
        using var stream = new NetworkStream(socket);
        byte[] length = new byte[4],
            packet = [];
        while (!packet.AsSpan().StartsWith(reply))
        {
            await stream.ReadExactlyAsync(length);
            packet = new byte[BinaryPrimitives.ReadInt32BigEndian(length) - 4];
            await stream.ReadExactlyAsync(packet);
        }
    }
}
