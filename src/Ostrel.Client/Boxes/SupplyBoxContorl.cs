/*
 * Runs the crate window and carries a crate from its card to the opened result. A card announces
 * ShowOpenTip or ShowBuyTip, and the window opens a SupplyBoxTipView for it. The tip's contents
 * announce the chosen item and the tip announces Open, from which the window builds the request
 * for UnseenCrates. The crate and the choice are kept in fields between these steps, so
 * ShowOpenTip has to come before Open. Closing the window only deactivates its node, so the
 * observers and fields remain.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>The crate window: a page of crates on sale, and one of those that the player holds. It is made once and kept.</summary>
[Single]
public sealed class SupplyBoxContorl : Component
{
    private const int ShopPage = 0;

    private SupplyBoxTipView? _tip;
    private Item? _crate;
    private long _chosenItem;
    private MainUIMenu _openedOver;

    public TabRow Tabs = null!;
    public SupplyBoxView ShopPanel = null!;
    public SupplyBagView BagPanel = null!;

    public static void CreateSupplyBoxPanel()
    {
        if (Engine.Current.Singles.Get<SupplyBoxContorl>() is { } window)
            window.Node.Active = true;
        else
            UiRoot.Open<SupplyBoxContorl>("SupplyBox");
    }

    public void ClickToDisable() => Node.Active = false;

    protected override void OnCreated()
    {
        this.Observe(BoxTopics.ShowOpenTip, args => ShowOpenSupplyBoxTip((long)args[0]!));
        this.Observe(BoxTopics.ShowBuyTip, args => ShowBuySupplyBoxTip((long)args[0]!));
        this.Observe(BoxTopics.SelectItem, args => _chosenItem = (long)args[0]!);
        this.Observe(BoxTopics.Open, args => SupplyBoxTipToOpen((ShipNation?)args[0], (long)args[1]!));
        this.Observe(ShowItemsFormBoxControl.CloseBoxes, ClickToDisable);
        this.Observe(ShipTopics.Preview, ClickToDisable);
        this.Observe(PlayerTopics.InfoChanged, Refresh);
        this.Observe(ShopGoodManager.CategoryChanged, Refresh);
    }

    protected override void OnStarted() => UserData.Instance.GetBoxOpenTimes();

    protected override void OnShown()
    {
        // Remembered at each showing, as OnFrame closes the window once the current menu differs
        // from it.
        _openedOver = MainUISwitchContrller.Instance.CurrentMenu;
        BagPanel.ClearFilters();
        Tabs.Current = ShopPage;
        Refresh();
    }

    protected override void OnHidden()
    {
        // The tip is opened through UiRoot as a view of its own, so it is closed here explicitly.
        CloseTip();
        TipsManmager.HideTips();
    }

    /// <summary>The top bar and a short purse lead to other menus, which this window must not cover.</summary>
    protected override void OnFrame()
    {
        if (MainUISwitchContrller.Instance.CurrentMenu != _openedOver)
            ClickToDisable();
    }

    private void OnLanguageChanged() => Refresh();

    private void Refresh()
    {
        // Topics still arrive while the window is hidden. They can be ignored, because OnShown
        // refreshes everything.
        if (!IsShown)
            return;
        ShopPanel.CreateSupplyBoxs(ShopGoodManager.Instance.GetAllSupplyBoxs());
        BagPanel.RefreshBagPanel();
        Tabs.Node.Child("Bag/Dot")!.Active = SupplyBagView.Held.Any();
    }

    private void ShowOpenSupplyBoxTip(long itemId)
    {
        (_crate, _chosenItem) = (ItemManager.GetItemProto(itemId), 0);
        // The choice must be cleared before this call: showing a crate to choose from announces
        // its first item, and clearing afterwards would lose it.
        OpenTip().InitUIStatus(itemId, isOpen: true);
    }

    private void ShowBuySupplyBoxTip(long goodId) => OpenTip().InitUIStatus(goodId, isOpen: false);

    private SupplyBoxTipView OpenTip()
    {
        CloseTip();
        return _tip = UiRoot.Open<SupplyBoxTipView>("SupplyBoxTip")!;
    }

    private void CloseTip()
    {
        // The tip destroys itself after an opening or a purchase, while the field still refers to
        // it.
        if (_tip.Exists())
            _tip.CloseTipView();
    }

    private void SupplyBoxTipToOpen(ShipNation? nation, long count)
    {
        // The local keeps this crate for the reply, since another tip may have replaced the field
        // by then.
        if (_crate is not { } crate)
            return;
        var request = new OpenPackageReq
        {
            ItemId = crate.Id,
            Nation = nation?.Id ?? 0,
            Count = Math.Max(1, count),
            Data = _chosenItem,
            LimitOnEveryDay = true,
        };
        UnseenCrates.Instance.Open(request, (items, seen) => CrateOpening.Present(crate, items, seen));
    }
}
