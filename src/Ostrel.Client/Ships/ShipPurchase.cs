/*
 * Buys a ship through a research request of type ship, once the type proves to have a price and
 * the purse covers the given cost. The reply counts only if it is ready and the player then has a
 * record of the type; Receive turns that record into a permanent ship and announces her. The
 * caller's action runs after any elite news, or directly when there is none.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using static Orvanta.Common.proto.ResearchResponse;

namespace Ostrel.Client.Ships;

/// <summary>The purchase of one ship, from the look into the purse to the news that she is elite.</summary>
/// <param name="bought">Runs when she is the player's and he has read all about it.</param>
internal sealed class ShipPurchase(ShipProto type, Action? bought)
{
    private const string RefusalPrefix = "E_ResearchError_";

    public void Start(long cost)
    {
        Log.Default.Info("buy ship");
        if (type.BuyPrice is not { } price)
        {
            Requests.ShowRefusal(RefusalPrefix + ResearchError.InvalidItem);
            return;
        }
        if (!GameUtil.CheckCurrencyEnough(new PlayerItem { Id = price.ItemId, Value = cost }))
            return;
        var request = new ResearchRequest
        {
            Type = ResearchType.ship,
            ItemId = type.ShipProtoId,
            PriceType = price.PriceType,
            AgreedPrice = AgreedPrice.ForRequest(cost),
        };
        Commands.Player.Research.Ask(request, Answer, textPrefix: RefusalPrefix);
    }

    private void Answer(ResearchResponse reply)
    {
        if (reply.Ready && UserData.Instance.GetResearchedPlayerShip(type.ShipProtoId) is { } ship)
            Receive(ship);
    }

    /// <summary>
    /// ExpiredAt 0 means no lease, so a ship that was on loan becomes permanent here.
    /// </summary>
    private void Receive(PlayerShip ship)
    {
        (ship.ExpiredAt, ship.Status, ship.GaindAt) = (0, ShipStatus.Normal, OnlineManager.ServerNowTimestamp);
        UserData.ShipChanged(ship);
        // A type sold for diamonds skips the elite declaration even if she counts as elite. In
        // this branch the action runs before the two announcements below.
        if (type.CanBuyByDiamond || !GameUtil.IsEliteShip(ship))
            bought?.Invoke();
        else
            EliteShips.Declare([ship], Finish);
        NotificationCenter.DefaultCenter.Announce(ShipTopics.Changed, new List<ShipProto> { type });
        NotificationCenter.DefaultCenter.Announce(ShipTopics.AccessoryChanged);
    }

    private void Finish(bool isElite)
    {
        // If the window can't be opened, the action runs directly instead of being lost.
        if (isElite && UiRoot.Open<EliteShipTips>("EliteShipTips") is { } news)
            news.SetData(type, bought);
        else
            bought?.Invoke();
    }
}
