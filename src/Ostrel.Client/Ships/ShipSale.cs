/*
 * Prices a sale from two game options, tells the player what goes with the ship, and carries the
 * sale out. Sell looks up the player's ship, lets CheckAllowed refuse with a message, and sends
 * the request. Local data changes only in OnSold, which runs on the reply: it marks the ship as
 * sold first, then chooses another current ship, and tells the rest of the client after that.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Ships;

/// <summary>Sells a ship back for gold.</summary>
public static class ShipSale
{
    private static UserData Player => UserData.Instance;

    private static GameDataManager Tables => GameDataManager.ShareManager;

    public static long PriceOf(ShipProto type) =>
        ShipPrices.Sale(type, Tables.GetGameOption(GameOptionType.ExchangeGoldRate), Tables.GetGameOption(GameOptionType.ShipSellRate));

    /// <summary>Whether the ship can be sold. If not, a message says why.</summary>
    public static bool CheckAllowed(PlayerShip? ship)
    {
        // The first match decides. A lease or a season ship is refused before the count is looked
        // at; with a PermanentShipCount of 1 the sale is refused, with 2 it may go on, so the last
        // permanent ship stays.
        string? refusal = ship switch
        {
            null => "ShipAttributePanelLabel5",
            { ExpiredAt: not 0 } or { SeasonPassExclusive: true } => "租用船只不能出售",
            _ when Player.PermanentShipCount < 2 => "CanNotSellShipWarning",
            _ => null,
        };
        if (refusal is not null)
            GameUtil.Alarm(refusal);
        return refusal is null;
    }

    /// <summary>What the sale does to the player's ship of a type, a line for each thing.</summary>
    public static string Consequences(ShipProto type)
    {
        // A type that the player doesn't have gives an empty text.
        if (Player.GetShipByProto(type.ShipProtoId) is not { } ship)
            return "";
        // The buy-back line stands in each list; a type without a price names gold as the
        // currency.
        List<string> lines =
        [
            Localized.Text(
                "sale_buy_back",
                GameUtil.ConvertToString(type.PriceValue),
                Localized.Text(ItemManager.GetItemProto(type.BuyPrice?.ItemId ?? ItemId.Gold)!.NameKey)
            ),
        ];
        if (ship.Experience > 0)
            lines.Add(Localized.Text("sale_experience", GameUtil.ConvertToString(ship.Experience)));
        // Counts the filled slots and adds the line only above zero: slots with sailor ids 7, 0
        // and 9 give 2.
        if (ship.SailorSlots.Count(slot => slot.PlayerSailorId != 0) is > 0 and var sailors)
            lines.Add(Localized.Text("sale_crew", sailors));
        if (ship.Accessories.Count(slot => slot.Accessory is not null) is > 0 and var accessories)
            lines.Add(Localized.Text("sale_gear", accessories));
        if (ship.DecorationItemId > 0)
            lines.Add(Localized.Text("sale_paint"));
        lines.Add(Localized.Text("sale_research"));
        return string.Join('\n', lines.Select(line => "• " + line));
    }

    /// <summary>Sells without a further question, and returns to the hub.</summary>
    public static void Sell(ShipProto type)
    {
        // May be null; CheckAllowed refuses that case, which is why the request can use the ship
        // without a further check.
        PlayerShip? ship = Player.GetShipByProto(type.ShipProtoId);
        if (CheckAllowed(ship))
            Commands.Player.SellShip.Ask(ship!.Id, _ => OnSold(type, ship));
    }

    private static void OnSold(ShipProto type, PlayerShip ship)
    {
        (ship.Status, ship.DecorationItemId, ship.DecorationAutoSupply) = (ShipStatus.Sold, 0, false);
        GameUtil.CleanExpiredShipData(ship);
        // With no ship in port, the current ship stays as it was.
        if (Player.Ships!.Ships.Find(ShipReserve.IsInPort) is { } next)
            MainSceneData.Instance.CurrentShip = Tables.AllShipProtosDic[next.PiShipId];
        UserData.ShipChanged(ship);
        RefitManager.Instance.PostShipChange([type]);
        ShopGoodManager.Instance.RefreshServerData("buy_ship_package");
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);
        GameUtil.Alarm("SellShipSuccess");
    }
}
