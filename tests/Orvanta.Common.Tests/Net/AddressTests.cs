/*
 * Checks how Util turns text into addresses and end points, where a name that cannot be resolved
 * gives null or IPAddress.Any instead of an exception, and how it connects to a host with several
 * addresses. The last test uses real loopback sockets.
 */
using System.Net;
using System.Net.Sockets;

namespace Orvanta.Common.Tests.Net;

public class AddressTests
{
    [Theory]
    [InlineData("127.0.0.1:80", "127.0.0.1:80")]
    [InlineData("no-such-host.invalid:80", null)]
    [InlineData("127.0.0.1", null)]
    [InlineData("::1", null)]
    [InlineData("127.0.0.1:abc", null)]
    public void An_end_point_is_a_host_and_a_port(string text, string? expected) => Assert.Equal(expected, Util.Resolve(text)?.ToString());

    [Fact]
    public void Numeric_addresses_need_no_name_service()
    {
        Assert.Equal(IPAddress.IPv6Loopback, Util.GetHostAddess("::1"));
        Assert.Equal(IPAddress.Any, Util.DNS("no-such-host.invalid", AddressFamily.Unspecified));
    }

    [Fact]
    public async Task A_host_that_is_silent_at_one_address_is_reached_at_another()
    {
        using var host = new TcpListener(IPAddress.Loopback, 0);
        host.Start();
        int port = ((IPEndPoint)host.LocalEndpoint).Port;
        var elsewhere = IPAddress.Parse("127.0.0.2");
        // The system drops without a word what has no room in a listener's queue.
        using var silent = new Socket(SocketType.Stream, ProtocolType.Tcp);
        silent.Bind(new IPEndPoint(elsewhere, port));
        silent.Listen(backlog: 0);
        // Takes up the queue, so that a further attempt at this address gets no answer and only
        // the second address can succeed.
        using var first = new TcpClient(elsewhere.ToString(), port);

        using var longEnough = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        using Socket found = await Util.Connect([elsewhere, IPAddress.Loopback], port, longEnough.Token);

        // A dual-mode socket reports an IPv4 peer in IPv6 form, so the address is mapped back
        // before it is compared.
        Assert.Equal(IPAddress.Loopback, ((IPEndPoint)found.RemoteEndPoint!).Address.MapToIPv4());
    }
}
