using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;

namespace Ostrel.Client.Shop;

/// <summary>Turns diamonds into gold. The player sets either amount.</summary>
[Single]
public sealed class ExchangeGoldPanel : Component
{
    public CountChooser Diamonds = null!;
    public TextInput inpLabGold = null!;
    public Label RateLabel = null!;
    public Label SelectedDiamondNumLabel = null!;

    private long _rate;

    public static void CreateExchangeGoldPanel()
    {
        if (Engine.Current.Singles.Get<ExchangeGoldPanel>() is { } open)
            open.Node.Index = int.MaxValue;
        else
            UiRoot.Open<ExchangeGoldPanel>("ExchangeGold");
    }

    protected override void OnCreated()
    {
        long usual = GameDataManager.ShareManager.GetGameOption(GameOptionType.ExchangeGoldRate);
        _rate = ActivityManager.Instance.Offers.GoldRate(usual);
        RateLabel.Text = "1 = " + GameUtil.ConvertToString(_rate);
        UserData player = UserData.Instance;
        player.OnItemChange += UpdatePanel;
        AtEnd(() => player.OnItemChange -= UpdatePanel);
    }

    protected override void OnStarted() => UpdatePanel(ItemId.Diamond);

    private void UpdatePanel(long changedItem)
    {
        if (changedItem != ItemId.Diamond)
            return;
        int held = (int)Math.Clamp(UserData.Instance.GetItem(ItemId.Diamond), 0, int.MaxValue);
        (Diamonds.Least, Diamonds.Most, Diamonds.Value) = (Math.Min(1, held), held, 1);
        ShowAmounts();
    }

    /// <summary>What is being typed stays as it is until the player leaves the field.</summary>
    private void ShowAmounts()
    {
        if (!inpLabGold.HasFocus)
            inpLabGold.SetSilently((Diamonds.Value * _rate).ToString(CultureInfo.InvariantCulture));
        SelectedDiamondNumLabel.Text = Localized.Text("CostDiamondLable", Diamonds.Value);
    }

    /// <summary>It takes as many diamonds as bring at least that much.</summary>
    private void InputGoldChange(string typed)
    {
        if (GameUtil.IsNumber(typed, out long gold))
            Diamonds.Value = (int)Math.Min(Diamonds.Most, ((gold - 1) / _rate) + 1);
    }

    private void OnExchangeButtonClick()
    {
        long diamonds = Diamonds.Value,
            gold = diamonds * _rate;
        if (diamonds < 1)
        {
            GameUtil.Infor("NODiamond_Num");
            return;
        }
        string question = Localized.Text("exchange_gold_ask", GameUtil.ConvertToString(diamonds), GameUtil.ConvertToString(gold));
        GameUtil.LoadGoodsBuyComfrimPanel()?.ComfirmExchangTip(question, () => Exchange(diamonds, gold));
    }

    private static void Exchange(long diamonds, long gold) =>
        ShopGoodManager.Pay(
            Commands.Player.ExchangeGold,
            diamonds,
            () =>
            {
                GameUtil.ShowItemsPanel([new PlayerItem { Id = ItemId.Gold, Value = gold }], "exchange_gold");
                NotificationCenter.DefaultCenter.Announce(ShipTopics.RefreshRefit);
            }
        );
}
