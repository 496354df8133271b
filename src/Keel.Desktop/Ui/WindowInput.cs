using System.Numerics;
using Raylib_cs;

namespace Keel.Desktop;

/// <summary>Hands mouse, fingers and keys on to the engine, and typed letters to the text field that has the focus.</summary>
internal sealed class WindowInput(Engine engine)
{
    private const uint KeyDown = 2;

    private static readonly (KeyboardKey Window, Key Key)[] s_gameKeys = MapKeys();

    private static readonly (KeyboardKey Key, EditKey Edit, EditKey WithControl)[] s_keys =
    [
        (KeyboardKey.Left, EditKey.Left, EditKey.WordLeft),
        (KeyboardKey.Right, EditKey.Right, EditKey.WordRight),
        (KeyboardKey.Up, EditKey.Up, EditKey.Up),
        (KeyboardKey.Down, EditKey.Down, EditKey.Down),
        (KeyboardKey.Home, EditKey.Home, EditKey.Home),
        (KeyboardKey.End, EditKey.End, EditKey.End),
        (KeyboardKey.Backspace, EditKey.Backspace, EditKey.Backspace),
        (KeyboardKey.Delete, EditKey.Delete, EditKey.Delete),
        (KeyboardKey.Enter, EditKey.Enter, EditKey.Enter),
        (KeyboardKey.KpEnter, EditKey.Enter, EditKey.Enter),
        (KeyboardKey.Escape, EditKey.Escape, EditKey.Escape),
    ];

    private static readonly (char Letter, EditKey Edit)[] s_shortcuts =
    [
        ('A', EditKey.SelectAll),
        ('C', EditKey.Copy),
        ('X', EditKey.Cut),
        ('V', EditKey.Paste),
    ];

    private static readonly KeyboardKey[] s_control = [KeyboardKey.LeftControl, KeyboardKey.RightControl, KeyboardKey.LeftSuper];
    private static readonly KeyboardKey[] s_shift = [KeyboardKey.LeftShift, KeyboardKey.RightShift];

    private readonly PointerState[] _pointers = new PointerState[10];
    private readonly Key[] _down = new Key[s_gameKeys.Length + 1];
    private readonly WindowButton _left = new(MouseButton.Left),
        _right = new(MouseButton.Right);
    private readonly WindowCursor _cursor = new();

    /// <summary>The keys that went down since the last frame, in their order; they may be up again.</summary>
    private readonly List<KeyboardKey> _struck = [];

    public void Update(StandIn? instead)
    {
        if (instead is { } only)
        {
            var mouse = new PointerState(PointerState.Mouse, only.Mouse, only.IsDown);
            engine.Input.Update([mouse], new Vector2(0, only.Wheel), only.Keys, only.Motion);
            return;
        }
        engine.Input.HasWindowFocus = Raylib.IsWindowFocused();
        Vector2 motion = _cursor.Update(engine.Input.Mouse.IsCaptured);
        int count = 0;
        Vector2 scale = new(
            Raylib.GetRenderWidth() / (float)Math.Max(Raylib.GetScreenWidth(), 1),
            Raylib.GetRenderHeight() / (float)Math.Max(Raylib.GetScreenHeight(), 1)
        );
        _pointers[count++] = new PointerState(PointerState.Mouse, Raylib.GetMousePosition() * scale, _left.Read());
        for (int i = 0; i < Raylib.GetTouchPointCount() && count < _pointers.Length; i++)
            _pointers[count++] = new PointerState(Raylib.GetTouchPointId(i) + 1, Raylib.GetTouchPosition(i) * scale, true);
        _struck.Clear();
        for (int key; (key = Raylib.GetKeyPressed()) != 0; )
            _struck.Add((KeyboardKey)key);
        int keys = 0;
        foreach ((KeyboardKey window, Key key) in s_gameKeys)
            if (Raylib.IsKeyDown(window) || _struck.Contains(window))
                _down[keys++] = key;
        if (_right.Read())
            _down[keys++] = Key.MouseRight;
        SwitchOffRecording();
        engine.Input.Update(_pointers.AsSpan(0, count), Raylib.GetMouseWheelMoveV(), _down.AsSpan(0, keys), motion);
        if (engine.Ui.Focus is { } field)
            Type(field);
    }

    /// <summary>
    /// The window library would take F12 as the order to save a picture into the working folder, and with Ctrl to film. It looks for
    /// a key that has just gone down, so it is told in each frame that this one is down already.
    /// </summary>
    private static unsafe void SwitchOffRecording()
    {
        var held = new AutomationEvent { Type = KeyDown };
        held.Params[0] = (int)KeyboardKey.F12;
        Raylib.PlayAutomationEvent(held);
    }

    /// <summary>Both sides call their keys the same.</summary>
    private static (KeyboardKey, Key)[] MapKeys() =>
        [
            .. Enum.GetValues<Key>()
                .Where(static k => k is > Key.None and < Key.MouseLeft)
                .Select(static k => (Enum.Parse<KeyboardKey>(k.ToString()), k)),
        ];

    /// <summary>Letters and keys come in two queues. They are merged, or a correction in a slow frame would hit the wrong letter.</summary>
    private void Type(TextInput field)
    {
        KeyboardKey before = KeyboardKey.Null;
        foreach (KeyboardKey key in _struck)
        {
            bool control = IsHeld(s_control, before);
            if (key is >= KeyboardKey.Space and <= KeyboardKey.Grave && !control)
                WriteLetter(field);
            else
                Edit(field, key, control, IsHeld(s_shift, before));
            if (!field.HasFocus)
                return;
            before = key;
        }
        while (WriteLetter(field)) { }
        foreach ((KeyboardKey key, _, _) in s_keys)
            if (Raylib.IsKeyPressedRepeat(key))
                Edit(field, key, IsHeld(s_control), IsHeld(s_shift));
    }

    /// <param name="before">The key that was struck just before; it counts as held.</param>
    private static bool IsHeld(KeyboardKey[] keys, KeyboardKey before = KeyboardKey.Null) =>
        keys.Contains(before) || Array.Exists(keys, static key => Raylib.IsKeyDown(key));

    private static bool WriteLetter(TextInput field)
    {
        int letter = Raylib.GetCharPressed();
        if (letter > 0)
            field.Write(char.ConvertFromUtf32(letter));
        return letter > 0;
    }

    private static void Edit(TextInput field, KeyboardKey struck, bool control, bool shift)
    {
        foreach ((KeyboardKey key, EditKey edit, EditKey withControl) in s_keys)
            if (key == struck)
                field.Press(control ? withControl : edit, shift);
        if (!control || struck > KeyboardKey.Grave)
            return;
        char letter = KeyboardLayout.At((char)struck);
        foreach ((char shortcut, EditKey edit) in s_shortcuts)
            if (shortcut == letter)
                field.Press(edit);
    }
}

/// <summary>The system's clipboard.</summary>
internal sealed class WindowClipboard : Clipboard
{
    public override string Text
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }
}
