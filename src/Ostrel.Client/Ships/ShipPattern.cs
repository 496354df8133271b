using Orvanta.Common.proto;

namespace Ostrel.Client.Ships;

/// <summary>A skin to put on a ship model; <c>SetPatternOnShip</c> carries it.</summary>
public sealed record ShipPattern
{
    /// <summary>The player's ship that the model shows; none for a ship that he doesn't have.</summary>
    public PlayerShip? ShipData { get; init; }

    /// <summary>Below 1: no skin.</summary>
    public long PatternId { get; init; } = -1;
}
