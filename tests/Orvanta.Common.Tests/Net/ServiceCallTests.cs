/*
 * Tests requests from a client to PlayerService over a real connection: typed replies and their
 * order, failures, time limits, logging and the login that must come first. The service's methods
 * are called by command name, such as Player.Double, and ServiceLink holds both ends. Replies are
 * awaited with PumpUntil or with Call, which returns the reply or throws an ErrorException.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

public sealed class ServiceCallTests : IDisposable
{
    private readonly ServiceLink _link = new(compress: true, new PlayerService());

    public void Dispose() => _link.Dispose();

    [Fact]
    public void Replies_come_back_typed_and_in_order()
    {
        ServiceConnection connection = _link.Connect();
        var replies = new List<long>();
        // No request waits for the one before, so the order of the replies is put to the test.
        for (int i = 0; i < 1000; i++)
            connection.RequestAsync<long>("Player.Double", (long)i, replies.Add);
        _link.PumpUntil(() => replies.Count == 1000);
        Assert.Equal(Enumerable.Range(0, 1000).Select(i => 2L * i), replies);

        // 35 characters a thousand times make 35,000, below the 100,000 that Echo allows for text.
        string text = string.Concat(Enumerable.Repeat("a long text that both ends deflate ", 1000));
        Assert.Equal(text, _link.Call<ProtoString>(connection, "Player.Echo", new ProtoString { Text = text }).Text);
        Assert.Equal(7, _link.Call<ProtoInt32>(connection, "Player.Later", new ProtoInt32 { Value = 7 }).Value);
        Assert.Equal(84, _link.Call<int>(connection, "Player.Double", 42));
        // A number and the message that wraps it have the same bytes, so either end may use
        // either; no body reads as 0.
        Assert.Equal(84, _link.Call<long>(connection, "Player.Double", new ProtoInt32 { Value = 42 }));
        Assert.Equal(0, _link.Call<long>(connection, "Player.Double"));

        // Runs on another thread because this one has to pump. Double replies with a number, which
        // cannot be had as a ProtoString.
        Task<ProtoString> mistaken = Task.Run(() => connection.Request<ProtoString>("Player.Double", 42L));
        _link.PumpUntil(() => mistaken.IsCompleted);
        Assert.IsType<InvalidCastException>(mistaken.Exception!.InnerException);
    }

    [Theory]
    [InlineData("Player.Fail", Error.RuntimeException, "the hold is full")]
    [InlineData("Player.Unserved", Error.NotImplemented, "no method found for Player.Unserved")]
    [InlineData("Player.Unset", Error.RuntimeException, null)]
    public void Every_failure_reaches_the_caller(string command, Error code, string? text)
    {
        ServiceConnection connection = _link.Connect();
        ErrorException failure = Assert.Throws<ErrorException>(() => _link.Call<object>(connection, command));
        Assert.Equal(code, failure.Error);
        if (text is not null)
            Assert.Equal(text, failure.Data);
    }

    /// <summary>The system alone would notice after two hours that a machine was unplugged.</summary>
    [Fact]
    public void Both_ends_soon_notice_that_the_other_is_gone_without_a_word()
    {
        ServiceConnection client = _link.Connect();
        _link.Call<long>(client, "Player.Double", 1L);
        // Probes start after the idle time and the link is dropped when the last one fails, so
        // idle time plus interval times count is the longest silence: 30 + 5 * 3, say, gives 45
        // seconds.
        Assert.All(
            [client.Socket, _link.Players.Find(42)!.Connection.Socket],
            socket =>
                Assert.InRange(
                    Option(socket, SocketOptionName.TcpKeepAliveTime)
                        + (Option(socket, SocketOptionName.TcpKeepAliveInterval) * Option(socket, SocketOptionName.TcpKeepAliveRetryCount)),
                    10,
                    60
                )
        );

        static int Option(Socket socket, SocketOptionName option) => (int)socket.GetSocketOption(SocketOptionLevel.Tcp, option)!;
    }

    [Fact]
    public void A_host_that_does_not_even_refuse_is_soon_given_up()
    {
        using var busy = new Socket(SocketType.Stream, ProtocolType.Tcp);
        busy.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        busy.Listen(0);
        // Nobody accepts these, and once they fill the queue the system drops all others.
        Socket[] waiting = [.. Enumerable.Range(0, 3).Select(_ => new Socket(SocketType.Stream, ProtocolType.Tcp))];
        // The tasks are discarded, since the attempts beyond the queue need not ever finish.
        Array.ForEach(waiting, socket => _ = socket.ConnectAsync(busy.LocalEndPoint!));

        var client = new ServiceClient(busy.LocalEndPoint!, _link.Dispatcher) { LongestConnect = TimeSpan.FromSeconds(0.3) };
        Exception? failure = null;
        client.Start(error => failure = error);
        _link.PumpUntil(() => failure is not null);
        Array.ForEach(waiting, socket => socket.Dispose());
    }

    [Fact]
    public void Neither_end_logs_the_token_of_a_login()
    {
        var lines = new ConcurrentQueue<string>();
        using IDisposable _ = Log.RedirectTo((_, line) => lines.Enqueue(line));
        // Made after the redirection, so that its login is logged to the queue, one line from each
        // end.
        using var link = new ServiceLink(compress: true, new PlayerService());
        link.Connect(token: "7070707070");
        Assert.Equal(2, lines.Count(line => line.Contains("Player.Auth")));
        Assert.DoesNotContain(lines, line => line.Contains("7070707070"));
    }

    [Fact]
    public void Only_the_login_is_served_before_the_login()
    {
        ServiceConnection stranger = _link.Connect(token: null);
        Assert.Equal(Error.LoginFailed, Assert.Throws<ErrorException>(() => _link.Call<long>(stranger, "Player.Double", 1L)).Error);
        Assert.True(_link.Call<SimpleResponse>(stranger, "Player.Auth", "7").Success);
        Assert.Equal(2, _link.Call<long>(stranger, "Player.Double", 1L));
        Assert.Equal(7, _link.Players.Single().PlayerId);

        stranger.Stop();
        _link.PumpUntil(() => _link.Players.Count == 0);
    }
}

/// <summary>
/// The server side of the tests. A method may take the calling Session first, then the body; its
/// result, or that of its task, becomes the reply, and an exception becomes an error for the
/// caller.
/// </summary>
internal sealed class PlayerService
{
    [BeforeLogin]
    public SimpleResponse Auth(Session caller, string token)
    {
        caller.LogIn(long.Parse(token));
        return new SimpleResponse { Success = true };
    }

    public long Double(long value) => 2 * value;

    /// <summary>
    /// Returns the id of the request itself, which shows whether a repeated call kept its id.
    /// </summary>
    public long Number(Session caller) => caller.RequestId;

    [RequestLimits(Text = 100_000)]
    public ProtoString Echo(Session caller, ProtoString text) => text;

    public async Task<ProtoInt32> Later(ProtoInt32 value)
    {
        // Leaves the task unfinished when the method returns, so the reply has to wait for it.
        await Task.Yield();
        return value;
    }

    /// <summary>
    /// Never completes, so only a time-out or a lost link ends the call.
    /// </summary>
    public Task<ProtoInt32> Never() => new TaskCompletionSource<ProtoInt32>().Task;

    public bool Fail() => throw new InvalidOperationException("the hold is full");

    /// <summary>The code has no member 0, so the reply cannot be encoded.</summary>
    public CommonResponse Unset() => new();

    public void PushMe(Session caller, int count)
    {
        // At most ten pushes, and none for zero or less; they are made before the method returns,
        // hence before the reply.
        for (int i = 0; i < Math.Min(count, 10); i++)
            caller.Push("Player.ItemChanged", new ProtoInt64 { Value = i });
    }
}
