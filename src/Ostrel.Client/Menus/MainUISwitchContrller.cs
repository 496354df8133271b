using Keel;

namespace Ostrel.Client.Menus;

/// <summary>
/// Opens and closes the hub's menus and finds the way back through them. Without a hub it keeps the menu that was asked for
/// last and goes to the hub, which opens it.
/// </summary>
public sealed class MainUISwitchContrller
{
    private readonly Dictionary<MainUIMenu, Node> _menus = [];
    private readonly MenuHistory _history = new();
    private Node? _hub;

    /// <summary>The player was sent to the hub's menus from the chart of a campaign, and the way back ends there.</summary>
    private bool _cameFromChart;

    public static MainUISwitchContrller Instance => Scope.Login.Get<MainUISwitchContrller>();

    public MainUIMenu CurrentMenu { get; private set; }

    /// <summary>Where the player is going: a menu that is being hidden may ask.</summary>
    public MainUIMenu MyCurrentMenu { get; private set; }

    /// <summary>The player has gone back to the current menu, which then shows what he left there.</summary>
    public bool HasComeBack { get; private set; }

    /// <summary>The menu that the hub opens once it is there; <see cref="MainUIMenu.Main"/> is none.</summary>
    public MainUIMenu StartUpGoToMenu { get; private set; }

    public Node? CurrentMenuGo => _menus.GetValueOrDefault(CurrentMenu);

    public bool IsMainSceneExist => _hub is not null;

    private static NotificationCenter Topics => NotificationCenter.DefaultCenter;

    /// <summary>The next step back leads to the hub itself.</summary>
    public bool isBackMain() => _history.LeadsToMain;

    /// <summary>Shows a menu in place of the current one.</summary>
    /// <param name="isBack">The menu that is left is nothing to come back to.</param>
    /// <param name="args">Handed to the menu's method <c>RefreshUI</c>, if there are any.</param>
    /// <returns>The menu; null for the hub itself, and when the menu is not opened or not opened yet.</returns>
    public Node? ChangeMenu(MainUIMenu menu, bool isBack = false, params object?[] args)
    {
        Topics.Announce(HubTopics.MenuChanged, menu);
        if (menu == MainUIMenu.ShopPrefab && !SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.ShopMall))
        {
            GameUtil.Infor("LocalizeString282");
            return null;
        }
        if (!HubMenus.Has(menu))
        {
            GameUtil.Infor(HubMenus.NotOpenYet);
            return null;
        }
        if (_hub is null)
        {
            (StartUpGoToMenu, _cameFromChart) = (menu, SceneLoader.loadedSceneName == SceneLoader.Campaign);
            GameManager.ShareManager().ReturnToPort();
            Log.Default.Warn("MainScene currently is not exist. Maybe u should check ur code.");
            return null;
        }
        return Change(_hub, menu, isBack, args);
    }

    /// <summary>One step back; none from the hub itself.</summary>
    public void Back()
    {
        if (_history.TakeLast(CurrentMenu) is not { } last)
            return;
        if (last == MainUIMenu.Main && _cameFromChart)
            SceneLoader.LoadScene(SceneLoader.Campaign);
        else
            ChangeMenu(last, isBack: true);
    }

    /// <summary>What a menu is about has ended while the player looks at another: no way back leads to it.</summary>
    public void Forget(MainUIMenu menu) => _history.Forget(menu);

    /// <summary>The hub is ready.</summary>
    /// <param name="rootGo">The parent of the menus. It is notified of what the hub has to show with each.</param>
    public void StartUp(Node rootGo)
    {
        _hub = rootGo;
        MainUIMenu wanted = StartUpGoToMenu;
        if (wanted != MainUIMenu.Main)
            ChangeMenu(wanted);
        StartUpGoToMenu = MainUIMenu.Main;
    }

    /// <summary>The hub goes, and all menus with it.</summary>
    public void Clear()
    {
        (_hub, _cameFromChart) = (null, false);
        _menus.Clear();
        _history.Clear();
        CurrentMenu = MainUIMenu.Main;
    }

    /// <summary>Returns to the hub without telling anybody.</summary>
    public void ClearStack()
    {
        if (CurrentMenu == MainUIMenu.Main)
            return;
        if (CurrentMenuGo.Exists())
            CurrentMenuGo.Active = false;
        _history.Clear();
        CurrentMenu = MainUIMenu.Main;
    }

    private Node? Change(Node hub, MainUIMenu menu, bool isBack, object?[] args)
    {
        Leave(menu, isBack);
        _history.Leave(CurrentMenu, isBack);
        (CurrentMenu, HasComeBack) = (menu, isBack);
        if (menu == MainUIMenu.Main)
        {
            _cameFromChart = false;
            ReturnToHub();
        }
        else
        {
            HubMenus.NoteOpened(menu);
            Enter(hub, menu, isBack, args);
        }

        hub.Send("ShowGameTopBar", menu != MainUIMenu.Hide);
        Topics.PostNotification(HubTopics.RefreshTopBar, menu);
        TipsManmager.HideTips();
        hub.Send(menu.ShowsHarbour() ? "ShowUIBackgroundScene" : "HideUIBackgroundScene");
        if (menu == MainUIMenu.PreviewShip)
            _history.StartAtMain();
        return CurrentMenuGo;
    }

    private void Leave(MainUIMenu next, bool isBack)
    {
        if (CurrentMenu == MainUIMenu.Main)
        {
            Topics.PostNotification(HubTopics.Hide);
            return;
        }
        MyCurrentMenu = next;
        if (CurrentMenuGo is not { } left)
            return;
        if (left.Exists())
            MenuFlight.Out(left, isBack);
        if (left.Exists() && !CurrentMenu.IsMadeAnew())
        {
            left.Active = false;
            return;
        }
        _menus.Remove(CurrentMenu);
        left.Destroy();
    }

    private static void ReturnToHub()
    {
        Topics.PostNotification(HubTopics.Show);
        Topics.PostNotification(HubTopics.SlideIn);
    }

    private void Enter(Node hub, MainUIMenu menu, bool isBack, object?[] args)
    {
        if (CurrentMenuGo is { } kept && kept.Exists())
            kept.Active = true;
        else
            _menus[menu] = HubMenus.Make(menu, hub);
        Node shown = _menus[menu];
        MenuFlight.In(shown, isBack);
        if (args.Length > 0)
            shown.Send("RefreshUI", args is [var only] ? only : args);
        hub.Send("ShowSelectShipPanel", menu == MainUIMenu.ShipInformation);
    }
}
