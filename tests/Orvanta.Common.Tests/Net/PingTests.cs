/*
 * Tests the ping twice: the Pinger alone, with a fake clock and with packets caught in _sent, then
 * a PingClient against a PingServer on loopback. Delays reach _delays, where -1 stands for an echo
 * that did not come in time.
 */
using System.Net;
using Microsoft.Extensions.Time.Testing;
using Orvanta.Common.Net;

namespace Orvanta.Common.Tests.Net;

public sealed class PingTests
{
    private readonly FakeTimeProvider _time = new();
    private readonly List<byte[]> _sent = [];
    private readonly List<long> _delays = [];

    [Fact]
    public void Each_echo_reports_its_own_delay_and_a_lost_one_minus_one()
    {
        using var timers = new TimerManager(_time);
        var pinger = new Pinger(1000, timers, (packet, _) => _sent.Add(packet));
        pinger.Ping(500, _delays.Add);
        _time.Advance(TimeSpan.FromMilliseconds(20));
        pinger.Ping(0, _delays.Add);
        pinger.Ping(501, _delays.Add);
        // Five bytes precede the padding; 501 is over the limit and neither sends nor reports
        // anything.
        Assert.Equal([505, 5], _sent.Select(packet => packet.Length));
        Assert.Equal([0, 0, 0, 1, 0], _sent[1]);

        _time.Advance(TimeSpan.FromMilliseconds(7));
        pinger.Handle([0, 0, 0, 1, 1], new IPEndPoint(IPAddress.Loopback, 1));
        // Half the round trip, rounded down: 7 ms give 3.
        Assert.Equal([3], _delays);
        // 20 + 7 + 973 reach the limit of 1000 for the first ping, whose echo then comes too late
        // to count.
        _time.Advance(TimeSpan.FromMilliseconds(973));
        timers.Check();
        pinger.Handle([0, 0, 0, 0, 1], new IPEndPoint(IPAddress.Loopback, 1));
        Assert.Equal([3, -1], _delays);
    }

    [Fact]
    public void A_server_answers_over_both_protocols()
    {
        using var timers = new TimerManager(TimeProvider.System);
        var server = new PingServer(new IPEndPoint(IPAddress.Loopback, 0), 10_000, timers);
        server.Start();
        var mainThread = new ThreadHelper();
        var client = new PingClient(server.Local, 10_000, timers, mainThread);
        using var done = new CountdownEvent(2);
        client.Start(failure => client.Ping(100, Count, Count));
        while (client.Connection is null || !done.Wait(1))
            mainThread.Pump();
        client.Stop();
        server.Stop();
        Assert.DoesNotContain(-1, _delays);

        void Count(long delay)
        {
            // The lock allows the two reports to come from different threads.
            lock (_delays)
                _delays.Add(delay);
            done.Signal();
        }
    }
}
