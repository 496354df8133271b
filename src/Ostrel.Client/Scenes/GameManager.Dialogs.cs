using System.Numerics;
using Keel;

namespace Ostrel.Client.Scenes;

/// <remarks>Dialogs that belong to no screen.</remarks>
public sealed partial class GameManager
{
    private Node? _swallowMask;

    /// <summary>Keeps all touches from the screen below, until <see cref="RemoveSwallowMask"/>.</summary>
    public void AddSwallowMask()
    {
        RemoveSwallowMask();
        if (Engine.Scenes.Find(UiRoot.Name) is not { } root)
            return;
        _swallowMask = new Node("_SwallowMask", root);
        Panel panel = _swallowMask.Add<Panel>();
        panel.PanelDepth = GameConstants.SWALLOW_MASK_DEPTH;
        panel.Stretch = Vector2.Zero;
        _swallowMask.Add<TouchArea>();
    }

    public void RemoveSwallowMask()
    {
        if (_swallowMask.Exists())
            _swallowMask.Destroy();
        _swallowMask = null;
    }

    /// <summary>A message with two buttons when both answers mean something, else with one.</summary>
    public void AddMessageBox(string? title, string content, Action? callback = null, Action? cancelCallback = null)
    {
        string text = title + content;
        if (callback is not null && cancelCallback is not null)
            GameUtil.Alert(text, callback, cancelCallback);
        else
            GameUtil.Alarm(text, callback ?? cancelCallback, noCloseBg: true);
    }

    public void AddStaticMessageBox(string content) => AddMessageBox(null, content);

    /// <summary>A longer text to read.</summary>
    public void AddCustomTextTips(string content, Action? callback = null) =>
        UiRoot.Open<CustomTextTips>("CustomTextTips")?.SetContent(content, callback);
}
