/*
 * Floods a service server on the loopback interface with damaged requests and checks that it goes
 * on working. Run sends bursts over one connection, each closed by a good request, and waits for
 * that request's reply before the next burst. At five points it notes the memory in use after a
 * full collection, and the result compares the last note with the first. Client and server share
 * this process, so the figure covers both.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Xml.Linq;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Connection;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Orvanta.Common.Bench.Net;

/// <summary>A million random, cut and damaged packets on one link: it must still answer, and keep no more memory for them.</summary>
internal static class HostileFrames
{
    private const int Frames = 1_000_000;
    private const int Burst = 1000;
    private const int Reports = 5;
    /// <summary>
    /// One mebibyte, the limit for growth between the first and the last reading.
    /// </summary>
    private const long MostGrowth = 1 << 20;

    /// <summary>
    /// The sound request from which all bad ones are made: two bytes of id, two of command, one of
    /// flags, then the body.
    /// </summary>
    private static readonly byte[] s_request = [0, 9, 1, 1, 0x25, .. new ProtoString { Text = "all hands on deck" }.ToBytes()];

    /// <summary>
    /// The ids 01 and 01 are the two command bytes in the packets.
    /// </summary>
    private static readonly ServiceFile s_commands = new(
        "benchmark",
        XElement.Parse(
            """
            <services namespaces="Orvanta.Common.proto">
              <service id="01" name="Bench"><command id="01" name="Echo" input="ProtoString" output="ProtoString"/></service>
            </services>
            """
        )
    );

    /// <returns>Whether the memory stayed as it was after the first fifth.</returns>
    public static bool Run()
    {
        using IDisposable quiet = Log.RedirectTo((_, _) => { });
        // Port 0 lets the system choose a free port, which the client then reads from
        // server.Local.
        var dispatcher = new ClassMethodServiceDispatcher(s_commands, new BenchService());
        var server = new ServiceServer(new IPEndPoint(IPAddress.Loopback, 0), dispatcher);
        server.Start();
        using var client = new TcpClient { NoDelay = true, ReceiveTimeout = 30_000 };
        client.Connect(server.Local);
        NetworkStream link = client.GetStream();
        (BufferedStream replies, Random random, List<long> kept) = (new BufferedStream(link), new Random(1), new List<long>());
        // A thousand rounds of a thousand bad packets and one good one. The text "after N" differs
        // each time, so a late reply to an earlier round cannot be taken for this one.
        for (int sent = Burst; sent <= Frames; sent += Burst)
        {
            using var burst = new MemoryStream();
            for (int i = 0; i < Burst; i++)
                WriteFrame(burst, BadPacket(random));
            byte[] good = new ProtoString { Text = $"after {sent}" }.ToBytes();
            WriteFrame(burst, [0, 1, 1, 1, 0x25, .. good]);
            burst.WriteTo(link);
            ReadUntil(replies, [0, 1, 1, 1, 0x15, .. good]);

            // Passes only at each 200,000 packets, which gives five readings.
            if (sent % (Frames / Reports) != 0)
                continue;
            kept.Add(GC.GetTotalMemory(forceFullCollection: true));
            Console.WriteLine($"{sent, 9:N0} bad packets: the next good one is answered, {kept[^1] / 1024:N0} KB are in use");
        }
        server.Stop();
        return kept[^1] - kept[0] < MostGrowth;
    }

    private static byte[] BadPacket(Random random)
    {
        byte[] packet = [.. s_request];
        switch (random.Next(3))
        {
            // Cuts the request to between 0 and length - 1 bytes; with 0 the frame is a bare
            // length.
            case 0:
                return packet[..random.Next(packet.Length)];
            case 1:
                // Next(4) gives 0 to 3 and the loop includes zero, so one to four bits are
                // flipped. The same bit may be hit twice and return to its old value.
                for (int i = random.Next(4); i >= 0; i--)
                    packet[random.Next(packet.Length)] ^= (byte)(1 << random.Next(8));
                return packet;
            default:
                // The command stays, so that the noise reaches the readers of bodies.
                random.NextBytes(packet.AsSpan(4));
                return packet;
        }
    }

    /// <summary>
    /// The length is big-endian and counts its own bytes too, so an empty packet still has a length
    /// above zero. ReadUntil subtracts them again.
    /// </summary>
    private static void WriteFrame(Stream to, byte[] packet)
    {
        Span<byte> length = stackalloc byte[LengthConnection.BufLenLen];
        BinaryPrimitives.WriteInt32BigEndian(length, length.Length + packet.Length);
        to.Write(length);
        to.Write(packet);
    }

    /// <summary>
    /// Passes over replies to bad packets until the wanted one comes, which also drains the link.
    /// If it never comes, the receive timeout or the end of the stream raises an exception here.
    /// </summary>
    private static void ReadUntil(Stream replies, byte[] wanted)
    {
        byte[] length = new byte[LengthConnection.BufLenLen],
            packet = [];
        while (!packet.AsSpan().SequenceEqual(wanted))
        {
            replies.ReadExactly(length);
            packet = new byte[BinaryPrimitives.ReadInt32BigEndian(length) - length.Length];
            replies.ReadExactly(packet);
        }
    }

    private sealed class BenchService
    {
        [BeforeLogin]
        public ProtoString Echo(ProtoString text) => text;
    }
}
