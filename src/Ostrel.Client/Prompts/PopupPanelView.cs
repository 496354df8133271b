using Keel;

namespace Ostrel.Client.Prompts;

/// <summary>A pop-up of the hub. Of those that are open only the newest is seen; when it goes, the one below comes back.</summary>
public class PopupPanelView : Component
{
    private Panel? _panel;

    private static PopupStack Stack => Scope.Login.Get<PopupStack>();

    /// <summary>For a pop-up that sends the player elsewhere: those below it wait until he is back.</summary>
    public static void SetShowNext(bool canShowNext)
    {
        if (Stack.Open.Count > 0)
            Stack.ShowNext = canShowNext;
    }

    /// <summary>The player is back in the hub: the topmost pop-up is seen again.</summary>
    public static void CheckList()
    {
        Stack.ShowNext = true;
        if (Stack.Open.Count > 0)
            Stack.Open[^1].Alpha = 1;
    }

    protected override void OnShown()
    {
        if ((_panel ??= Node.Get<Panel>()) is not { } panel)
            return;
        foreach (Panel below in Stack.Open)
        {
            // One that is still fading in would come back by itself.
            below.Node.Get<TweenAlpha>()?.Stop();
            below.Alpha = 0;
        }
        Stack.Open.Add(panel);
    }

    protected override void OnHidden()
    {
        if (_panel is not null)
            Stack.Open.Remove(_panel);
        if (Stack.ShowNext && MainUISwitchContrller.Instance.CurrentMenu != MainUIMenu.PreviewShip)
            CheckList();
        TipsManmager.HideTips();
    }

    private sealed class PopupStack
    {
        /// <summary>The topmost last.</summary>
        public List<Panel> Open { get; } = [];

        public bool ShowNext { get; set; } = true;
    }
}
