using Keel;

namespace Ostrel.Client.Battle;

public sealed partial class DDControlPanel
{
    /// <summary>The weapon buttons' nodes have these names.</summary>
    public enum AttackMode
    {
        B_Fire = 0,
        B_Depthcharge = 1,
        B_Torpedo = 2,
        B_Unknown = 3,
    }

    /// <summary>A request to fire, with the name of the weapon's button.</summary>
    public static Signal<string> On_AttackButtonClicked => Shared.AttackButtonClicked;

    public static Signal<AttackMode> On_AttackModeChange => Shared.AttackModeChange;

    /// <summary>True for high-explosive shells.</summary>
    public static Signal<bool> On_HEAPModeChange => Shared.HEAPModeChange;

    private static Events Shared => Scope.Program.Get<Events>();

    public static void ClearRegisteredActions() => Scope.Program.Set(new Events());

    private sealed class Events
    {
        public readonly Signal<string> AttackButtonClicked = new();
        public readonly Signal<AttackMode> AttackModeChange = new();
        public readonly Signal<bool> HEAPModeChange = new();
    }
}
