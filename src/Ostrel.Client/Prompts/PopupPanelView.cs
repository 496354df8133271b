using Keel;

namespace Ostrel.Client.Prompts;

/// <summary>A pop-up of the hub. Of those that are open only the newest is seen; when it goes, the one below comes back.</summary>
public class PopupPanelView : Component
{
    /// <summary>The topmost last.</summary>
    private static readonly List<Panel> s_open = [];
    private static bool s_showNext = true;

    private Panel? _panel;

    /// <summary>For a pop-up that sends the player elsewhere: those below it wait until he is back.</summary>
    public static void SetShowNext(bool canShowNext)
    {
        if (s_open.Count > 0)
            s_showNext = canShowNext;
    }

    /// <summary>The player is back in the hub: the topmost pop-up is seen again.</summary>
    public static void CheckList()
    {
        s_showNext = true;
        if (s_open.Count > 0)
            s_open[^1].Alpha = 1;
    }

    protected override void OnShown()
    {
        if ((_panel ??= Node.Get<Panel>()) is not { } panel)
            return;
        foreach (Panel below in s_open)
        {
            // One that is still fading in would come back by itself.
            below.Node.Get<TweenAlpha>()?.Stop();
            below.Alpha = 0;
        }
        s_open.Add(panel);
    }

    protected override void OnHidden()
    {
        if (_panel is not null)
            s_open.Remove(_panel);
        if (s_showNext && MainUISwitchContrller.Instance.CurrentMenu != MainUIMenu.PreviewShip)
            CheckList();
        TipsManmager.HideTips();
    }
}
