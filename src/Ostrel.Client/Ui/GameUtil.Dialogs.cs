using Keel;
using Ostrel.Client.Ui;

namespace Ostrel.Client;

/// <summary>What all screens ask for: messages, texts, files, changes of scene. Each topic has a file of its own.</summary>
public static partial class GameUtil
{
    /// <summary>The node below which all widgets of a scene are.</summary>
    public const string UIRoot = "UI Root";

    /// <summary>A line of text that goes by itself after some seconds.</summary>
    /// <param name="text">A text, or the key of one.</param>
    public static void Infor(string text, float stay = 1) => Open<ContentTips>("ContentTips")?.SetData(Text(text), stay);

    /// <summary>A message with one button.</summary>
    /// <param name="text">A text, or the key of one.</param>
    /// <param name="noCloseBg">Only the button closes it.</param>
    public static void Alarm(string text, Action? confirm = null, bool noCloseBg = false) =>
        Open<ConfirmPanel>("ConfirmPanel")?.ShowMessage(Text(text), confirm, canCloseOutside: !noCloseBg);

    /// <summary>A question with two buttons.</summary>
    public static void Alert(string text, Action? confirm, Action? cancle = null) =>
        Open<ConfirmPanel>("ConfirmPanel")?.ShowQuestion(text, confirm, cancle);

    /// <summary>Puts a copy of a template on the screen and gives its main component; none in a scene without a screen.</summary>
    public static T? Open<T>(string template, string root = UIRoot) where T : class
    {
        Engine engine = Engine.Current;
        return engine.Scenes.Find(root) is { } screen ? engine.Assets.Template(template)?.Spawn(screen).GetBelow<T>() : null;
    }
}
