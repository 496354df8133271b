using System.Net;

namespace Orvanta.Common.Net;

/// <summary>What a server allows its peers, so that none can hurt the others.</summary>
public sealed record ConnectionLimits
{
    public int MostConnections { get; init; } = 1000;

    /// <summary>Leaves room for a whole battle's players behind one router.</summary>
    public int MostPerAddress { get; init; } = 64;

    /// <summary>Addresses to which no per-address limit applies.</summary>
    public Func<IPAddress, bool> IsTrusted { get; init; } = IPAddress.IsLoopback;

    /// <summary>A connection that has not logged in by then is closed. It is real time, like the network's delays.</summary>
    public TimeSpan LoginDeadline { get; init; } = TimeSpan.FromSeconds(20);

    public int MostPacketsBeforeLogin { get; init; } = 32;

    /// <summary>Bytes of one received packet, both as it travels and unpacked.</summary>
    public int LongestPacket { get; init; } = 64 * 1024;

    /// <summary>Bytes that may wait for a peer that does not read, before it is dropped.</summary>
    public int MostUnsent { get; init; } = 2 << 20;
}
