/*
 * Compares the hotkey's action with the last one shown each late frame, and renews label, picture
 * and width only when it differs; the lit face follows the key every frame.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Shows the key of the <see cref="Hotkey"/> beside it, lit while it is held.</summary>
public sealed class KeyCap : Component
{
    private const float Margin = 20;

    public Sprite Face = null!,
        Picture = null!;
    public Label Text = null!;

    private Hotkey _key = null!;
    private KeyAction? _shown;

    protected override void OnCreated() => _key = Node.Need<Hotkey>();

    protected override void OnLateFrame()
    {
        Face.Name = _key.IsHeld ? "HudKeyOn" : "HudKey";
        if (_shown == _key.Action)
            return;
        _shown = _key.Action;
        Face.Enabled = _key.Action != KeyAction.None;
        (Text.Text, Picture.Name) = (Engine.Input.LabelOf(_key.Action), BattleKeys.Of(_key.Action).Picture ?? "");
        // Measured after the text is set, and never narrower than the cap is high.
        Face.Width = MathF.Max(Face.Height, Text.PrintedSize.X + Margin);
    }
}
