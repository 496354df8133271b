/*
 * Runs a real server and real clients over loopback sockets, so that a test can drive commands end
 * to end in one process. The constructor starts the server and builds the one client dispatcher
 * that its connections share. Connect adds a client and usually logs it in, and Call sends a
 * request and waits for its outcome. Both wait in PumpUntil, which runs the main thread's work on
 * the test's own thread until a callback has set a local variable. Request timeouts follow the
 * fake clock, but the limit on waiting follows the real one.
 */
using System.Net;
using System.Xml.Linq;
using Microsoft.Extensions.Time.Testing;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Orvanta.Common.Tests.Net;

/// <summary>A server and a client on loopback, with a main thread and a clock that the test moves.</summary>
internal sealed class ServiceLink : IDisposable
{
    /// <summary>
    /// The ids are hexadecimal and appear in the packets: command 04 of service 05 travels as 0504,
    /// which WireTests spells out.
    /// </summary>
    public static readonly ServiceFile Commands = new(
        "test commands",
        XElement.Parse(
            """
            <services namespaces="Orvanta.Common.proto|System">
              <service id="05" name="Player">
                <command id="01" name="Auth" input="String" output="SimpleResponse"/>
                <command id="02" name="Double" input="Int64" output="Int64"/>
                <command id="03" name="Echo" input="ProtoString" output="ProtoString"/>
                <command id="04" name="Later" input="ProtoInt32" output="ProtoInt32"/>
                <command id="05" name="Fail" input="" output="Boolean"/>
                <command id="06" name="Unserved" input="" output="Boolean"/>
                <command id="07" name="Unset" input="" output="CommonResponse"/>
                <command id="09" name="Never" input="" output="ProtoInt32" timeout="5000"/>
                <command id="0B" name="Number" input="" output="Int64"/>
                <command id="08" name="PushMe" input="Int32" output=""/>
                <command id="10" name="ItemChanged" input="ProtoInt64" output="ProtoString"/>
              </service>
            </services>
            """
        )
    );

    private readonly ServiceServer _server;
    private readonly List<ServiceClient> _clients = [];

    public ServiceLink(bool compress = false, params object[] services)
    {
        // Port 0 lets the system pick a free port, so that links can exist side by side; Connect
        // reads the chosen one from Address.
        _server = new ServiceServer(new IPEndPoint(IPAddress.Loopback, 0), new ClassMethodServiceDispatcher(Commands, services), compress);
        _server.Start();
        Dispatcher = new SceneServiceDispatcher(Commands, Receivers) { MainThread = MainThread, Timeouts = new Timeout(Time) };
    }

    public FakeTimeProvider Time { get; } = new();

    public ThreadHelper MainThread { get; } = new();

    public PushReceivers Receivers { get; } = new();

    public SceneServiceDispatcher Dispatcher { get; }

    public IPEndPoint Address => _server.Local;

    public OnlinePlayers Players => _server.Players;

    public ServiceConnection Connect(string? token = "42")
    {
        var client = new ServiceClient(new DnsEndPoint("localhost", Address.Port), Dispatcher, compress: true);
        _clients.Add(client);
        bool done = false;
        // A failed start leaves done false, so the wait below ends in the 30 s assertion instead
        // of handing out a dead connection.
        client.Start(failure => done = failure is null);
        PumpUntil(() => done);
        ServiceConnection connection = client.Connection!;
        // A null token skips the login and gives a connection that has not authenticated.
        if (token is not null)
            Assert.True(Call<SimpleResponse>(connection, "Player.Auth", token).Success);
        return connection;
    }

    /// <summary>Sends a request and runs the main thread until it is answered.</summary>
    public T Call<T>(ServiceConnection connection, string command, object? body = null)
    {
        T? reply = default;
        // A reply may equal default(T), so a flag of its own tells that it has come.
        bool done = false;
        (Error Code, object? Data)? failure = null;
        connection.RequestAsync<T>(command, body, answer => (reply, done) = (answer, true), (code, data) => failure = (code, data));
        PumpUntil(() => done || failure is not null);
        return failure is { } f ? throw new ErrorException(f.Code, f.Data) : reply!;
    }

    public void PumpUntil(Func<bool> done)
    {
        // Taken from the system's clock, because Time stands still until a test moves it.
        long giveUp = Environment.TickCount64 + 30_000;
        while (!done())
        {
            Assert.True(Environment.TickCount64 < giveUp, "nothing came within 30 s");
            MainThread.Pump();
            Thread.Yield();
        }
    }

    public void Dispose()
    {
        foreach (ServiceClient client in _clients)
            client.Stop();
        _server.Stop();
    }
}
