namespace Orvanta.Common.Net.Service;

/// <summary>
/// What all service connections of one end share: the command table, what happens to requests and pushes that arrive,
/// and where callbacks run.
/// </summary>
public abstract class ServiceDispatcher(ServiceFile services)
{
    public ServiceFile Services { get; } = services;

    /// <summary>Where replies, pushes and time-outs are handled; null means on the thread that received them.</summary>
    public ThreadHelper? MainThread { get; init; }

    /// <summary>Time-outs of requests that this end sends.</summary>
    public Timeout Timeouts { get; init; } = Timeout.Lasting;

    /// <summary>Of this end's requests over all its links, so that one that is repeated on another link keeps its own.</summary>
    internal CycleCounter Numbers { get; } = new(1, ushort.MaxValue);

    /// <summary>Writes a log line for every call. Failures are always written.</summary>
    public bool LogCalls { get; init; } = true;

    /// <summary>Handles a request or a push of the other end, and answers it if it wants an answer.</summary>
    protected internal abstract void Dispatch(ServiceFile.Command command, ServiceConnection connection, in ServicePacket packet);
}
