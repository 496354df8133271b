/*
 * Supplies the codes for refused purchases, fuel fills, orders, VIP goods, boxes, mail and
 * rewards, and for a few rules on teams and the shop. Shortage of means has several codes, from
 * the general CostNotEnough to those of one purchase, such as BuyVipInsufficient. Use the specific
 * one where it exists, since the text shown depends on it. LimitTeamShipTypes is a pattern, not a
 * finished code.
 */
namespace Orvanta.Common;

/// <summary>Errors of the shop, items and rewards.</summary>
public static partial class Constants
{
    // Fuel, items and VIP
    public const string PlayerFillFuelPayLow = "E_PLAYER_FILL_FUEL_PAY_LOW";
    public const string PlayerFillFuelInsufficient = "E_PLAYER_FILL_FUEL_INSUFFICIENT";
    /// <summary>
    /// The name has the plural Items and the value the singular ITEM; the ship's code below does
    /// the same.
    /// </summary>
    public const string PlayerItemsNotEnough = "E_PLAYER_ITEM_NOT_ENOUGH";
    public const string ShipItemsNotEnough = "E_SHIP_ITEM_NOT_ENOUGH";
    public const string PlayerNotVip = "E_PLAYER_NOT_VIP";
    public const string PlayerVipExpired = "E_PLAYER_VIP_EXPIRED";
    public const string FreeFillFuelUsedOut = "E_FREE_FILL_FUEL_USED_OUT";
    public const string PrepareChannelError = "E_PREPARE_CHANNEL_ERROR";
    /// <summary>
    /// The name starts with Error, but the value has no such word after E_.
    /// </summary>
    public const string ErrorLimitOnEveryDay = "E_LIMIT_ON_EVERY_DAY";

    // Shop and orders
    public const string ItemNotPackage = "E_ITEM_NOT_PACKAGE";
    public const string InvalidItem = "E_INVALID_ITEM";
    public const string InvalidGood = "E_INVALID_GOOD";
    public const string InvalidGoodCount = "E_INVALID_GOOD_COUNT";
    public const string InvalidOrder = "E_INVALID_ORDER";
    public const string PaidOrderDisabled = "E_PAID_ORDER_DISABLED";
    public const string NotYourOrder = "E_NOT_YOUR_ORDER";
    public const string OrderMarketChannelDown = "E_ORDER_MARKET_CHANNEL_DOWN";
    public const string OrderVerifyFailed = "E_ORDER_VERIFY_FAILED";
    /// <summary>
    /// The value ends in UNAVAILABE, and the name has an extra i after Server; copy both exactly.
    /// </summary>
    public const string OrderServeriUnAvailable = "E_ORDER_SERVER_UNAVAILABE";
    public const string OrderDuplicateReceipt = "E_ORDER_DUPLICATE_RECEIPT";
    /// <summary>
    /// The value has no ORDER, so a prefix test on E_ORDER_ misses it.
    /// </summary>
    public const string OrderGoodExpired = "E_GOOD_EXPIRED";
    public const string OrderBuyCountFull = "E_ORDER_BUY_COUNT_FULL";
    public const string InvalidPonitCount = "E_INVALID_POINT_COUNT";
    /// <summary>
    /// The name doesn't mention orders, but the value starts with E_ORDER_ and so groups with them.
    /// </summary>
    public const string ShipExist = "E_ORDER_SHIP_EXIST";
    public const string MinorAmountLimit = "E_ORDER_MINOR_AMOUNT_LIMIT";
    /// <summary>
    /// The value drops AMOUNT: a prefix test on E_ORDER_MINOR_AMOUNT_ takes the code above and not
    /// this one.
    /// </summary>
    public const string MinorAmountMonthLimit = "E_ORDER_MINOR_MONTH_LIMIT";

    // Berths, ship sale, VIP goods, lottery
    public const string BuyShipSeatInsufficient = "E_BUY_SHIP_SEAT_INSUFFICIENT";
    /// <summary>
    /// Mixed case in the value; E_EXPERIED_SHIP would not be equal to it.
    /// </summary>
    public const string SellExperiedShip = "E_Experied_SHIP";
    /// <summary>
    /// The value reads SHELL where the name has Sell.
    /// </summary>
    public const string SellShipEmpty = "E_SHELL_SHIP_EMPTY";
    public const string BuyVipInsufficient = "E_BUY_VIP_INSUFFICIENT";
    public const string CanntBuyVipGood = "E_CANNOT_BUY_VIP_GOOD";
    /// <summary>
    /// Name and value both have Invaild, while InvaildVipLevel has it in the name only.
    /// </summary>
    public const string InvaildLottery = "E_INVAILD_LOTTERY";

    // VIP level, costs, season pass
    public const string InvaildVipLevel = "E_INVALID_VIP_LEVEL";
    public const string VipLevelGiftReceived = "E_VIP_LEVEL_GIFT_HAS_RECEIVED";
    /// <summary>
    /// The general code for a cost that can't be met; sailors, friends and expeditions have their
    /// own.
    /// </summary>
    public const string CostNotEnough = "E_COST_NOT_ENOUGH";
    public const string SeasonPassExclusiveError = "E_SEASON_PASS_EXCLUSIVE_ERROR";
    public const string SeasonPassExclusiveExpired = "E_SEASON_PASS_EXCLUSIVE_EXPIRED";

    // Growth fund
    public const string GrowthFundNotOpen = "E_GROWTH_FUND_NOT_OPEN";
    public const string GrowthFundAlreadyBuy = "E_GROWTH_FUND_ALREADY_BUY";

    // Boxes
    public const string OpenBoxInsufficient = "E_OPEN_BOX_INSUFFICIENT";
    /// <summary>
    /// The value says only BOX, without the battle that the name adds.
    /// </summary>
    public const string BattleBoxHasOpend = "E_BOX_HAS_OPEND";

    // Mail and daily reward
    public const string ReadMessageNotFound = "E_READ_MESSAGE_NOT_FOUND";
    public const string ReadMessageNotYours = "E_READ_MESSAGE_NOT_YOURS";
    public const string ReadMessageAlready = "E_READ_MESSAGE_ALREADY";
    public const string GetDailyRewardAlready = "E_GET_DAILY_REWARD_ALREADY";

    // Other rules and shop
    public const string CarrierNotJoinRanking = "E_CARRIER_NOT_JOIN_RANKING";
    /// <summary>
    /// A format pattern like the team scene code: an argument of 2 gives E_LIMIT_TEAM_SHIP_TYPES_2.
    /// Fill {0} before sending or looking up the text.
    /// </summary>
    public const string LimitTeamShipTypes = "E_LIMIT_TEAM_SHIP_TYPES_{0}";
    public const string SystemNotOpen = "E_SYSTEM_NOT_OPEN";
    public const string PlayerFeedbackTypeError = "E_PLAYER_FEEDBACK_TYPE_ERROR";
    public const string InvalidShopCategoryId = "E_INVALID_SHOP_CATEGORY_ID";
    public const string NotRandomShop = "E_NOT_RANDOM_SHOP";
    public const string CanNotRefresh = "E_CAN_NOT_REFRESH";
}
