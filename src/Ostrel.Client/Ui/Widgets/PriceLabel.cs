using System.Globalization;
using Keel;

namespace Ostrel.Client.Ui;

/// <summary>An amount with the sign of its currency. It is red while the player has less.</summary>
public sealed class PriceLabel : Component
{
    private bool _isWatching;
    private Action? _draw;

    public Sprite Icon = null!;
    public Label Price = null!,
        Full = null!;

    /// <summary>The key of the item to pay with; null for real money.</summary>
    public string? Item { get; private set; }

    public long Amount { get; private set; }

    /// <summary>Shows a price that events change, and keeps it current.</summary>
    /// <param name="draw">Sets the price.</param>
    public void Follow(Action draw)
    {
        draw();
        _draw = draw;
    }

    /// <param name="currency">The key name of an item, or the code of real money.</param>
    /// <param name="full">What it costs at other times. It is shown struck out when it is more.</param>
    public void SetPrice(string currency, double price, double full = 0)
    {
        _draw = null;
        string? money = currency switch
        {
            "CNY" => "¥",
            "USD" => "$",
            "KRW" => "₩",
            _ => null,
        };
        string? icon = ItemManager.ItemDictionaryByKey.GetValueOrDefault(currency)?.Icon;
        if (money is null && icon is null)
            Log.Default.Error("Wrong Currency:" + currency);
        Icon.Node.Active = icon is not null;
        Icon.Name = icon ?? "";
        Price.Text = (money ?? icon) is null ? "" : money + Write(price);
        Full.Node.Active = full > price;
        Full.Text = money + Write(full);
        (Item, Amount) = (icon is null ? null : currency, (long)Math.Ceiling(price));
        WatchPurse();
        ShowAffordable();
    }

    private static string Write(double amount) => amount.ToString("#,0.##", CultureInfo.InvariantCulture);

    private void WatchPurse()
    {
        if (_isWatching)
            return;
        _isWatching = true;
        this.Observe(PlayerTopics.ItemChanged, ShowAffordable);
        this.Observe(
            PlayerTopics.ActivitiesChanged,
            () =>
            {
                if (_draw is { } draw)
                    Follow(draw);
            }
        );
    }

    private void ShowAffordable() => PriceLabel.ShowAffordable(Price, Item is null || UserData.Instance.GetItem(Item) >= Amount);

    public static void ShowAffordable(Label price, bool canPay) =>
        price.Color = price.Engine.Assets.Style.Color(canPay ? "text" : "danger");
}
