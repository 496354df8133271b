/*
 * Keeps the top bar in step with the open menu and with the player's data. A menu notification is
 * laid out at the end of the frame: Lay decides what that menu shows, then OnPlayerInfoChanged
 * refills the numbers, even those on hidden chips. OnStarted does the same at once for a scene
 * that was just entered; outside the main scene it sets only the way back in place of a full
 * layout. The refresh also compares the player's rank with the last one seen and may lead back to
 * the hub.
 */
using Keel;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using static Ostrel.Client.Menus.MainUIMenu;

namespace Ostrel.Client.Hub;

/// <summary>
/// The bar across the top of the hub and of the scenes that are entered from it: the way back, who the player is or where he is,
/// and what he owns. It follows the menus.
/// </summary>
public sealed partial class GameTopBar : Component
{
    private const string ModeScene = "PVPBattleModeSelectScene";

    public Sprite LeftIcon = null!;
    public Label MenuName = null!;
    public PlayerBlock Player = null!;
    public MeritBlock Merit = null!;
    public CurrencyColumn Currencies = null!;
    public FuelCounter Fuel = null!;

    /// <summary>Numbers that only some menus show, each on a chip of its own.</summary>
    public Label CommonParts = null!,
        PrecisionParts = null!,
        PvpEnergy = null!,
        RoomCards = null!;

    /// <summary>The player's rank at the last look; 0 before the first.</summary>
    private long _level;
    private Routine? _layingOut;

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    private static UserData Owned => UserData.Instance;

    /// <summary>Shows a name in place of the player.</summary>
    public void SetMenuName([NameOf("text")] string key)
    {
        // ChangeMenuName leaves these two blocks as they are, so they are hidden here to make room
        // for the name.
        Player.Node.Active = Merit.Node.Active = false;
        ChangeMenuName(key);
    }

    public void ChangeMenuName([NameOf("text")] string key) => ShowName(key, isPremium: false);

    public void UpdateVIP() => Player.ShowName();

    protected override void OnCreated()
    {
        this.Observe(HubTopics.RefreshTopBar, OnMenuChanged);
        this.Observe(PlayerTopics.PvpEnergyChanged, ShowPvpEnergy);
        this.Observe(ShopGoodManager.CategoryChanged, TipsManager.Instance.RefreshShopTips);
        this.Observe(PlayerTopics.InfoChanged, OnPlayerInfoChanged);
        Engine.Ui.Escaped.Add(OnLeftFeatureButtonClicked);
        // Engine.Ui keeps its own list of handlers; without this, Escape would still call a bar
        // that has ended.
        AtEnd(() => Engine.Ui.Escaped.Remove(OnLeftFeatureButtonClicked));
    }

    protected override void OnStarted()
    {
        // Until the main scene exists there is no current menu to go by, so the one it is to start
        // with is used.
        if (SceneLoader.loadedSceneName == SceneLoader.Main)
            Lay(Menus.IsMainSceneExist ? Menus.CurrentMenu : Menus.StartUpGoToMenu);
        else
            ShowWayBack(Menus.isBackMain());
        Fuel.Node.Active = SceneLoader.loadedSceneName == SceneLoader.Campaign;
        OnPlayerInfoChanged();
        TipsManager.Instance.RefreshShopTips();
    }

    private void OnMenuChanged(object?[] args)
    {
        // A notification whose first argument is no menu changes nothing.
        if (args is not [MainUIMenu menu, ..])
            return;
        Node.Active = menu != SeasonTicketShop;
        // Of several changes within one frame only the last is laid out, because each stops the
        // routine that is still waiting. A bar that is hidden, by the line above or by a parent,
        // starts none.
        _layingOut?.Stop();
        if (Node.ActiveInTree)
            _layingOut = Run(LayLater(menu));
        TipsManager.Instance.RefreshShopTips();
    }

    /// <summary>Whoever opens a menu may still choose the ship that it is named after.</summary>
    private IEnumerable<Wait> LayLater(MainUIMenu menu)
    {
        yield return Wait.FrameEnd;
        Lay(menu);
        OnPlayerInfoChanged();
        // Less than one remaining point brings up the alert, with the VIP page and the purchase of
        // energy as its two ways out.
        if (menu == BattleModeSelect && Owned.GetDayRemainPvpEnergy() < 1)
            GameUtil.AlertPVPEnerayDataRunOut(Localized.Text("PvpEnergyDataRunOut"), EnterShopVip, OnPvpEnergyClicked);
    }

    private void Lay(MainUIMenu menu)
    {
        // Without a current ship, a menu that is named after one falls back to its own name.
        if (menu.IsNamedAfterShip() && MainSceneData.Instance.CurrentShip is { } ship)
            ShowName(ship.NameKey, ship.CanBuyByDiamond);
        else
            ChangeMenuName(menu.NameKey());
        // Has to follow the naming above, since ShowName switches the label on: in the hub the
        // text is set and then hidden here.
        MenuName.Node.Active = menu is not (Main or BattleModeSelect);
        Player.Node.Active = menu == Main;
        Merit.Node.Active = menu == BattleModeSelect && SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.Rangking);
        CommonParts.Node.Parent!.Active = PrecisionParts.Node.Parent!.Active = menu == AccessoryPanel;
        PvpEnergy.Node.Parent!.Active = menu is BattleModeSelect or SimulationModeSelect;
        RoomCards.Node.Parent!.Active = menu == FleetMatchPanel;
        if (menu == Main)
            LeftIcon.Name = "MenuButtonIcon";
        else
            ShowWayBack(Menus.isBackMain());
    }

    private void ShowName([NameOf("text")] string key, bool isPremium)
    {
        MenuName.Node.Active = true;
        MenuName.Text = Localized.Text(key);
        MenuName.Color = Engine.Assets.Style.Color(isPremium ? "premium" : "text");
    }

    private void ShowWayBack(bool leadsToHub) => LeftIcon.Name = leadsToHub ? "ReturnSignIcon" : "GobackIcon";

    private void ShowPvpEnergy() => PvpEnergy.Text = $"{Owned.GetDayRemainPvpEnergy()}/{Owned.GetDayMaxPvpEnergy()}";

    private void OnPlayerInfoChanged()
    {
        Player.Show();
        Merit.Show();
        Currencies.Show();
        Fuel.Show();
        CommonParts.Text = GameUtil.ConvertToString(Owned.GetCommonPartItemValue());
        PrecisionParts.Text = GameUtil.ConvertToString(Owned.GetPrecisionPartItemValue());
        RoomCards.Text = GameUtil.ConvertToString(Owned.GetRoomCardValue());
        ShowPvpEnergy();
        // Stays last, as it may load a scene or change the menu.
        LeadHomeAfterPromotion();
    }

    /// <summary>A new rank is celebrated in the hub itself, unless others wait for the player where he is.</summary>
    private void LeadHomeAfterPromotion()
    {
        // The first look only records the rank: from 0 to 30 nothing happens, while from 30 to 31
        // leads home. The new rank is stored before the checks, so a promotion that is passed over
        // in the mode scene does not lead home at a later refresh.
        long before = _level;
        _level = Owned.PlayerLevel;
        if (before == 0 || _level <= before || SceneLoader.loadedSceneName == ModeScene)
            return;
        if (SceneLoader.loadedSceneName != SceneLoader.Main)
            SceneLoader.LoadScene(SceneLoader.Main);
        else if (Menus.CurrentMenu is not (Main or TeamPanel or FleetMatchPanel))
            Menus.ChangeMenu(Main);
    }
}
