using System.Numerics;

namespace Keel.Desktop;

/// <summary>What a player who is not there does with mouse and keys.</summary>
/// <param name="Mouse">In window pixels.</param>
public readonly record struct StandIn(Vector2 Mouse, bool IsDown = false, float Wheel = 0, Key Key = Key.None);
