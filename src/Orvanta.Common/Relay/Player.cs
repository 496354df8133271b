namespace Hawser;

/// <summary>A client of the relay.</summary>
public sealed record Player(long id, string name);
