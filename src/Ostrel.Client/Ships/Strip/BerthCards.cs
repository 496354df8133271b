using Keel;

namespace Ostrel.Client.Ships;

/// <summary>The two cards behind the strip's ships: how many berths are free, and what one more costs.</summary>
public sealed class BerthCards : HubPart
{
    private static readonly FromTables<long[]> s_fees = new(() =>
        ClientConfig.GetValue("buy_ship_seat") is { Length: > 0 } option
            ? [.. Json.Parse(option)!["diamonds"]?.AsArray().Select(fee => (long)(double)fee!) ?? []]
            : []
    );

    public Node ShipSeat = null!;
    public Label FreeCount = null!,
        Fee = null!;

    private static UserData Player => UserData.Instance;

    /// <summary>Diamonds for the berth after so many bought ones; the last fee holds for all further.</summary>
    public static long GetBuyShipSeatFee(long boughts) => s_fees.Value is [_, ..] fees ? fees[Math.Min(boughts, fees.Length - 1)] : 0;

    public override void OnHubReady()
    {
        this.Observe(PlayerTopics.ItemChanged, RefreshSeatCount);
        this.Observe(PlayerTopics.ShipRecordChanged, RefreshSeatCount);
        this.Observe(ShipTopics.BerthsChanged, RefreshSeatCount);
        RefreshSeatCount();
    }

    private void RefreshSeatCount()
    {
        long free = Player.GetItem("ship_seats") - Player.BerthsTaken;
        ShipSeat.Active = free > 0;
        FreeCount.Text = $"{free}";
        Fee.Text = $"{GetBuyShipSeatFee(Player.GetItem("ship_seat_boughts"))}";
    }

    private void OnShipSeatClicked() => GameUtil.Alert(Localized.Text("BuyShipTips"), GameUtil.ShowShipsTreePanel);

    private void OnBuyShipSeatClicked() => UiRoot.Open<Component>("BuySeatPanel");
}
