using Keel;

namespace Ostrel.Client.Prompts;

/// <summary>A pop-up of the hub. Of those that are open only the newest is seen; when it goes, the one below comes back.</summary>
public class PopupPanelView : Component
{
    private Panel? _panel;

    /// <summary>The player has a pop-up before him.</summary>
    public static bool IsAnyOpen => Stack.Open.Count > 0;

    private static PopupStack Stack => Scope.Login.Get<PopupStack>();

    /// <summary>For a pop-up that sends the player elsewhere: those that are open now wait until he is back.</summary>
    public static void SetShowNext(bool canShowNext) => Stack.Waiting = canShowNext ? 0 : Stack.Open.Count;

    /// <summary>The player is back in the hub: the topmost pop-up is seen again.</summary>
    public static void CheckList()
    {
        Stack.Waiting = 0;
        if (IsAnyOpen)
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
            Stack.Remove(_panel);
        if (Stack.Open.Count > Stack.Waiting && MainUISwitchContrller.Instance.CurrentMenu != MainUIMenu.PreviewShip)
            Stack.Open[^1].Alpha = 1;
        TipsManmager.HideTips();
    }

    private sealed class PopupStack
    {
        /// <summary>The topmost last.</summary>
        public List<Panel> Open { get; } = [];

        /// <summary>So many of the lowest are not seen before the player is back.</summary>
        public int Waiting { get; set; }

        public void Remove(Panel closed)
        {
            int place = Open.IndexOf(closed);
            if (place < 0)
                return;
            Open.RemoveAt(place);
            if (place < Waiting)
                Waiting--;
        }
    }
}
