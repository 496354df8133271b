/*
 * Splits a link into its parts and tries the cases from top to bottom, so a narrow case must stand
 * above a wider one that would also fit. The first match opens a menu, a shop tab, a ship, a rank
 * list, a web page or another event; a link that fits none is only logged. Where a place needs
 * more than its menu, the private methods hand over the details, either through static fields set
 * before the menu changes or by a message sent once it has.
 */
using Keel;
using Ostrel.Client.Boxes;
using Ostrel.Client.Hub;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Live;

/// <summary>
/// Follows the links of events and offers. A link is a kind of place and what to show there, parted by "." or, where the
/// parts have dots of their own, by "^": <c>ShopPrefab.buy_diamond</c>, <c>Http^https://example.org</c>.
/// </summary>
public static class ActivityLinks
{
    /// <summary>Leads nowhere.</summary>
    public const string None = "-1";

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    public static void Follow(string link, int seasonPassId)
    {
        // A "^" anywhere wins over the dots, so "H5^a.b" gives "H5" and "a.b" and the address
        // stays whole.
        switch (link.Split(link.Contains('^') ? '^' : '.'))
        {
            // Takes links of a single part. PreviewShip is left out because it needs a ship, so
            // alone it ends in the warning.
            case [var name and not nameof(MainUIMenu.PreviewShip)] when HubMenus.Named(name) is { } menu:
                Menus.ChangeMenu(menu);
                break;
            case ["ShopPrefab", "buy_supply_box"]:
                SupplyBoxContorl.CreateSupplyBoxPanel();
                NotificationCenter.DefaultCenter.Announce(ShowItemsFormBoxControl.CloseActivities);
                break;
            // At most one more part, the good, may follow the tab; without it the good is "". A
            // link of four parts does not match.
            case ["ShopPrefab", var tab, .. { Length: <= 1 } good]:
                ShopGoodManager.SwitchToShopPrefab(tab, good.FirstOrDefault(""));
                break;
            case ["ShipsTree", var nation, .. { Length: <= 1 } place]:
                OpenShipTree(nation, atCruisers: place is ["cruiser"]);
                break;
            case ["PreviewShip", var ship] when long.TryParse(ship, out long type):
                // The case has already matched here, so a number that belongs to no ship does
                // nothing and logs nothing.
                if (GameDataManager.ShareManager.GetShipProto(type) is { } offered)
                    Preview(offered, backTo: seasonPassId > 0 ? MainUIMenu.SeasonTicketPanel : null);
                break;
            case ["Ranking", var text]:
                OpenRankList(text);
                break;
            case ["SeasonPass", var page]:
                Menus.ChangeMenu(page == "Shop" ? MainUIMenu.SeasonTicketShop : MainUIMenu.SeasonTicketPanel);
                break;
            // The guard itself opens the browser, and a refusal falls through to the warning. The
            // address is cut from the whole link, not from its parts, so its dots survive; "Http."
            // and "Http^" are equally long.
            case ["Http", _, ..] when Engine.Current.Browser.Open(link["Http.".Length..]):
                break;
            // Without a skin the id is -1, which OpenRefit treats as none; a skin that is not a
            // number ends in the warning.
            case ["Refit", var ship, .. var skin]
                when long.TryParse(ship, out long type) && long.TryParse(skin.FirstOrDefault("-1"), out long id):
                OpenRefit(type, id);
                break;
            case ["H5", var address, ..]:
                GameUtil.OpenH5(address);
                break;
            case ["Activity", var id, ..]:
                GameUtil.OpenActivity(id, seasonPassId);
                break;
            default:
                Log.Default.Warn($"the link '{link}' leads nowhere");
                break;
        }
    }

    private static void Preview(ShipProto offered, MainUIMenu? backTo)
    {
        if (PreviewShipView.Open(offered) is not { } view)
            return;
        view.Offer(offered);
        view.EnableBackToShop(backTo);
    }

    private static void OpenShipTree(string nation, bool atCruisers)
    {
        if (atCruisers)
            TreePanel.pivot = Pivot.BottomLeft;
        // A tree that is already open is told the nation by notification; otherwise the nation has
        // to be set before the menu changes.
        if (Menus.CurrentMenu == MainUIMenu.ShipsTree)
        {
            NotificationCenter.DefaultCenter.PostNotification(ShipTopics.SelectNation, nation);
            return;
        }
        TreePanel.keyNameNation = nation;
        Menus.ChangeMenu(MainUIMenu.ShipsTree);
    }

    private static void OpenRankList(string text)
    {
        // The menu changes even if the text is no number; then only the list is not chosen.
        Node? menu = Menus.ChangeMenu(MainUIMenu.RankPrefab);
        if (long.TryParse(text, out long list))
            menu?.SendDown("ShowRankList", list);
        else
            Log.Default.Warn($"'{text}' is no rank list");
    }

    private static void OpenRefit(long shipId, long skinId)
    {
        if (GameDataManager.ShareManager.GetShipProto(shipId) is not { } type || MainSceneData.Instance.IsShipLocked(shipId))
            return;
        RefitPanel.Open(type);
        Menus.CurrentMenuGo?.SendDown("FocusPattern", skinId);
        // Without a skin in the link she keeps her own paint.
        if (skinId < 1 || UIBackgroundScene.Instance is not { } harbour)
            return;
        // The harbour may still show another ship or none. The skin goes on at once only if the
        // ids match, and otherwise waits until a ship is created.
        if (harbour.TargetShip is { } shown && shown.Exists() && shown.Get<DisplayShip>()?.shipProtoId == shipId)
            Paint(shown);
        else
            harbour.OnShipCreated = Paint;

        void Paint(Node ship) => ship.SendDown("SetPatternOnShip", new ShipPattern { PatternId = skinId });
    }
}
