/*
 * Plays the relay's part over a local socket to check how the client works out the difference
 * between its clock and the relay's. The answer is sent before the engine plays a frame, so it
 * lies waiting as it would behind a loading map.
 */
using System.Net;
using System.Net.Sockets;
using Hawser;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public sealed class RelayClockTests
{
    [Fact]
    public void The_relay_s_clock_is_right_even_if_its_answer_waits_while_a_map_loads()
    {
        using var test = new TestEngine();
        var clock = new UnevenClock();
        Util.Clock = new ZonedClock(clock);
        using var relay = new TcpListener(IPAddress.Loopback, 0);
        relay.Start();

        HWManager.client.Connect(relay.LocalEndpoint, new Player(1, "Captain"), token: "");
        // From here on the test's own thread, which also plays the engine, reads a time ten
        // seconds late.
        clock.LateThread = Environment.CurrentManagedThreadId;
        using TcpClient link = relay.AcceptTcpClient();
        link.GetStream().ReadByte();
        long relayTime = clock.Begin.AddSeconds(7).ToUnixTimeMilliseconds();
        link.GetStream()
            .Write(new PacketWriter().Begin(Packet.ResponseID).Write(RelayConnection.ProtocolVersion).Write(1L).Write(relayTime).End());

        Assert.True(test.Engine.PlayUntil(() => HWManager.isConnected, seconds: 60));
        HWManager.client.Disconnect();
        // The relay is 7 seconds ahead of Begin. Measured on the late thread, the result would be
        // 7 - 10 seconds, or -3000.
        Assert.Equal(7000, HWManager.client.TimeDifference);
    }

    /// <summary>On one thread, all happens ten seconds later than on the others.</summary>
    private sealed class UnevenClock : TimeProvider
    {
        public int LateThread { get; set; }

        public DateTimeOffset Begin { get; } = new(2026, 1, 5, 4, 0, 0, TimeSpan.Zero);

        public override DateTimeOffset GetUtcNow() => Environment.CurrentManagedThreadId == LateThread ? Begin.AddSeconds(10) : Begin;
    }
}
