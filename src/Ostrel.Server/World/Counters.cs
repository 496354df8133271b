using Ostrel.Server.Store;

namespace Ostrel.Server.World;

/// <summary>The last numbers that the server gave out.</summary>
[SavedAs("Counters")]
public sealed class Counters
{
    public long LastId { get; set; } = 1000;
}
