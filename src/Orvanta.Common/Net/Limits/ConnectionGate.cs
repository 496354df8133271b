using System.Net;

namespace Orvanta.Common.Net;

/// <summary>
/// Counts a server's connections and closes those that do not log in. It knows no transport: TCP, HTTP and datagram servers
/// can all use one.
/// </summary>
public sealed class ConnectionGate(ConnectionLimits limits)
{
    private readonly Lock _lock = new();
    private readonly Dictionary<IPAddress, int> _perAddress = [];
    private readonly LinkedList<Ticket> _notLoggedIn = [];
    private readonly ConnectionLimits _limits = limits;
    private int _count;

    /// <summary>
    /// Admits a connection. A full server makes room by closing the one that has waited longest without a login, so silent
    /// sockets cannot lock players out.
    /// </summary>
    /// <param name="close">Closes the connection; it may be called from any thread.</param>
    /// <returns>Null when the connection is refused. Dispose the ticket when the connection has ended.</returns>
    public Ticket? Admit(IPAddress address, Action close)
    {
        Ticket? evicted = null;
        Ticket ticket;
        lock (_lock)
        {
            if (_perAddress.GetValueOrDefault(address) >= _limits.MostPerAddress && !_limits.IsTrusted(address))
                return null;
            if (_count >= _limits.MostConnections)
            {
                if ((evicted = _notLoggedIn.First?.Value) is null)
                    return null;
                evicted.Dispose();
            }
            ticket = new Ticket(this, address, close);
        }
        evicted?.Close();
        return ticket;
    }

    /// <summary>One admitted connection.</summary>
    public sealed class Ticket : IDisposable
    {
        private readonly ConnectionGate _gate;
        private readonly IPAddress _address;
        private readonly LinkedListNode<Ticket> _waiting;
        private readonly Timer _deadline;
        private volatile bool _isLoggedIn;
        private bool _isDisposed;
        private int _packets;

        internal Ticket(ConnectionGate gate, IPAddress address, Action close)
        {
            (_gate, _address, Close) = (gate, address, close);
            gate._count++;
            gate._perAddress[address] = gate._perAddress.GetValueOrDefault(address) + 1;
            _waiting = gate._notLoggedIn.AddLast(this);
            _deadline = new Timer(_ => Expire(), null, gate._limits.LoginDeadline, System.Threading.Timeout.InfiniteTimeSpan);
        }

        internal Action Close { get; }

        /// <summary>The peer has proved who it is: the deadline and the packet limit no longer apply.</summary>
        public void LoggedIn()
        {
            _isLoggedIn = true;
            StopWaiting();
        }

        /// <summary>Counts a received packet. False when the peer has sent too many without a login and must be dropped.</summary>
        public bool AllowsPacket() => _isLoggedIn || ++_packets <= _gate._limits.MostPacketsBeforeLogin;

        public void Dispose()
        {
            lock (_gate._lock)
            {
                if (_isDisposed)
                    return;
                _isDisposed = true;
                StopWaiting();
                _gate._count--;
                if (--_gate._perAddress[_address] == 0)
                    _gate._perAddress.Remove(_address);
            }
        }

        private void Expire()
        {
            if (StopWaiting())
                Close();
        }

        private bool StopWaiting()
        {
            lock (_gate._lock)
            {
                if (_waiting.List is null)
                    return false;
                _gate._notLoggedIn.Remove(_waiting);
                _deadline.Dispose();
                return true;
            }
        }
    }
}
