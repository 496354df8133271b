/*
 * Tests a ServiceConnectionProxy, which outlives its connections: calls made without a link wait
 * in it, and calls under way when a link breaks are failed or, with RepeatsCalls, sent again after
 * the reconnect. The usual sequence is EnsureConnected, some calls, ResetConnection, more calls,
 * then EnsureConnected with ProcessWaitForRequests as its continuation, which lets the waiting
 * calls go. The fake clock of _link makes time-outs exact, and Screen records what the proxy asks
 * of the user interface.
 */
using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

public sealed class ServiceConnectionProxyTests : IDisposable
{
    private readonly ServiceLink _link = new(compress: false, new PlayerService());
    private readonly Screen _screen = new();
    private readonly ServiceConnectionProxy _proxy;

    /// <summary>
    /// The connect function hands over a new, logged-in link before it returns, so the tests can go
    /// on right after EnsureConnected.
    /// </summary>
    public ServiceConnectionProxyTests() => _proxy = new ServiceConnectionProxy(done => done(_link.Connect(), Error.None, null), _screen);

    public void Dispose() => _link.Dispose();

    [Fact]
    public void Calls_made_while_disconnected_arrive_once_and_in_order_after_the_reconnect()
    {
        _proxy.EnsureConnected(() => { });
        _proxy.ResetConnection();

        var replies = new List<long>();
        for (long i = 0; i < 100; i++)
            _proxy.RequestAsync<long>("Player.Double", i, replies.Add);
        // Cannot be sent, and must not keep the call behind it from going out; 0 to 99 and 100
        // make 101 replies.
        _proxy.RequestAsync<long>("Player.NoSuchCommand", 1L, replies.Add);
        _proxy.RequestAsync<long>("Player.Double", 100L, replies.Add);

        _proxy.EnsureConnected(_proxy.ProcessWaitForRequests);
        // A second run must find nothing left to send; calls sent twice would give extra replies.
        _proxy.ProcessWaitForRequests();
        _link.PumpUntil(() => replies.Count >= 101);
        Assert.Equal(Enumerable.Range(0, 101).Select(i => 2L * i), replies);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_call_that_fails_after_a_lost_link_holds_up_none_behind_it(bool repeats)
    {
        _proxy.EnsureConnected(() => { });
        _proxy.RepeatsCalls = repeats;
        var ends = new List<string>();
        // With a link the wrong name throws at the call itself; without one, below, the call is
        // queued and fails only when the queue is worked off.
        Assert.Throws<ArgumentException>(() => _proxy.RequestAsync<long>("Player.NoSuchCommand", 1L));
        _proxy.RequestAsync<ProtoInt32>("Player.Never", null, null, Throw);
        // Both callbacks add the same word, since the call fails when repeats is false and is sent
        // again when it is true.
        _proxy.RequestAsync<long>("Player.Double", 1L, _ => ends.Add("lost"), (_, _) => ends.Add("lost"));
        _proxy.ResetConnection();
        _proxy.RequestAsync<long>("Player.NoSuchCommand", 1L, null, Throw);
        _proxy.RequestAsync<long>("Player.Double", 2L, _ => ends.Add("waited"));

        _proxy.EnsureConnected(_proxy.ProcessWaitForRequests);
        _link.PumpUntil(() => ends.Count == 2);
        Assert.Equal(["lost", "waited"], ends);

        static void Throw(Error code, object? what) => throw new InvalidOperationException("its screen is gone");
    }

    [Fact]
    public void The_indicator_is_hidden_however_a_call_ends()
    {
        _proxy.RequestAsyncWithLoadIndicator<bool>("Player.Fail", null);
        Assert.True(_screen.Indicator);
        // No link exists yet, so the call is still waiting when Closed ends it.
        _proxy.Closed();
        Assert.False(_screen.Indicator);

        _proxy.EnsureConnected(() => { });
        _proxy.RequestAsyncWithLoadIndicator<bool>("Player.Fail", null);
        _link.PumpUntil(() => !_screen.Indicator);
        Assert.Equal("the hold is full", _screen.Message);

        Assert.Throws<ArgumentException>(() => _proxy.RequestAsyncWithLoadIndicator<bool>("Player.NoSuchCommand", null));
        Assert.False(_screen.Indicator);
    }

    [Fact]
    public void A_call_that_cannot_be_sent_fails_at_once()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var client = new Socket(SocketType.Stream, ProtocolType.Tcp);
        client.Connect(server.LocalEndpoint);
        using Socket other = server.AcceptSocket();
        var proxy = new ServiceConnectionProxy(done => done(new ServiceConnection(client, _link.Dispatcher), Error.None, null), _screen);
        proxy.EnsureConnected(() => { });
        // Closes only the sending half, so the next send fails although the proxy still holds the
        // connection.
        client.Shutdown(SocketShutdown.Send);

        Error? code = null;
        proxy.RequestAsyncWithLoadIndicator<bool>("Player.Fail", null, null, (error, _) => code = error);
        _link.MainThread.Pump();
        Assert.Equal((Error.ConnectFailed, false), (code, _screen.Indicator));
    }

