/*
 * Lists the berth goods and how many berths are taken. OnStarted observes category changes, asks
 * the server for its own category and draws at once from what is already held; each later change
 * runs ShowOffers again.
 */
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>Sells berths, each at the price that follows from how many the player has bought.</summary>
public sealed class BuySeatPanel : Component
{
    public const string Category = "buy_seat";

    public Template Offer = null!;
    public Node Offers = null!;
    public Label Taken = null!;

    public void Cancel()
    {
        NotificationCenter.DefaultCenter.PostNotification(ShipTopics.BerthsChanged);
        Node.Destroy();
        // Steps back only while this is still the current menu; otherwise Back would leave
        // whatever menu has replaced it.
        if (MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.BuySeatPanel)
            MainUISwitchContrller.Instance.Back();
    }

    protected override void OnStarted()
    {
        this.Observe(ShopGoodManager.CategoryChanged, ShowOffers);
        // Follows the Observe call, so a change announced while the request runs still redraws the
        // rows.
        ShopGoodManager.Instance.RefreshServerData(Category);
        ShowOffers();
    }

    private void ShowOffers()
    {
        Taken.Text = Localized.Text("berths_taken", UserData.Instance.BerthsTaken, UserData.Instance.GetItem("ship_seats"));
        Offers.FillRows(Offer, ShopGoodManager.Instance.GetShipSeatGoodItems(), (row, good) => row.Need<SeatItemTemplate>().ShowData(good));
    }
}
