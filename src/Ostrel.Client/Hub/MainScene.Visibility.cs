using System.Numerics;
using Keel;
using Ostrel.Client.Live;
using Ostrel.Client.Ships;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Hub;

/// <remarks>Shows and hides the hub's bars, and the harbour or a picture of it behind the menus.</remarks>
public sealed partial class MainScene
{
    /// <summary>Everything that is shown only while no menu is open.</summary>
    public Node Face = null!;

    public Node TopBar = null!;
    public Node ShipStrip = null!;

    /// <summary>Stands in for the harbour behind menus that cover it.</summary>
    public Picture BgScreenShot = null!;

    private readonly List<Node> _setAside = [];
    private FrozenView? _frozenView;

    /// <summary>Where the strip ends in the hub, beside the start button.</summary>
    private Anchor? _stripEnd;

    /// <summary>Nothing lies over the hub's face: the player could set out now.</summary>
    public static bool IsUncovered => GuidePanel.CanClick(ControlPath.Find("StartButton/Start"));

    public void ShowGameTopBar(bool show) => TopBar.Active = show;

    /// <summary>Hides everything before the blurred harbour, or shows it again.</summary>
    public void SetingSomeUIStatus(bool status)
    {
        if (!status)
            _setAside.AddRange(Node.Children.Where(child => child is { Active: true, Name: not "guidePanel" } && IsSeen(child)));
        foreach (Node child in _setAside.Where(child => child.Exists()))
            child.Active = status;
        if (status)
            _setAside.Clear();
        UIBackgroundScene.Instance?.SetBgCameraEnable(!BgScreenShot.Node.Active);
        Engine.Graphics.MainCamera?.Node.Get<BlurEffect>()?.Enabled = !status;

        static bool IsSeen(Node child) => child.GetBelow<Widget>() is not null;
    }

    /// <summary>Starts loading a battle behind a last picture of the harbour, whose scene is unloaded at once.</summary>
    /// <param name="name">The battle's scene.</param>
    public void ShowBgScreenShot(string name)
    {
        Vector2 size = Engine.Graphics.ScreenSize;
        if (Engine.Graphics.MainCamera is { } camera)
            Run(GameUtil.CaptureByCamera(camera, (int)size.X, (int)size.Y, BgScreenShot, Leave));
        else
            Leave();

        void Leave()
        {
            BgScreenShot.Node.Active = true;
            GameUtil.RemoveUIBackgroundScene();
            GameManager.ShareManager().LoadBattleScene(name);
        }
    }

    private void ObserveVisibility()
    {
        _frozenView = new FrozenView(this, BgScreenShot);
        this.Observe(HubTopics.Show, ShowMainSceneUI);
        this.Observe(HubTopics.Hide, HideMainScneUI);
    }

    private void ShowMainSceneUI()
    {
        UserData.Instance.SendEnterSceneToServer(SceneId.MainScene);
        Face.Active = ShipStrip.Active = true;
        if (_stripEnd is { } end)
            ShipStrip.Need<Widget>().Right = end;
        TellParts(static part => part.OnHubShownAgain());
        NotificationCenter.DefaultCenter.PostNotification(RevolvingDoorManager.Topic);
        GameSoundManager.Instance.PlayRandomNationBGM();
    }

    private void HideMainScneUI() => Face.Active = ShipStrip.Active = false;

    /// <summary>Under a menu the strip is as wide as the screen.</summary>
    private void ShowSelectShipPanel(bool show)
    {
        Widget strip = ShipStrip.Need<Widget>();
        _stripEnd ??= strip.Right;
        strip.Right = 0;
        ShipStrip.Active = show;
    }

    /// <summary>Loads the harbour, or shows the one that is loaded already, and then calls back.</summary>
    private IEnumerable<Wait> LoadUIBackgroundScene(Action callback)
    {
        TransferAsyncOperation transition = TransferAsyncOperation.Instance;
        if (UIBackgroundScene.Instance.Exists())
        {
            ShowUIBackgroundScene();
            callback();
            transition.LoadEnd();
            yield break;
        }
        transition.Data = SceneLoader.LoadSceneAsync(SceneLoader.Harbour, added: true);
        yield return Wait.For(transition.Data);
        yield return Wait.FrameEnd;
        transition.LoadEnd();
        callback();
    }

    private void ShowUIBackgroundScene()
    {
        _frozenView!.Thaw();
        TellParts(static part => part.OnHarbourShown());
        if (MainSceneData.Instance.CurrentPlayerShip is not null)
            PopupPanelView.CheckList();
    }

    private void HideUIBackgroundScene() => _frozenView!.Freeze();
}
