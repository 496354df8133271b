using Keel;

namespace Ostrel.Client.Hub;

/// <summary>
/// The port hub, on the root of its screen: below it are the bars, and the menus while they are open. Each topic has a file of
/// its own; here is how the hub opens and closes.
/// </summary>
public sealed partial class MainScene : Component
{
    private static readonly ProgramValue<MainScene?> s_instance = new();
    private static readonly LoginValue<Action?> s_onStart = new();

    public GameTopBar GameTopBar = null!;
    public MainSceneButtons Buttons = null!;
    public MainSceneLeftMenu LeftMenu = null!;

    private double _wentBackAt = double.MinValue;

    /// <summary>The open hub, or null.</summary>
    public static MainScene? Instance
    {
        get => s_instance.Value;
        private set => s_instance.Value = value;
    }

    /// <summary>Raised once, when the next hub is ready.</summary>
    public static event Action? OnStart
    {
        add => s_onStart.Value += value;
        remove => s_onStart.Value -= value;
    }

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    /// <summary>One step back through the menus; in the hub itself it opens or closes the menu on the left.</summary>
    public void OnBackButtonClick()
    {
        if (Menus.CurrentMenu != MainUIMenu.Main)
        {
            Menus.Back();
            _wentBackAt = Engine.Time.RealNow;
        }
        // The second half of a double click means the way back, too.
        else if (Engine.Time.RealNow - _wentBackAt > PointerRouter.DoubleClickSeconds)
            LeftMenu.ShowOrHide();
    }

    protected override void OnCreated()
    {
        ObserveVisibility();
        UserData.Instance.SendEnterSceneToServer(SceneId.MainScene);
        UIBackgroundScene.RefreshBackgroundTime();
        Engine.Suspension.KeepsScreenAwake = !SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.PowerSaving);
        Engine.Sound.MasterVolume = 1;
    }

    protected override void OnShown() => SendReadyToServer();

    protected override void OnStarted() => Run(Open());

    protected override void OnDestroyed()
    {
        GameTopBar.On_LeftButtonClicked = null;
        Menus.Clear();
        TipsManmager.ReleaseMemory();
        if (Instance == this)
            Instance = null;
    }

    /// <summary>Once a login: from now on the server sends its pushes.</summary>
    private static void SendReadyToServer()
    {
        if (UserData.Instance is not { mSendReadyToServer: false, Info: { } player })
            return;
        UserData.Instance.mSendReadyToServer = true;
        // Friends see him nowhere until it has arrived.
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.Ready,
            player.Id,
            static reply => UserData.Instance.mSendReadyToServer = reply.Success,
            static (_, _) => UserData.Instance.mSendReadyToServer = false
        );
    }

    private IEnumerable<Wait> Open()
    {
        Instance = this;
        yield return Wait.For(Run(LoadUIBackgroundScene(Ready)));
        yield return Wait.Seconds(0.1);
        Engine.Receivers.Broadcast("EndAnimation");
        TellParts(static part => part.OnHubInitialised());
        yield return Wait.Seconds(0.1);
        TellParts(static part => part.OnHubRunning());
        Schedule(LoadingScreen.Instance.HidePauseScreen, after: 1);
        GameSoundManager.Instance.PlayRandomNationBGM();
        UserData.Instance.DeleteUnusedExpiredAccessories();
        UserData.Instance.DeleteUnusedExpiredSailors();
    }

    /// <summary>The harbour is there: the hub can be used.</summary>
    private void Ready()
    {
        TellParts(static part => part.OnHubReady());
        GameTopBar.On_LeftButtonClicked = OnBackButtonClick;
        Menus.StartUp(Node);
        Action? waiting = s_onStart.Value;
        s_onStart.Value = null;
        waiting?.Invoke();
        Schedule(LoadingScreen.Instance.Hide, after: 1.5);
    }

    /// <summary>A part that fails is logged, and the hub opens without it.</summary>
    private void TellParts(Action<HubPart> step)
    {
        foreach (HubPart part in Node.AllBelow<HubPart>().ToList())
        {
            try
            {
                if (part.Exists())
                    step(part);
            }
            catch (Exception e)
            {
                Engine.Log.Error($"{part} failed", e);
            }
        }
    }
}
