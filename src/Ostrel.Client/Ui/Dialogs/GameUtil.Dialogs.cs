using Keel;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client;

/// <summary>What all screens ask for: messages, texts, files, changes of scene. Each topic has a file of its own.</summary>
public static partial class GameUtil
{
    /// <summary>The node below which all widgets of a scene are.</summary>
    public const string UIRoot = "UI Root";

    /// <summary>How long the screen stays empty before a new line takes the place of another.</summary>
    private const long BlankMilliseconds = 500;

    private static readonly ProgramValue<long> s_nextLine = new();

    /// <summary>A line of text that goes by itself. A new one takes the place of the last.</summary>
    /// <param name="text">A text, or the key of one.</param>
    /// <param name="stay">Seconds until it fades.</param>
    public static void Infor([NameOf("text")] string text, float stay = 1)
    {
        text = Text(text);
        Timeout.Lasting.Remove(s_nextLine.Value);
        if (Engine.Current.Scenes.Find($"{UIRoot}/ContentTips(Clone)") is not { } shown)
        {
            Show();
            return;
        }
        shown.Destroy();
        s_nextLine.Value = Timeout.Lasting.Add(BlankMilliseconds, Show);

        void Show() => LoadContentTips()?.SetData(text, stay);
    }

    /// <summary>A message with one button.</summary>
    /// <param name="text">A text, or the key of one.</param>
    /// <param name="noCloseBg">Only the button closes it.</param>
    public static void Alarm([NameOf("text")] string text, Action? confirm = null, bool noCloseBg = false)
    {
        if (LoadConfirmPanel() is not { } panel)
            return;
        panel.CancleButton.Node.Active = false;
        panel.CloseBgButton.CanPress = !noCloseBg;
        panel.ShowMessage(Text(text), confirm);
    }

    /// <summary>A question with two buttons.</summary>
    /// <param name="tet">A second, smaller text.</param>
    /// <param name="isJumpScene">The answers change the scene, and the question stays until then.</param>
    /// <param name="bgEvent">Runs when the player closes it without an answer.</param>
    public static void Alert(
        string text,
        Action? confirm,
        Action? cancle = null,
        string? tet = null,
        bool isJumpScene = false,
        Action? bgEvent = null
    ) => LoadConfirmPanel()?.ShowMessage(text, confirm, cancle, tet, isJumpScene, bgEvent);

    /// <summary>A question with a title.</summary>
    public static void AlertView(string title, string content, Action? confirm, Action? cancle = null) =>
        Open<ConfirmPanel>("AlertPanel")?.ShowMessage(title, confirm, cancle, content);

    /// <summary>Offers a higher VIP level (left) or a purchase (right) when battle energy has run out.</summary>
    public static void AlertPVPEnerayDataRunOut(string text, Action? leftAction, Action? rightAction) =>
        LoadConfirmPanel()?.PvpEnergyTips(text, leftAction, rightAction);

    /// <summary>An empty confirm panel, above the guide's mask if there is one.</summary>
    public static ConfirmPanel? LoadConfirmPanel()
    {
        string root = GameGuideManager.IsInGuide ? GameGuideManager.Root : UIRoot;
        return Open<ConfirmPanel>("ConfirmPanel", Engine.Current.Scenes.Find(root) is null ? "BattleLoadingRoot" : root);
    }

    public static ContentTips? LoadContentTips() => Open<ContentTips>("ContentTips");

    /// <summary>Puts a copy of a template on the screen and returns its main component. A failure is logged and returns null.</summary>
    public static T? Open<T>([NameOf("template")] string template, string root = UIRoot)
        where T : class
    {
        Engine engine = Engine.Current;
        if (engine.Scenes.Find(root) is not { } screen)
            return Fail($"the scene has no \"{root}\"");
        if (engine.Assets.Template(template)?.Spawn(screen) is not { } copy)
            return Fail("there is no such template");
        if (copy.GetBelow<T>() is { } component)
            return component;
        copy.Destroy();
        return Fail($"it has no {typeof(T).Name}");

        T? Fail(string reason)
        {
            Log.Default.Error($"Cannot open \"{template}\": {reason}");
            return null;
        }
    }
}
