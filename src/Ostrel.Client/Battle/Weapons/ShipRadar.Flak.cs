using Keel;

namespace Ostrel.Client.Battle;

public sealed partial class ShipRadar
{
    /// <summary>The nearest spotted enemy squadron: the anti-aircraft guns fire at it.</summary>
    public Node? lockTargetPlane { get; set; }
}
