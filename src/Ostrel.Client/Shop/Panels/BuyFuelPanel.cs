using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>Shows the fuel tank and when it is full again, and fills it at once for diamonds.</summary>
public sealed class BuyFuelPanel : Component
{
    public Label Amount = null!;
    public ProgressBar Level = null!;
    public Label Time = null!;
    public PriceLabel Price = null!;
    public Button BuyButton = null!;

    /// <summary>All that shows only while there is room in the tank.</summary>
    public List<Node> NotFilled = [];
    public Node AlreadyFilledTips = null!;

    private Action? _filled;

    private static PlayerFuel Tank => UserData.Instance.Fuel ?? new PlayerFuel();

    private static long Cost => GameDataManager.ShareManager.GetGameOption(GameOptionType.FillFuelDiamond);

    public static BuyFuelPanel? Open() => UiRoot.Open<BuyFuelPanel>("BuyFuelPanel");

    /// <param name="callback">Runs when the player has filled up.</param>
    public void SetDate(Action? callback) => _filled = callback;

    protected override void OnShown() => CountDown();

    protected override void OnStarted() => Schedule(CountDown, after: 1, every: 1);

    private void CountDown()
    {
        long fuel = UserData.Instance.CurrentFuel;
        bool isFull = fuel >= Tank.Max;
        Amount.Text = $"{fuel} / {Tank.Max}";
        Level.Value = isFull ? 1 : (float)fuel / Tank.Max;
        foreach (Node part in NotFilled)
            part.Active = !isFull;
        AlreadyFilledTips.Active = isFull;
        if (isFull)
            return;

        long period = GameDataManager.ShareManager.GetGameOption(GameOptionType.FuelIncreaseSecond) * 1000;
        long filling = Math.Max(0, OnlineManager.ServerNowTimestamp - Tank.UpdatedAt);
        var left = TimeSpan.FromMilliseconds(Math.Max(0, (period * (Tank.Max - Tank.Value)) - filling));
        Time.Text = Localized.Text("fuel_full_in", Localized.Text("LabTime", (int)left.TotalHours, left.Minutes, left.Seconds));
        // The server's tables may lack a price.
        BuyButton.CanPress = Cost > 0;
        Price.SetPrice("diamond", Math.Max(0, Cost));
    }

    private void OnBuyButtonClicked()
    {
        // Whoever is in the queue still has to choose between filling up and leaving.
        if (!Price.CheckPurse())
            return;
        long before = UserData.Instance.CurrentFuel;
        ShopGoodManager.Pay(
            Commands.Player.FillFuel,
            Cost,
            () =>
            {
                GameUtil.ShowItemsPanel([new PlayerItem { Id = ItemId.Fuel, Value = UserData.Instance.CurrentFuel - before }], "购买油料");
                _filled?.Invoke();
                Node.Destroy();
            }
        );
    }

    private void GoToPvpButton()
    {
        Node.Destroy();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleModeSelect);
    }
}
