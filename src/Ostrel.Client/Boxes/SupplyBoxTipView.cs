/*
 * Shows one crate either as a good to buy or as a held crate to open; myGoodData is null in the
 * second case, and the other methods branch on that. InitUIStatus must run first, since it sets
 * the crate that they read. For a good, ShowStock sets limits and price, and does so again when
 * the shop category changes. For a held crate, the number to open is bounded by what is held and
 * then by a daily allowance read from the server. Opening is only announced here, and
 * SupplyBoxContorl makes the request.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Boxes;

/// <summary>Shows what a crate holds, and lets the player buy or open some.</summary>
public sealed class SupplyBoxTipView : Component
{
    /// <summary>
    /// Static, so that the next tip starts with the nation chosen in this one.
    /// </summary>
    private static readonly LoginValue<ShipNation?> s_nation = new();

    private Item _crate = null!;
    /// <summary>
    /// The bound without the daily allowance, kept apart from AdjustCount.Most so that each reply
    /// starts from it. With 10 here, an allowance of 3 lowers the chooser to 3, and one of 20 on a
    /// new day raises it to 10 again.
    /// </summary>
    private int _mostToOpen;

    public CrateFace Face = null!;
    public Label BoxName = null!;
    public Label BoxDetail = null!;
    public PackageScrollView Contents = null!;
    public Node ItemBrowserButton = null!;
    public Node SelectNation = null!;
    public Node Nations = null!;
    public Template Nation = null!;
    public CountChooser AdjustCount = null!;
    public Label LeftToday = null!;
    public PriceLabel Price = null!;
    public Button BuyButton = null!;
    public Button OpenButton = null!;

    /// <summary>The nation for which the player last chose to open a crate of sailors.</summary>
    public static ShipNation? curShipNation
    {
        get => s_nation.Value;
        set => s_nation.Value = value;
    }

    /// <summary>The good on offer; null for a crate that the player holds.</summary>
    public GoodData? myGoodData { get; private set; }

    /// <summary>The chosen nation, if this crate holds anything for it.</summary>
    private ShipNation? ChosenNation => _crate.Nations.FirstOrDefault(nation => nation.Id == curShipNation?.Id);

    /// <summary>Of a crate from which one thing is chosen, there must be one that the player lacks.</summary>
    private bool CanUse => !_crate.IsChooseOne || ShopTables.ChoicesIn(_crate.Id).Count > 0;

    /// <param name="id">Of a held crate if <paramref name="isOpen"/>, else of a good.</param>
    public void InitUIStatus(long id, bool isOpen)
    {
        myGoodData = isOpen ? null : ShopGoodManager.Instance.GetGoodData(id);
        // A good names its crate by ItemId; for a held crate the id is already that of the item.
        _crate = ItemManager.GetItemProto(myGoodData?.ItemId ?? id)!;
        long held = UserData.Instance.GetItem(_crate.Id);
        Face.Show(_crate, held);
        (BoxName.Key, BoxDetail.Key) = (_crate.NameKey, _crate.Detail);
        OpenButton.Node.Active = isOpen;
        BuyButton.Node.Active = Price.Node.Active = !isOpen;
        ItemBrowserButton.Active = _crate.Pools.Any();
        Contents.Show(_crate, isHeld: isOpen);
        bool hasComponents =
            _crate.IsChooseOne && ShopTables.ContentsOf(_crate.Id).Any(one => ItemManager.GetItemProto(one.Id)!.IsComponent);
        OpenButton.CanPress = CanUse;
        // The daily allowance and the nation matter only for opening, so a good is finished here.
        if (myGoodData is not null)
        {
            ShowStock();
            return;
        }
        // A ship needs a component only once.
        _mostToOpen = AdjustCount.Most = hasComponents ? 1 : (int)Math.Min(held, PackageRules.MostAtOnce);
        // Has to follow the line that sets _mostToOpen, which the reply reads.
        RefreshOpenTimesEveryDay();
        // The id is that of the crate here, as goods have returned above. The nation comes after
        // Contents.Show, because ShowFor draws the crate that Show has set.
        if (PackageRules.IsNationBox(id))
            ShowSailorNation();
    }

    public void CloseTipView() => Node.Destroy();

    public void OpenBox()
    {
        // Without a nation the tip stays open, so that the player can still pick one.
        if (PackageRules.IsNationBox(_crate.Id) && ChosenNation is null)
        {
            GameUtil.Infor("LocalizeString313");
            return;
        }
        // The cast to long matters: the observer unboxes this argument as long, and a boxed int
        // would throw there.
        NotificationCenter.DefaultCenter.Announce(BoxTopics.Open, ChosenNation, (long)AdjustCount.Value);
        CloseTipView();
    }

    public void BuyBox()
    {
        // The tip closes whether the purchase succeeds or the player quits it.
        if (myGoodData is { } good)
            ShopGoodManager.Instance.AskToBuy(good, AdjustCount.Value, success: CloseTipView, quit: CloseTipView);
    }

    public void OnClickOpenItemBrowser() => GameUtil.CreateItemBrowser()?.SetPackageData(_crate, Localized.Text("可获得道具"));

    /// <summary>A new day may bring other prices, stock and allowances while the player looks at the crate.</summary>
    protected override void OnCreated()
    {
        this.Observe(ShopGoodManager.CategoryChanged, ShowStock);
        this.Observe(
            PlayerTopics.ActivitiesChanged,
            () =>
            {
                if (myGoodData is null)
                    RefreshOpenTimesEveryDay();
            }
        );
    }

    private void ShowStock()
    {
        if (myGoodData is null)
            return;
        // Fetches the good again, as its price and stock may have changed, and keeps the old one
        // if it is no longer found.
        GoodData good = myGoodData = ShopGoodManager.Instance.GetGoodData(myGoodData.GoodId) ?? myGoodData;
        AdjustCount.Most = good.MostToBuy(PackageRules.MostAtOnce);
        AdjustCount.Reach = CountedPurchase.Affordable(good);
        // Only a surplus of exactly 0 blocks buying; a negative one does not.
        BuyButton.CanPress = good.SurplusBuyCount != 0 && CanUse;
        // Comes last, because the price is worked out for the number in the chooser, whose limits
        // were just set.
        RefreshPriceLabel();
    }

    private void RefreshPriceLabel()
    {
        if (myGoodData is { } good)
            Price.SetPrice(good, AdjustCount.Value);
    }

    private void RefreshOpenTimesEveryDay()
    {
        // A crate without a daily limit keeps the button and the number that InitUIStatus set.
        if (!GameUtil.GetEveryDayOpenLimit(_crate.Id, out long limit))
            return;
        Commands.Player.GetPackageOpenTimes.Read(_crate.Id, Show);

        void Show(PackageOpenTimesResponse reply)
        {
            if (IsDestroyed)
                return;
            OpenPackageInfo? record = reply.OpenInfo.Find(info => info.PackageId == _crate.Id);
            // With a limit of 10 and 4 opened today, 6 are left, and the chooser allows 6 even if
            // 20 are held. With 12 opened the result is 0 rather than -2, and the button is
            // disabled.
            long left = Math.Max(0, limit - PackageRules.OpenedToday(record, OnlineManager.ServerNow));
            LeftToday.Text = Localized.Text("今日可开启数量：{0}", left);
            PriceLabel.ShowAffordable(LeftToday, left > 0);
            OpenButton.CanPress = left > 0 && CanUse;
            AdjustCount.Most = (int)Math.Min(_mostToOpen, left);
        }
    }

    private void ShowSailorNation()
    {
        SelectNation.Active = true;
        Nations.FillRows(
            Nation,
            _crate.Nations,
            (chip, nation) =>
            {
                chip.Name = nation.KeyName;
                chip.Part<Sprite>("Flag").Name = $"{nation.KeyName}_flag";
                Toggle toggle = chip.Need<Toggle>();
                // Set silently and before the handler is added, so that marking the earlier nation
                // does not call Choose; that happens once, after the rows are filled.
                toggle.SetSilently(nation == ChosenNation);
                toggle.SwitchedOn.Add(() => Choose(nation));
            }
        );
        // An earlier choice counts only if this crate has that nation. Otherwise none is
        // preselected, and OpenBox refuses until one is picked.
        if (ChosenNation is { } earlier)
            Choose(earlier);
    }

    private void Choose(ShipNation nation)
    {
        curShipNation = nation;
        SelectNation.Part<Label>("Chosen").Key = nation.In18nName;
        // Redraws the contents, since the chances depend on which sailors the nation leaves in
        // each pool.
        Contents.ShowFor(nation);
    }
}
