using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Client.Seasons;

namespace Ostrel.Client.Shop;

/// <remarks>What the player may still buy.</remarks>
public sealed partial class ShopGoodManager
{
    /// <summary>
    /// Posted with the key name of a category whose goods have changed, and without one when an event may have changed the prices of all.
    /// </summary>
    public const string CategoryChanged = "RefreshShopCategoryInfo";

    public bool IsBuyable(GoodData good)
    {
        if (good.Hide == 1)
            return false;
        good.RefreshGoodItem();
        if (good.ServerInfo is null && Catalogue.Find(good.shopCategory) is { NeedsServerData: true })
            return false;
        if (good.IsExpire() || !good.IsServerGoodEnough || good.IsOwnedShip())
            return false;
        if (SeasonPassStatus.Find(good.ItemId) is { Buyable: false })
            return false;
        if (good.PreGoods.Any(first => GetGoodData(first.GoodId)?.BuyCount < first.Count))
            return false;
        return !good.IsRestricted || !(good.IsRestrictedByCount() || good.IsRestrictedByTime());
    }

    /// <summary>Asks how the player stands with all goods that have limits, and with the berths, which get dearer.</summary>
    public void RefreshAllServerData()
    {
        ILookup<bool, ShopCategoryInfo> limited = Catalogue
            .Categories.Where(category => category.IsLimit || category.KeyName == "buy_seat")
            .ToLookup(category => category.IsRechargeShop);
        GetShopGoodsFromServer([.. limited[false]]);
        GetMallGoodsFromServer([.. limited[true]]);
    }

    /// <summary>Asks how the player stands with the goods of one category.</summary>
    public void RefreshServerData(string keyName)
    {
        if (Catalogue.Find(keyName) is not { } category)
            return;
        if (category.IsRechargeShop)
            GetMallGoodsFromServer([category]);
        else
            GetShopGoodsFromServer([category]);
    }

    /// <summary>Pays for other goods in a random shop.</summary>
    public void RefreshGood(ShopCategoryInfo category) =>
        Commands.Player.RefreshRandomShop.Ask(
            category.ShopCategoryId,
            _ =>
            {
                GameUtil.Infor("LocalizeString319");
                RefreshServerData(category.KeyName);
            }
        );

    private void GetShopGoodsFromServer(List<ShopCategoryInfo> categories)
    {
        var request = new GetShopGoodsRequest();
        request.ShopCategoryIds.AddRange(categories.Select(category => category.ShopCategoryId));
        AskForStanding(Commands.Player.GetShopGoods, request, categories, GetGoodData);
    }

    private void GetMallGoodsFromServer(List<ShopCategoryInfo> categories)
    {
        var request = new GetMallGoodsRequest { MarketChannelId = ChannelManager.marketChannelId };
        request.MallGoodTypes.AddRange(categories.Select(category => category.KeyName));
        AskForStanding(Commands.Order.GetMallGoods, request, categories, GetGoodDataByCategoryGoodId);
    }

    private void AskForStanding<TRequest>(
        ServiceCall<TRequest, PlayerMailGoods> command,
        TRequest request,
        List<ShopCategoryInfo> asked,
        Func<long, GoodData?> find
    )
        where TRequest : notnull =>
        Server.RequestAsync(
            command,
            request,
            reply =>
            {
                // The server may have sent new tables since the question.
                List<ShopCategoryInfo> categories =
                [
                    .. asked.Select(category => Catalogue.Find(category.KeyName)).OfType<ShopCategoryInfo>(),
                ];
                // A good that the server no longer sends is gone, as in a shop whose offers have changed.
                foreach (GoodData good in categories.SelectMany(category => category.Goods))
                    good.ForgetServerData();
                foreach (PlayerMailGood standing in reply.MailGoods)
                    find(standing.GoodId)?.SetServerData(standing);
                foreach (ShopCategoryInfo category in categories)
                {
                    category.Info = reply.ShopInfos.Find(info => info.ShopCategoryId == category.ShopCategoryId);
                    Topics.Announce(CategoryChanged, category.KeyName);
                }
            },
            OnlineManager.LogFailure
        );
}
