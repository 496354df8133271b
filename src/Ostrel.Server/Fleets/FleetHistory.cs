using Ostrel.Server.Store;

namespace Ostrel.Server.Fleets;

/// <summary>What a player did in fleets before.</summary>
[SavedAs("FleetHistory")]
public sealed class FleetHistory
{
    public long LeftAt { get; set; }

    /// <summary>When he last wrote to his fleet.</summary>
    public long WroteAt { get; set; }
}
