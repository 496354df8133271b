using System.Net;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.Data;

/// <summary>
/// A game server in this process, reached over the real protocol, that serves what a test hands in. A service is a class
/// named after it, such as PlayerService; its methods need [BeforeLogin], since nobody logs in.
/// </summary>
public sealed class TestServer : IDisposable, IServiceCallScreen, IPushReceivers
{
    private readonly ServiceServer _server;
    private readonly ServiceClient _client;
    private readonly ThreadHelper _mainThread = new();

    public TestServer(params object[] services)
    {
        ServiceFile commands = BuiltTables.Commands;
        _server = new ServiceServer(
            new IPEndPoint(IPAddress.Loopback, 0),
            new ClassMethodServiceDispatcher(commands, services),
            compress: true
        );
        _server.Start();
        _client = new ServiceClient(_server.Local, new SceneServiceDispatcher(commands, this) { MainThread = _mainThread }, compress: true);
        OnlineManager.ServiceConnection = new ServiceConnectionProxy(done => done(_client.Connection, Error.None, null), this);
        bool connected = false;
        _client.Start(failure => connected = failure is null);
        RunUntil(() => connected);
        OnlineManager.ServiceConnection.EnsureConnected(() => { });
    }

    /// <summary>The loading indicator is on.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>What message boxes said.</summary>
    public List<string> Messages { get; } = [];

    /// <summary>Runs the main thread until something has come true.</summary>
    public void RunUntil(Func<bool> done)
    {
        long giveUp = Environment.TickCount64 + 60_000;
        while (!done())
        {
            Assert.True(Environment.TickCount64 < giveUp, "nothing came within a minute");
            _mainThread.Pump();
            Thread.Yield();
        }
    }

    public void Dispose()
    {
        _client.Stop();
        _server.Stop();
    }

    void IServiceCallScreen.ShowIndicator() => IsWaiting = true;

    void IServiceCallScreen.HideIndicator() => IsWaiting = false;

    void IServiceCallScreen.ShowMessage(string text) => Messages.Add(text);

    void IServiceCallScreen.CloseLinks() => OnlineManager.ServiceConnection.ResetConnection();

    int IPushReceivers.Call(string method, object? body, Action<object?>? answer) =>
        Keel.Engine.Current.Receivers.Broadcast(method, body, answer);
}
