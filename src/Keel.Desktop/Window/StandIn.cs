using System.Numerics;

namespace Keel.Desktop;

/// <summary>What a player who is not there does with mouse and keys.</summary>
/// <param name="Mouse">In window pixels.</param>
/// <param name="Keys">The keys that are held, the right mouse button among them.</param>
/// <param name="Motion">Pixels that a captured mouse moves in each frame.</param>
public readonly record struct StandIn(Vector2 Mouse, bool IsDown = false, float Wheel = 0, Key[]? Keys = null, Vector2 Motion = default);
