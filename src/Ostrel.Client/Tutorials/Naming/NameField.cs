using Keel;

namespace Ostrel.Client.Tutorials;

/// <summary>Where a captain's name is typed or drawn by lot. It starts with a drawn one, which typing replaces.</summary>
public sealed class NameField : Component
{
    public TextInput Input = null!;

    private RandomNames? _names;

    /// <summary>The key of the text that tells what is wrong with a name; none for a good one.</summary>
    [NameOf("text")]
    public static string? FaultOf(string name) =>
        !Util.IsVaildString(name) ? "LocalizeString297"
        : GameUtil.ContainsEmoji(name) ? "EmojiNotSupport"
        : Util.IsInvaildNameLen(name) ? "PickUpName_limit"
        : null;

    /// <summary>The name, if it keeps the rules; else the player is told which it breaks.</summary>
    public string? Take()
    {
        // Another Enter must not ask again, below a message or while the server thinks.
        Engine.Ui.SetFocus(null);
        string name = Input.Text = Input.Text.Replace("\n", "").Trim();
        if (FaultOf(name) is not { } fault)
            return name;
        GameUtil.Alarm(name.Length == 0 ? "name_missing" : fault, noCloseBg: true);
        return null;
    }

    protected override void OnStarted()
    {
        DrawName();
        Input.Focus();
        Input.Press(EditKey.SelectAll);
    }

    private void OnClearButtonClicked()
    {
        Input.Text = "";
        Input.Focus();
    }

    private void OnRandomButtonClick()
    {
        DrawName();
        Node.RestartTweens();
    }

    private void DrawName() => Input.Text = (_names ??= RandomNames.Read(Engine.Assets.Files, Engine.Texts.Language)).Draw();
}
