/*
 * Runs the wheel page from the activity's good and its crate. Fill finds both, then Refresh asks
 * the server for the player's record and the wheel's contents, and Show hands them to the ring and
 * the bar of rewards. A press goes through Draw to RequestOpenPackage, and Reveal queues the spin
 * and then refreshes. Choosing an item, resetting and collecting also end in Refresh, so the page
 * follows the server's state and does not work out the changes itself. While _isDrawing is set,
 * the draw buttons are off and late answers do not rebuild the ring.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Gear;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>
/// The page of a prize wheel. The event names a good of the shop; its crate holds what lies on the wheel. The server draws, and
/// the wheel shows what it drew.
/// </summary>
public sealed class DrawWheelTemplate : ActivityPage
{
    private const string Source = "抽奖获得";
    private const int Many = 10;

    public ActivityHead Head = null!;
    public WheelRing Ring = null!;
    public Label Held = null!;

    /// <summary>Turn the wheel once, and ten times.</summary>
    public Button Once = null!,
        Often = null!;
    public PriceLabel Price = null!;
    public Toggle SkipAnimationToggle = null!;
    public Node ForceResetButton = null!;
    public AccumulatedRewards Accumulated = null!;

    private GoodData _good = null!;
    private Item _crate = null!;
    /// <summary>
    /// Null when the server names no price for a reset; the reset button is then hidden.
    /// </summary>
    private PlayerItem? _resetCost;

    /// <summary>The server has not answered, or the wheel still turns.</summary>
    private bool _isDrawing;

    private static UserData Player => UserData.Instance;

    private long CountHeld => Player.GetItem(_crate.Id);

    /// <summary>A reward for many turns of an event's wheel waits.</summary>
    public static bool HasReward(Activity activity) =>
        GoodOf(activity) is { } good && ItemManager.GetItemProto(good.ItemId) is { } crate && AccumulatedRewards.IsWaiting(crate);

    protected override void OnCreated() => this.Observe(PlayerTopics.ItemChanged, ShowHeld);

    protected override void Fill()
    {
        Head.Show(Activity);
        if (GoodOf(Activity) is not { } good || ItemManager.GetItemProto(good.ItemId) is not { } crate)
        {
            Log.Default.Error($"the wheel {Activity.Id} has no crate");
            Node.Active = false;
            return;
        }
        (_good, _crate) = (good, crate);
        Price.SetPrice(good);
        // Before the first answer Ring.Left is still 0, so this shows the count held but leaves
        // both draw buttons off until Refresh has filled the ring.
        ShowHeld();
        Refresh();
    }

    /// <summary>
    /// The first target of the first level is the good's id. The activity needs at least one level;
    /// with no target the lookup runs with the default id.
    /// </summary>
    private static GoodData? GoodOf(Activity activity) => ShopGoodManager.Instance.GetGoodData(activity.Levels[0].Target.FirstOrDefault());

    /// <summary>Asks for what lies on the wheel, and for what the player has drawn from it.</summary>
    private void Refresh()
    {
        if (!this.Exists())
            return;
        // The second request starts only once the first is answered, because Show needs both
        // results together.
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetTargetPackageOpenTimes,
            _crate.Id,
            record =>
                OnlineManager.ServiceConnection.RequestAsync(
                    Commands.Player.GetPackageLotteryConfig,
                    _crate.Pools.First(),
                    wheel =>
                    {
                        // The record is stored even if the page has gone meanwhile, since
                        // HasReward works from the stored record and not from the page.
                        Player.SetOpenPackageTimes(record);
                        TipsManager.Instance.RefreshActivityTips();
                        // Rebuilding the ring during a draw would replace the places that the
                        // light runs over. The answer is dropped here, and Reveal refreshes again
                        // once the spin is over.
                        if (this.Exists() && !_isDrawing)
                            Show(wheel, record);
                    }
                )
        );
    }

    private void Show(LotteriesConfigResponse wheel, OpenPackageInfo record)
    {
        _resetCost = wheel.ForceResetCost.FirstOrDefault();
        // A reset is offered only if it has a price and the record lists at least one item.
        ForceResetButton.Active = _resetCost is not null && record.Items.Count > 0;
        // The ring comes before ShowHeld, which reads the Left that is set here.
        Ring.Show(_crate, wheel, record, OnClick_SelectPackageItem);
        Accumulated.Show(_crate, record);
        ShowHeld();
    }

    private void ShowHeld()
    {
        // Item changes are observed from creation on, so one can arrive before Fill has found a
        // crate, or after it found none.
        if (_crate is null)
            return;
        Held.Text = Localized.Text("wheel_held", CountHeld);
        // The buttons depend on what is left in the wheel, not on what the player holds: with 9
        // turns left, one turn can be pressed and ten cannot. Draw deals with too few held.
        Once.CanPress = !_isDrawing && Ring.Left >= 1;
        Often.CanPress = !_isDrawing && Ring.Left >= Many;
    }

    private void OnDrawOnce() => Draw(1);

    private void OnDrawOften() => Draw(Many);

    private void OnBuy() => ShopGoodManager.Instance.Offer(_good);

    private void Draw(int count)
    {
        // A place that awaits a choice comes first, so the press opens its selector and draws
        // nothing. Next comes a shortage: holding 3 when asking for ten turns offers to buy 7.
        // Neither case draws by itself afterwards; the player has to press again.
        if (Ring.Slots.Find(slot => slot.AwaitsChoice) is { } open)
            OnClick_SelectPackageItem(open);
        else if (CountHeld < count)
            ShopGoodManager.Instance.AskToBuy(_good, count - CountHeld);
        else
            RequestOpenPackage(count);
    }

    private void RequestOpenPackage(int count)
    {
        // Set before the request goes out, so that a second press cannot start another draw. It is
        // cleared by the last callback below, or by Reveal after a result.
        SetDrawing(true);
        UnseenCrates.Instance.Open(
            new OpenPackageReq
            {
                ItemId = _crate.Id,
                Count = count,
                LimitOnEveryDay = true,
            },
            (items, seen) =>
            {
                // Recorded before the show, so the draw is kept even if the spin is skipped or the
                // page is closed.
                new DrawRecord(Activity.Id).Add(items);
                Reveal(items, seen);
            },
            () => SetDrawing(false)
        );
    }

    /// <summary>What was won is shown after the wheel has stopped, or at once when the player has left it.</summary>
    private void Reveal(List<PlayerItem> items, Action seen)
    {
        // The first function gives null, and so no spin, if the page is gone or hidden, the toggle
        // is on, or the ring finds nothing to run between.
        PromptQueue
            .OfScene()
            .Add(
                () => this.Exists() && IsShown && !SkipAnimationToggle.IsOn ? Ring.Spin(items) : null,
                () =>
                {
                    // The flag must fall before the refresh, or the answer could still be dropped
                    // as belonging to a running draw.
                    SetDrawing(false);
                    Refresh();
                }
            );
        CrateOpening.ShowContents(items, Source, seen);
    }

    private void SetDrawing(bool isDrawing)
    {
        _isDrawing = isDrawing;
        // The flag changes in any case, but the labels and buttons are touched only while the page
        // exists.
        if (this.Exists())
            ShowHeld();
    }

    /// <summary>The player picks what should lie on a place of the wheel. A first choice is free.</summary>
    private void OnClick_SelectPackageItem(WheelSlot slot)
    {
        if (_isDrawing || ItemManager.GetItemProto(slot.CrateId) is not { } crate)
            return;
        OptionalPackageSelectItem? earlier = slot.Choice;
        // No earlier choice means no cost. Otherwise the cost follows from how often this place
        // has been changed, and is fixed before the selector opens, so the player confirms the
        // same amount that the selector was given.
        PlayerItem? cost = earlier is null ? null : GameUtil.GetDrawWheelSelectPakcageCost(crate.Id, earlier.ChangeSelectTimes);
        ItemsSelector.Show(
            crate,
            item =>
            {
                if (cost is null)
                    RequestSetOptionalItem(slot, item, price: 0);
                else if (GameUtil.CheckCurrencyEnough(cost.Value, ItemManager.GetItemProto(cost.Id)!.KeyName))
                    GameUtil
                        .LoadGoodsBuyComfrimPanel()
                        ?.ComfirmCostTip(
                            Localized.Text("wheel_change_question"),
                            ItemManager.GetItemProto(cost.Id)!,
                            cost.Value,
                            () => RequestSetOptionalItem(slot, item, cost.Value)
                        );
            },
            cost,
            earlier?.SelectItemId
        );
    }

    /// <summary>
    /// Crate id and order together name the place. The price sent is the one the player confirmed,
    /// or 0 for a first choice.
    /// </summary>
    private void RequestSetOptionalItem(WheelSlot slot, long item, long price) =>
        Commands.Player.SetOptionalWheelPackage.Ask(
            new SetOptionalWheelPackageRequest
            {
                PackageId = _crate.Id,
                OptionalPackageSelectInfo = new OptionalPackageSelectItem
                {
                    SelectItemId = item,
                    OptionalPackage = new PlayerItem { Id = slot.CrateId, Order = slot.Order },
                },
                AgreedPrice = AgreedPrice.ForRequest(price),
            },
            _ => Refresh()
        );

    private void OnForceReset()
    {
        // Relies on the reset button being active only while Show has found a cost.
        if (!GameUtil.CheckCurrencyEnough(_resetCost!))
            return;
        GameUtil
            .LoadGoodsBuyComfrimPanel()
            ?.ComfirmBuyTip(
                new ShopGoodCostItem(_resetCost!.Id, _resetCost.Value),
                Localized.Text("重置后所有已获得的奖励将可重新抽取"),
                () => Commands.Player.ResetRandomLimitedPackage.Ask(_crate.Id, _ => Refresh()),
                Localized.Text("重置确认")
            );
    }

    private void OnRecord() => DrawRecordPanel.Show(new DrawRecord(Activity.Id));

    private void OnCollect() =>
        Commands.Player.ReceivePackageAccumalateRewards.Ask(
            _crate.Id,
            reply =>
            {
                GameUtil.ShowItemsPanel(reply.Items, "领取累积开箱奖励");
                // Fetches the record again, so that the collected tier and the Collect button
                // change with it.
                Refresh();
            }
        );
}
