using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Captures the mouse while the player fights. It is free while Ctrl is held, input is locked, a panel is open or a robot has the
/// ship, and after the end. Once the window has lost the focus, a click on the sea captures it again; that click fires nothing.
/// Only in a panel do the keys go from control to control: outside they steer.
/// </summary>
[Single]
public sealed class MouseCapture : Component
{
    /// <summary>Shown once, when the fight opens: how to free the mouse.</summary>
    public Flash FreeHint = null!;

    /// <summary>Shown while only a click is missing.</summary>
    public Node ClickHint = null!;

    private bool _awaitsClick,
        _wasCaptured;

    /// <summary>Something touchable covers the middle of the window, or a <see cref="FreesMouse"/> is shown.</summary>
    public static bool IsPanelOpen
    {
        get
        {
            Engine engine = Engine.Current;
            return engine.Singles.Get<MouseCapture>()?.Panels > 0 || IsMiddleCovered(engine);
        }
    }

    internal int Panels { get; set; }

    /// <summary>Of the panels, those that leave the keys to the battle.</summary>
    internal int KeylessPanels { get; set; }

    private static bool IsFighting =>
        BattleManager.Instance is { GamePrepareFinished: true, IsBattleEnd: false } && !BattleManager.IsAutoCombat;

    protected override void OnCreated() => this.Observe(Engine.Input.Gestures.Touched, _ => _awaitsClick = false);

    protected override void OnLateFrame()
    {
        InputState input = Engine.Input;
        _awaitsClick |= !input.HasWindowFocus;
        Engine.Ui.Keyboard.IsEnabled = Panels > KeylessPanels || IsMiddleCovered(Engine);
        bool isWanted = IsFighting && !Engine.Ui.Locks.IsLocked && Engine.Ui.Focus is null && !IsPanelOpen;
        input.Mouse.IsCaptured = isWanted && !_awaitsClick && !input.IsDown(KeyAction.FreeMouse);
        ClickHint.Active = isWanted && _awaitsClick;
        if (input.Mouse.IsCaptured && !_wasCaptured)
            FreeHint.Show();
        _wasCaptured |= input.Mouse.IsCaptured;
    }

    protected override void OnHidden() => (Engine.Input.Mouse.IsCaptured, Engine.Ui.Keyboard.IsEnabled) = (false, true);

    private static bool IsMiddleCovered(Engine engine) => engine.Ui.Pointers.Find(engine.Ui.WindowSize / 2) is not null;
}

/// <summary>Frees the mouse while its node is shown: for a panel that does not cover the middle of the window.</summary>
public sealed class FreesMouse : Component
{
    /// <summary>The keys do what they do in battle, and do not go from control to control.</summary>
    public bool LeavesKeys;

    private MouseCapture? _capture;

    protected override void OnShown()
    {
        _capture = Engine.Singles.Get<MouseCapture>();
        Count(1);
    }

    protected override void OnHidden() => Count(-1);

    private void Count(int change)
    {
        _capture?.Panels += change;
        _capture?.KeylessPanels += LeavesKeys ? change : 0;
    }
}
