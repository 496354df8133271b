using System.Numerics;
using Raylib_cs;

namespace Keel.Desktop;

/// <summary>Hands mouse, fingers and keys on to the engine, and typed letters to the text field that has the focus.</summary>
internal sealed class WindowInput(Engine engine)
{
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

    private static readonly (KeyboardKey Key, EditKey Edit)[] s_shortcuts =
    [
        (KeyboardKey.A, EditKey.SelectAll), (KeyboardKey.C, EditKey.Copy), (KeyboardKey.X, EditKey.Cut), (KeyboardKey.V, EditKey.Paste),
    ];

    private readonly PointerState[] _pointers = new PointerState[10];
    private readonly Key[] _down = new Key[s_gameKeys.Length];

    public void Update(StandIn? instead)
    {
        if (instead is { } only)
        {
            var mouse = new PointerState(PointerState.Mouse, only.Mouse, only.IsDown);
            engine.Input.Update([mouse], new Vector2(0, only.Wheel), only.Key == Key.None ? [] : [only.Key]);
            return;
        }
        int count = 0;
        Vector2 scale = new(
            Raylib.GetRenderWidth() / (float)Raylib.GetScreenWidth(), Raylib.GetRenderHeight() / (float)Raylib.GetScreenHeight());
        _pointers[count++] = new PointerState(
            PointerState.Mouse, Raylib.GetMousePosition() * scale, Raylib.IsMouseButtonDown(MouseButton.Left));
        for (int i = 0; i < Raylib.GetTouchPointCount() && count < _pointers.Length; i++)
            _pointers[count++] = new PointerState(Raylib.GetTouchPointId(i) + 1, Raylib.GetTouchPosition(i) * scale, true);
        int keys = 0;
        foreach ((KeyboardKey window, Key key) in s_gameKeys)
            if (Raylib.IsKeyDown(window)) _down[keys++] = key;
        engine.Input.Update(_pointers.AsSpan(0, count), Raylib.GetMouseWheelMoveV(), _down.AsSpan(0, keys));
        if (engine.Ui.Focus is { } field) Type(field);
    }

    /// <summary>Both sides call their keys the same.</summary>
    private static (KeyboardKey, Key)[] MapKeys() =>
        [.. Enum.GetValues<Key>().Where(static k => k != Key.None).Select(static k => (Enum.Parse<KeyboardKey>(k.ToString()), k))];

    private static void Type(TextInput field)
    {
        bool control = Raylib.IsKeyDown(KeyboardKey.LeftControl) || Raylib.IsKeyDown(KeyboardKey.RightControl)
            || Raylib.IsKeyDown(KeyboardKey.LeftSuper);
        bool shift = Raylib.IsKeyDown(KeyboardKey.LeftShift) || Raylib.IsKeyDown(KeyboardKey.RightShift);
        for (int letter = Raylib.GetCharPressed(); letter > 0; letter = Raylib.GetCharPressed()) field.Write(char.ConvertFromUtf32(letter));
        foreach ((KeyboardKey key, EditKey edit, EditKey withControl) in s_keys)
            if (Raylib.IsKeyPressed(key) || Raylib.IsKeyPressedRepeat(key)) field.Press(control ? withControl : edit, shift);
        if (!control) return;
        foreach ((KeyboardKey key, EditKey edit) in s_shortcuts)
            if (Raylib.IsKeyPressed(key)) field.Press(edit);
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
