using System.Net;
using System.Net.Sockets;

namespace Ostrel.Server.Tests;

/// <summary>
/// A free port for a server that must find it free again after a restart. No other test gets it until it is disposed, in this process or in
/// one beside it. It is none of those that the system gives to whoever asks for any.
/// </summary>
public sealed class QuietPort : IDisposable
{
    private const int First = 10_000,
        Count = 22_000;

    /// <summary>No server listens here: whoever does has claimed the port, also while his server is down.</summary>
    private static readonly IPAddress s_claims = IPAddress.Parse("127.0.0.3");

    private static int s_last = Random.Shared.Next(Count);

    private readonly TcpListener _claim;

    public QuietPort()
    {
        do
        {
            Number = First + (Interlocked.Increment(ref s_last) % Count);
            _claim = new TcpListener(s_claims, Number);
        } while (!IsFree());
    }

    public int Number { get; }

    public void Dispose() => _claim.Dispose();

    private bool IsFree()
    {
        using var probe = new TcpListener(IPAddress.Loopback, Number);
        try
        {
            _claim.Start();
            probe.Start();
            return true;
        }
        catch (SocketException)
        {
            // Somebody has it.
            _claim.Dispose();
            return false;
        }
    }
}
