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
}
