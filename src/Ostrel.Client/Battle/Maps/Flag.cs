using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A point of a battle map that ships can capture. Its node is named "Flag_" and a capital letter, from A on.</summary>
public sealed class Flag : Component
{
    public float Radius { get; set; } = 100;
}
