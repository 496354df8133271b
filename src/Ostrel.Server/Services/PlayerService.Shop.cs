/*
 * Serves the shop and the exchange of currencies. Apart from the catalogue, which is read without
 * a session, each call goes through world.Serve to get the player and then to the assortment, the
 * shop office or the exchange.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Shop;

namespace Ostrel.Server.Services;

/// <remarks>Sales for the game's own currencies.</remarks>
public sealed partial class PlayerService
{
    private readonly Exchange _exchange = world.Get<Exchange>();

    /// <summary>
    /// No player is involved: the answer depends on the catalogue and the version that the client
    /// holds, so nothing personal can go into it. What is offered to one player comes from
    /// GetShopGoods.
    /// </summary>
    public GetShopDatasResponse GetClientShopDatas(string heldVersion) => new() { Config = world.Get<ShopCatalogue>().Read(heldVersion) };

    public PlayerMailGoods GetShopGoods(Session caller, GetShopGoodsRequest request) =>
        world.Serve(caller, player => world.Get<Assortment>().Standing(player, request.ShopCategoryIds));

    public SimpleResponse BuyGood(Session caller, BuyGoodRequest request) =>
        world.Serve(caller, player => world.Get<ShopOffice>().Buy(player, request.GoodId, request.Count, request.AgreedPrice));

    public RefreshRandomShopResponse RefreshRandomShop(Session caller, long category) =>
        world.Serve(caller, player => world.Get<Assortment>().Refresh(player, category));

    public SimpleResponse ExchangeGold(Session caller, long diamonds) =>
        world.Serve(caller, player => _exchange.DiamondsToGold(player, diamonds));

    public SimpleResponse ExchangeDiamond(Session caller, long points) =>
        world.Serve(caller, player => _exchange.PointsToDiamonds(player, points));

    public SimpleResponse FillFuel(Session caller) => world.Serve(caller, _exchange.FillFuel);

    /// <summary>
    /// The good's id comes wrapped in a message and is unwrapped here, as is the level in
    /// ReceiveVipReward.
    /// </summary>
    public BuyPvpEnergyResponse BuyPvpEnergy(Session caller, ProtoInt64 good) =>
        world.Serve(caller, player => _exchange.BuyEnergy(player, good.Value));

    public SimpleResponse ReceiveVipReward(Session caller, ProtoInt32 level) =>
        world.Serve(caller, player => _exchange.VipReward(player, level.Value));
}
