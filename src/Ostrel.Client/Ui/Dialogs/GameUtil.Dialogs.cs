using Keel;

namespace Ostrel.Client;

/// <summary>A front for helpers that many screens share. Each part lies with what it knows; a new helper gets a class of its own.</summary>
public static partial class GameUtil
{
    /// <summary>How long the screen stays empty before a new line takes the place of another.</summary>
    private const long BlankMilliseconds = 500;

    private static readonly ProgramValue<long> s_nextLine = new();

    /// <summary>A line of text that goes by itself. A new one takes the place of the last.</summary>
    /// <param name="text">A text, or the key of one.</param>
    /// <param name="stay">Seconds until it fades.</param>
    public static void Infor([NameOf("text")] string text, float stay = 1)
    {
        text = Localized.Text(text);
        Timeout.Lasting.Remove(s_nextLine.Value);
        if (UiRoot.Current?.Child("ContentTips(Clone)") is { } shown)
        {
            shown.Destroy();
            s_nextLine.Value = Timeout.Lasting.Add(BlankMilliseconds, Show);
        }
        else
            Show();

        void Show()
        {
            // A late reply may come while the scene changes.
            if (UiRoot.Current is not null)
                LoadContentTips()?.SetData(text, stay);
        }
    }

    /// <summary>A message with one button.</summary>
    /// <param name="text">A text, or the key of one.</param>
    /// <param name="noCloseBg">Only the button closes it, or Escape, which presses it.</param>
    public static void Alarm([NameOf("text")] string text, Action? confirm = null, bool noCloseBg = false)
    {
        if (LoadConfirmPanel() is not { } panel)
            return;
        panel.CancleButton.Node.Active = false;
        panel.CloseBgButton.CanPress = !noCloseBg;
        EscapeKey escape = panel.Node.Need<EscapeKey>();
        escape.Buttons = [.. escape.Buttons, panel.OkButton.Node.Name];
        panel.ShowMessage(Localized.Text(text), confirm);
    }

    /// <summary>A question with two buttons.</summary>
    /// <param name="text">A text, or the key of one.</param>
    /// <param name="tet">A second, smaller text.</param>
    /// <param name="isJumpScene">The answers change the scene, and the question stays until then.</param>
    /// <param name="bgEvent">Runs when the player closes it without an answer.</param>
    public static void Alert(
        [NameOf("text")] string text,
        Action? confirm,
        Action? cancle = null,
        string? tet = null,
        bool isJumpScene = false,
        Action? bgEvent = null
    ) => LoadConfirmPanel()?.ShowMessage(Localized.Text(text), confirm, cancle, tet, isJumpScene, bgEvent);

    /// <summary>A question with a title.</summary>
    public static void AlertView(string title, string content, Action? confirm, Action? cancle = null) =>
        UiRoot.Open<ConfirmPanel>("AlertPanel")?.ShowMessage(title, confirm, cancle, content);

    /// <summary>Offers a higher VIP level (left) or a purchase (right) when battle energy has run out.</summary>
    public static void AlertPVPEnerayDataRunOut(string text, Action? leftAction, Action? rightAction) =>
        LoadConfirmPanel()?.PvpEnergyTips(text, leftAction, rightAction);

    /// <summary>An empty confirm panel, above the guide's mask or the loading screen of a match if there is one.</summary>
    public static ConfirmPanel? LoadConfirmPanel()
    {
        string root =
            GuideLayer.IsShown ? GuideLayer.Root
            : Engine.Current.Scenes.Find(UiRoot.Loading) is not null ? UiRoot.Loading
            : UiRoot.Name;
        return UiRoot.Open<ConfirmPanel>("ConfirmPanel", root);
    }

    public static ContentTips? LoadContentTips() => UiRoot.Open<ContentTips>("ContentTips");
}
