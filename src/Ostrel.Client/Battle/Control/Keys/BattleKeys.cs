using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What a key does in battle. A <see cref="Hotkey"/> ties it to the control that handles it.</summary>
public enum KeyAction
{
    None,
    Ahead,
    Astern,
    Port,
    Starboard,
    Sniper,
    ZoomIn,
    ZoomOut,
    KeepLock,
    Supply1,
    Supply2,
    Supply3,
    Supply4,
    Scoreboard,
    Menu,
    Microphone,
    Speaker,
    QuickChat,
    FreeMouse,
    Fire,
    Salvo,
    HighExplosive,
    ArmorPiercing,
    Torpedoes,
    DepthCharges,

    /// <summary>A submarine's torpedo, or a squadron's attack.</summary>
    Launch,
    Mine,
    Dive,
    Surface,
    TopView,
    Squadron1,
    Squadron2,
    Squadron3,
    Squadron4,
    Squadron5,
    Squadron6,
    TurnBack,
    RunDirection,
}

/// <summary>The keys of an action, and what an American keyboard has on the first of them: a text, or else a picture of the mouse.</summary>
public readonly record struct KeyBinding(string Label, params Key[] Keys)
{
    public string? Picture =>
        Keys switch
        {
            [Key.MouseLeft, ..] => "hud-mouseLeft",
            [Key.MouseRight, ..] => "hud-mouseRight",
            _ => null,
        };
}

/// <summary>The one table of a battle's keys.</summary>
public static class BattleKeys
{
    private static readonly IReadOnlyDictionary<KeyAction, KeyBinding> s_table = new Dictionary<KeyAction, KeyBinding>
    {
        [KeyAction.None] = new(""),
        [KeyAction.Ahead] = new("W", Key.W, Key.Up),
        [KeyAction.Astern] = new("S", Key.S, Key.Down),
        [KeyAction.Port] = new("A", Key.A, Key.Left),
        [KeyAction.Starboard] = new("D", Key.D, Key.Right),
        [KeyAction.Sniper] = new("Shift", Key.LeftShift, Key.RightShift, Key.MouseRight),
        [KeyAction.ZoomIn] = new("", Key.WheelUp),
        [KeyAction.ZoomOut] = new("", Key.WheelDown),
        [KeyAction.KeepLock] = new("X", Key.X),
        [KeyAction.Supply1] = new("R", Key.R),
        [KeyAction.Supply2] = new("T", Key.T),
        [KeyAction.Supply3] = new("Y", Key.Y),
        [KeyAction.Supply4] = new("U", Key.U),
        [KeyAction.Scoreboard] = new("Tab", Key.Tab),
        // A label only: the engine routes Escape to the foremost EscapeKey, else to Ui.Escaped.
        [KeyAction.Menu] = new("Esc"),
        [KeyAction.Microphone] = new("V", Key.V),
        [KeyAction.Speaker] = new("N", Key.N),
        [KeyAction.QuickChat] = new("B", Key.B),
        [KeyAction.FreeMouse] = new("Ctrl", Key.LeftControl, Key.RightControl),
        [KeyAction.Fire] = new("", Key.MouseLeft),
        [KeyAction.Salvo] = new("Space", Key.Space),
        [KeyAction.HighExplosive] = new("1", Key.One),
        [KeyAction.ArmorPiercing] = new("2", Key.Two),
        [KeyAction.Torpedoes] = new("3", Key.Three),
        [KeyAction.DepthCharges] = new("4", Key.Four),
        [KeyAction.Launch] = new("", Key.MouseLeft, Key.Space),
        [KeyAction.Mine] = new("G", Key.G),
        [KeyAction.Dive] = new("C", Key.C),
        [KeyAction.Surface] = new("F", Key.F),
        [KeyAction.TopView] = new("M", Key.M),
        [KeyAction.Squadron1] = new("1", Key.One),
        [KeyAction.Squadron2] = new("2", Key.Two),
        [KeyAction.Squadron3] = new("3", Key.Three),
        [KeyAction.Squadron4] = new("4", Key.Four),
        [KeyAction.Squadron5] = new("5", Key.Five),
        [KeyAction.Squadron6] = new("6", Key.Six),
        [KeyAction.TurnBack] = new("F", Key.F),
        [KeyAction.RunDirection] = new("", Key.MouseRight),
    };

    public static KeyBinding Of(KeyAction action) => s_table[action];

    /// <summary>What the player's own keyboard has on the key of an action; empty for the mouse.</summary>
    public static string LabelOf(this InputState input, KeyAction action) =>
        Of(action).Label is [>= 'A' and <= 'Z' and var letter] ? input.Layout(letter).ToString() : Of(action).Label;

    public static bool IsDown(this InputState input, KeyAction action) => input.IsAnyDown(Of(action).Keys);

    public static bool WasPressed(this InputState input, KeyAction action)
    {
        foreach (Key key in Of(action).Keys)
            if (input.WasPressed(key))
                return true;
        return false;
    }
}
