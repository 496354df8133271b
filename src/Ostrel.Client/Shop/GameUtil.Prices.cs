using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client;

/// <summary>The currencies that prices are in, each named as its item.</summary>
public enum PriceType
{
    gold = 0,
    diamond = 1,
    point = 2,
    season_pass_point_1 = 3,
    season_pass_point_2 = 4,
    season_pass_point_3 = 5,
    season_pass_point_4 = 6,
}

/// <remarks>Checks whether the player can pay. If he can't, a message says so and shows the way to more.</remarks>
public static partial class GameUtil
{
    /// <param name="currency">The key name of an item.</param>
    public static bool CheckCurrencyEnough(long count, [ItemKey] string currency)
    {
        if (UserData.Instance.GetItem(currency) >= count)
            return true;
        if (GameManager.ShareManager().IsOpenShop)
            ShopGoodManager.Instance.IsResourceEnough(currency, count);
        else
            Alarm("FunctionNotReady", noCloseBg: true);
        return false;
    }

    public static bool CheckCurrencyEnough(PlayerItem price) =>
        CheckCurrencyEnough(price.Value, ItemManager.GetItemProto(price.Id)?.KeyName ?? "");

    /// <summary>As <see cref="CheckCurrencyEnough(long, string)"/>, with a plain question for every currency.</summary>
    public static bool CheckPriceToJumpShop(long price, PriceType type)
    {
        if (!Enum.IsDefined(type))
            return false;
        if (UserData.Instance.GetItem(type.ToString()) >= price)
            return true;
        if (type == PriceType.gold)
            Alert(Localized.Text("GoldNotEnoughTips"), ExchangeGoldPanel.CreateExchangeGoldPanel);
        else if (type is PriceType.diamond or PriceType.point)
            ShopGoodManager.Instance.IsResourceEnough(type.ToString(), price);
        else
            Alert(Localized.Text("物品不足"), () => ShopGoodManager.SwitchToShopPrefab("mall_point"));
        return false;
    }

    /// <summary>Whether there is fuel for a battle against other players; if not, some is offered.</summary>
    public static bool CheckMultiBattleFuelEnough()
    {
        if (UserData.Instance.CurrentFuel >= GameDataManager.ShareManager.GetPVPFuelCost())
            return true;
        BuyFuelPanel.Open();
        return false;
    }

    /// <summary>Makes a price in gold or diamonds red while the player can't pay it.</summary>
    public static void SettingPriceState(Label labPrice, long price, PriceType type)
    {
        if (type is PriceType.gold or PriceType.diamond)
            PriceLabel.ShowAffordable(labPrice, UserData.Instance.GetItem(type.ToString()) >= price);
    }
}
