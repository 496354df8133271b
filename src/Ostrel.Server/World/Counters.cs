namespace Ostrel.Server.World;

/// <summary>The last numbers that the server gave out.</summary>
public sealed class Counters
{
    public long LastId { get; set; } = 1000;
}