    [Fact]
    public void A_call_that_was_lost_with_its_link_ends_after_the_next_login()
    {
        _proxy.EnsureConnected(() => { });
        var codes = new List<Error>();
        _proxy.RequestAsync<ProtoInt32>("Player.Never", null, null, (error, _) => codes.Add(error));
        _proxy.ResetConnection();
        // Uses up the five seconds of Player.Never, yet the failure is held back until a new link
        // is there.
        _link.Time.Advance(TimeSpan.FromSeconds(5));
        _link.Dispatcher.Timeouts.Check();
        Assert.Empty(codes);

        _proxy.EnsureConnected(_proxy.ProcessWaitForRequests);
        Assert.Equal([Error.RequestTimeout], codes);
    }

    [Fact]
    public void Lost_calls_are_repeated_under_their_ids_before_later_ones_if_the_server_knows_them_again()
    {
        _proxy.EnsureConnected(() => { });
        _proxy.RepeatsCalls = true;
        var replies = new List<long>();
        _proxy.RequestAsync<long>("Player.Number", null, replies.Add);
        // The reply is on its way when the link breaks.
        _proxy.ResetConnection();
        long lost = Assert.Single(_proxy.LostCalls);
        _proxy.RequestAsync<long>("Player.Number", null, replies.Add);

        _proxy.EnsureConnected(_proxy.ProcessWaitForRequests);
        _link.PumpUntil(() => replies.Count == 2);
        // Number returns the id of its request, so this proves that the repeat went out under the
        // old id.
        Assert.Equal(lost, replies[0]);
        Assert.True(replies[1] > lost);
        Assert.Empty(_proxy.LostCalls);
    }

    [Fact]
    public void A_call_that_times_out_over_a_second_link_too_fails()
    {
        _proxy.EnsureConnected(() => { });
        _proxy.RepeatsCalls = true;
        var codes = new List<Error>();
        _proxy.RequestAsync<ProtoInt32>("Player.Never", null, null, (error, _) => codes.Add(error));
        // The first time-out is not reported, since the call is to be repeated; the second ends
        // it.
        TimeOut();
        Assert.Empty(codes);
        _proxy.ResetConnection();
        _proxy.EnsureConnected(_proxy.ProcessWaitForRequests);
        TimeOut();
        Assert.Equal([Error.RequestTimeout], codes);

        // Moves the fake clock by the full limit and then lets the timers that are due run.
        void TimeOut()
        {
            _link.Time.Advance(TimeSpan.FromSeconds(5));
            _link.Dispatcher.Timeouts.Check();
        }
    }

    [Fact]
    public void A_time_out_closes_both_links()
    {
        _proxy.EnsureConnected(() => { });
        Error? code = null;
        _proxy.RequestAsync<ProtoInt32>("Player.Never", null, null, (error, _) => code = error);
        // One millisecond short of the limit of 5000, to fix the exact moment.
        _link.Time.Advance(TimeSpan.FromMilliseconds(4999));
        _link.Dispatcher.Timeouts.Check();
        Assert.Null(code);
        _link.Time.Advance(TimeSpan.FromMilliseconds(1));
        _link.Dispatcher.Timeouts.Check();
        Assert.Equal((Error.RequestTimeout, 1), (code, _screen.LinksClosed));
    }

    /// <summary>
    /// Keeps the last state or text, but counts CloseLinks, so that closing twice would show.
    /// </summary>
    private sealed class Screen : IServiceCallScreen
    {
        public bool Indicator { get; private set; }

        public string? Message { get; private set; }

        public int LinksClosed { get; private set; }

        public void ShowIndicator() => Indicator = true;

        public void HideIndicator() => Indicator = false;

        public void ShowMessage(string text) => Message = text;

        public void CloseLinks() => LinksClosed++;
    }
}
