using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The weapon panel of destroyers, cruisers and battleships. It turns presses into events, and fires nothing itself.</summary>
[Single]
public sealed partial class DDControlPanel : Component
{
    public AttackMode Mode { get; private set; } = AttackMode.B_Unknown;

    public AttackMode CurrentAttackMode() => Mode;

    /// <summary>Changes the mode without an event or a change of looks.</summary>
    public void SwitchToGunMode() => Mode = AttackMode.B_Fire;

    protected override void OnDestroyed() => ClearRegisteredActions();
}
