using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Which end of a submarine faces the aim point, and whether her tubes can bear on it.</summary>
public enum SSFaceDirection
{
    Front = 0,
    Back = 1,
    FrontOutRange = 2,
    BackOutRange = 3,
    Unknown = 4,
}

public sealed partial class SSControlPanel
{
    /// <summary>The names of the weapon buttons' nodes.</summary>
    public const string BowButton = "B_Torpedo_F",
        SternButton = "B_Torpedo_B",
        MineButton = "B_Mine";

    /// <summary>A request to fire, with the name of the weapon's button.</summary>
    public static Signal<string> On_AttackButtonClicked => Shared.AttackButtonClicked;

    /// <summary>The ordered depth level, from 0 at the surface to 3.</summary>
    public static Signal<int> On_OnDiveFloatDepthChanged => Shared.DepthChanged;

    private static Events Shared => Scope.Program.Get<Events>();

    public static void ClearRegisteredActions() => Scope.Program.Set(new Events());

    private sealed class Events
    {
        public readonly Signal<string> AttackButtonClicked = new();
        public readonly Signal<int> DepthChanged = new();
    }
}
