/*
 * Trades one item for another at a whole-number rate, with the two amounts kept in step. The tab
 * picks a Trade, which OnTab puts into _trade and shows; ShowAmounts derives the gain from Paid,
 * and InputGoldChange derives Paid from a typed gain. A click checks rate and purse, asks the
 * player, and only then does Exchange check the rate again and pay.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>Turns diamonds into gold, or points into diamonds. The player sets either amount.</summary>
[Single]
public sealed class ExchangeGoldPanel : Component
{
    /// <summary>The trade on the current tab.</summary>
    private Trade _trade = null!;

    /// <summary>One tab for each trade.</summary>
    public TabRow Tabs = null!;
    public CountChooser Paid = null!;
    public TextInput Gained = null!;
    public List<Sprite> PaidIcons = [],
        GainedIcons = [];
    public Label PaidName = null!,
        GainedName = null!,
        RateLabel = null!,
        Cost = null!;
    public Button Confirm = null!;

    private static UserData Player => UserData.Instance;

    /// <summary>
    /// Built anew at each read, so it carries the rate of that moment; IsRateUnchanged depends on
    /// this to notice a change.
    /// </summary>
    private static Trade DiamondsForGold =>
        new("diamond", "gold", Commands.Player.ExchangeGold)
        {
            Rate = ActivityManager.Instance.Offers.GoldRate(GameDataManager.ShareManager.GetGameOption(GameOptionType.ExchangeGoldRate)),
            Cost = "CostDiamondLable",
            Question = "exchange_gold_ask",
        };

    private static Trade PointsForDiamonds =>
        new("point", "diamond", Commands.Player.ExchangeDiamond)
        {
            Rate = GameDataManager.ShareManager.GetGameOption("exchange_diamond_rate", defaultValue: 1),
            Cost = "CostPointLable",
            Question = "exchange_diamond_ask",
        };

    private static Trade TradeOn(int tab) => tab == 0 ? DiamondsForGold : PointsForDiamonds;

    public static void CreateExchangeGoldPanel()
    {
        if (Engine.Current.Singles.Get<ExchangeGoldPanel>() is { } open)
            open.Node.Index = int.MaxValue;
        else
            UiRoot.Open<ExchangeGoldPanel>("ExchangeGold");
    }

    protected override void OnStarted()
    {
        OnTab(Tabs.Current);
        // The news carries the id of the changed item first; UpdatePanel ignores all but the one
        // being paid.
        this.Observe(PlayerTopics.ItemChanged, news => UpdatePanel((long)news[0]!));
    }

    private void OnTab(int tab)
    {
        _trade = TradeOn(tab);
        PaidIcons.ForEach(icon => icon.Name = _trade.Paid.Icon);
        GainedIcons.ForEach(icon => icon.Name = _trade.Gained.Icon);
        (PaidName.Key, GainedName.Key) = (_trade.Paid.NameKey, _trade.Gained.NameKey);
        RateLabel.Text = "1 = " + GameUtil.ConvertToString(_trade.Rate);
        // A rate below 1 means no exchange, so the button is blocked.
        Confirm.CanPress = _trade.Rate > 0;
        // Passing the paid item's own id gets through the check in UpdatePanel, which reads _trade
        // and so must run after it is set.
        UpdatePanel(_trade.Paid.Id);
        Paid.Value = 1;
    }

    private void UpdatePanel(long changedItem)
    {
        if (changedItem != _trade.Paid.Id)
            return;
        // The purse holds a long but the chooser an int, so 3,000,000,000 held counts as
        // 2,147,483,647. With nothing held, both limits below become 0.
        int held = (int)Math.Clamp(Player.GetItem(changedItem), 0, int.MaxValue);
        (Paid.Least, Paid.Most) = (Math.Min(1, held), held);
        ShowAmounts();
    }

    /// <summary>What is being typed stays as it is until the player leaves the field.</summary>
    private void ShowAmounts()
    {
        if (!Gained.HasFocus)
            Gained.SetSilently((Paid.Value * _trade.Rate).ToString(CultureInfo.InvariantCulture));
        Cost.Text = Localized.Text(_trade.Cost, Paid.Value);
    }

    /// <summary>It takes as many as bring at least that much.</summary>
    private void InputGoldChange(string typed)
    {
        // Rounds up: at rate 20, a wish for 50 gives 49 / 20 + 1 = 3 pieces, which bring 60. The
        // minimum is taken before the cast, so a huge number typed ends at Paid.Most instead of
        // overflowing.
        if (_trade.Rate > 0 && GameUtil.IsNumber(typed, out long wanted))
            Paid.Value = (int)Math.Min(Paid.Most, ((wanted - 1) / _trade.Rate) + 1);
    }

    /// <summary>
    /// Trade and amount are copied first, so the payment matches the question even if the chooser
    /// moves while it is open.
    /// </summary>
    private void OnExchangeButtonClick()
    {
        (Trade trade, long paid) = (_trade, Paid.Value);
        // Asks for at least one piece, so a chosen amount of 0 is still tested against the purse.
        if (!IsRateUnchanged() || !ShopGoodManager.Instance.IsResourceEnough(trade.Paid.KeyName, Math.Max(1, paid)))
            return;
        string question = Localized.Text(trade.Question, GameUtil.ConvertToString(paid), GameUtil.ConvertToString(paid * trade.Rate));
        GameUtil.LoadGoodsBuyComfrimPanel()?.ComfirmExchangTip(question, () => Exchange(trade, paid));
    }

    /// <summary>
    /// Compares the rate shown with a fresh one. If they differ, the tab is loaded again with the
    /// new rate and the caller stops, so the player has to press once more.
    /// </summary>
    private bool IsRateUnchanged()
    {
        if (AgreedPrice.Holds(TradeOn(Tabs.Current).Rate == _trade.Rate))
            return true;
        OnTab(Tabs.Current);
        return false;
    }

    private void Exchange(Trade trade, long paid)
    {
        // Checked a second time because the rate can change while the question waits for an
        // answer.
        if (!IsRateUnchanged())
            return;
        ShopGoodManager.Pay(
            trade.Command,
            paid,
            () =>
            {
                GameUtil.ShowItemsPanel([new PlayerItem { Id = trade.Gained.Id, Value = paid * trade.Rate }], "exchange_gold");
                NotificationCenter.DefaultCenter.Announce(ShipTopics.RefreshRefit);
                // The panel may have been closed before the payment succeeded.
                if (this.Exists())
                    Paid.Value = 1;
            }
        );
    }

    private sealed class Trade([ItemKey] string paid, [ItemKey] string gained, ServiceCall<long, SimpleResponse> command)
    {
        public Item Paid { get; } = ItemManager.ItemDictionaryByKey[paid];

        public Item Gained { get; } = ItemManager.ItemDictionaryByKey[gained];

        public ServiceCall<long, SimpleResponse> Command { get; } = command;

        /// <summary>How much one piece brings; less than 1 where the server's tables allow no such exchange.</summary>
        public long Rate { get; init; }

        [NameOf("text")]
        public string Cost { get; init; } = "";

        [NameOf("text")]
        public string Question { get; init; } = "";
    }
}
