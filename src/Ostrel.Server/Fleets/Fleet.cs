using Ostrel.Server.Store;

namespace Ostrel.Server.Fleets;

/// <summary>A fleet of players.</summary>
[SavedAs("Fleet")]
public sealed class Fleet
{
    public const int Open = 1,
        Closed = 2;

    /// <summary>0 when there is no such fleet.</summary>
    public long Id { get; set; }

    public string Name { get; set; } = "";

    /// <summary>Three pictures in one number: front x 10,000 + middle x 100 + ground.</summary>
    public long Badge { get; set; }

    public string Notice { get; set; } = "";

    public long Status { get; set; } = Open;

    public long Leader { get; set; }

    /// <summary>In the order in which they joined, with the leader.</summary>
    public List<long> Members { get; set; } = [];

    public long CreatedAt { get; set; }

    /// <summary>Who was removed lately, and when. He can't come back at once.</summary>
    public Dictionary<long, long> Removed { get; set; } = [];
}
