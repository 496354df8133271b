using Keel;
using Ostrel.Client.App;
using Ostrel.Client.Data;
using Ostrel.Client.Hub.Harbour;
using Ostrel.Client.Live;
using Ostrel.Client.Platform.Sound;

namespace Ostrel.Client.Hub;

/// <remarks>This part shows the hub's bars, and the harbour or a picture of it behind the menus.</remarks>
public sealed partial class MainScene
{
    /// <summary>All that is only there while no menu is open.</summary>
    public Node Face = null!;

    public Node TopBar = null!;
    public Node ShipStrip = null!;

    /// <summary>Stands in for the harbour behind menus that cover it.</summary>
    public Picture BgScreenShot = null!;

    private FrozenView? _frozenView;

    public void ShowGameTopBar(bool show) => TopBar.Active = show;

    private void ObserveVisibility()
    {
        _frozenView = new FrozenView(this, BgScreenShot);
        this.Observe("ShowMainSceneUINotify", ShowMainSceneUI);
        this.Observe("HideMainSceneUINotify", HideMainScneUI);
    }

    private void ShowMainSceneUI()
    {
        UserData.Instance.SendEnterSceneToServer(SceneId.MainScene);
        NotificationCenter.DefaultCenter.PostNotification("RestPrefabStatus");
        Face.Active = ShipStrip.Active = true;
        TellParts(static part => part.OnHubShownAgain());
        NotificationCenter.DefaultCenter.PostNotification(RevolvingDoorManager.Topic);
        GameSoundManager.Instance.PlayRandomNationBGM();
    }

    private void HideMainScneUI() => Face.Active = ShipStrip.Active = false;

    private void ShowSelectShipPanel(bool show) => ShipStrip.Active = show;

    /// <summary>Brings the harbour, which may be there from before, and then goes on.</summary>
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
        PopupPanelView.CheckList();
    }

    private void HideUIBackgroundScene() => _frozenView!.Freeze();
}
