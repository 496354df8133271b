using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Shop;

/// <summary>What the gift packs outside the shop are for. Each kind has its hub button and its category.</summary>
public enum GiftType
{
    Recruit = 0,
    Daily = 1,
    FirstRecharge = 2,
}

/// <summary>Offers the gift packs of one kind side by side. It opens from the hub's buttons, and by itself after a login.</summary>
public sealed class TimeLimitGiftPanel : PopupPanelView
{
    private bool _offersSilence;

    public GiftType Type { get; private set; }

    public Label Title = null!;

    /// <summary>A <see cref="TimeLimitGoodItem"/>.</summary>
    public Template Item = null!;
    public Node Cards = null!;

    /// <summary>Keeps the panel from opening by itself again today.</summary>
    public Toggle RadioButtonOnSelect = null!;

    private static ShopGoodManager Shop => ShopGoodManager.Instance;

    private static Preferences Preferences => Engine.Current.Preferences;

    private static string Today => $"{OnlineManager.ServerNow:yyyyMMdd}";

    /// <summary>The packs are renewed with the game's day, some hours after midnight.</summary>
    private static string PacksDay => $"{DayRollOver.Today:yyyyMMdd}";

    /// <summary>The packs on sale now, the free one first.</summary>
    public static List<GoodData> GoodsOf(GiftType type) =>
        type switch
        {
            GiftType.Recruit => Shop.GetRecruitTimeLimitGood(),
            GiftType.Daily => [.. Shop.GetFreeDailyTimeLimit(), .. Shop.GetDailyTimeLimitGood()],
            _ => Shop.GetFirstRechargeGood(),
        };

    /// <summary>The kind that is sold under a category; null for a category of the shop itself.</summary>
    public static GiftType? KindOf(string category) =>
        category switch
        {
            "recruit_time_limit" => GiftType.Recruit,
            "daily_time_limit" or "free_daily_time_limit" => GiftType.Daily,
            "first_recharge" => GiftType.FirstRecharge,
            _ => null,
        };

    /// <summary>The player asks for it.</summary>
    public static void Show(GiftType type)
    {
        if (GoodsOf(type).Count > 0)
            Open(type, offersSilence: false);
        else
            GameUtil.Infor("shop_empty");
        Preferences.Set(SeenKey(type), PacksDay);
        TipsManager.Instance.RefreshDailyTips();
        TipsManager.Instance.RefreshRecruitTimeLimitTips();
    }

    /// <summary>There are packs of the kind, and the player has not asked for them since they were renewed.</summary>
    public static bool IsUnseen(GiftType type) => Preferences.GetText(SeenKey(type)) != PacksDay && GoodsOf(type).Count > 0;

    /// <summary>Opens by itself, unless the player is busy elsewhere or has had enough of it for today.</summary>
    /// <returns>Null where there is nothing to offer.</returns>
    public static TimeLimitGiftPanel? Display(GiftType type)
    {
        bool isSilenced = Preferences.GetInt(SilenceKey(type), 1) == 1 && Preferences.GetText(DateKey(type)) == Today;
        return
            MainUISwitchContrller.Instance.CurrentMenu != MainUIMenu.Main
            || (isSilenced && type != GiftType.FirstRecharge)
            || GoodsOf(type).Count == 0
            ? null
            : Open(type, offersSilence: type != GiftType.FirstRecharge);
    }

    protected override void OnCreated()
    {
        this.Observe(ShopGoodManager.CategoryChanged, Refresh);
        this.Observe(HubTopics.MenuChanged, Cancel);
    }

    private static TimeLimitGiftPanel? Open(GiftType type, bool offersSilence)
    {
        if (UiRoot.Open<TimeLimitGiftPanel>("TimeLimitGiftPanel") is not { } panel)
            return null;
        (panel.Type, panel._offersSilence) = (type, offersSilence);
        panel.Title.Key = $"{type}Gift";
        panel.RadioButtonOnSelect.Node.GetAbove<Widget>()!.Node.Active = offersSilence;
        panel.RadioButtonOnSelect.SetSilently(Preferences.GetInt(SilenceKey(type), 1) == 1);
        Preferences.Set(DateKey(type), Today);
        panel.Refresh();
        return panel;
    }

    private static string SeenKey(GiftType type) => OwnPreferences.Key($"{type}Gift");

    private static string DateKey(GiftType type) => $"{type}LastPopupDate";

    private static string SilenceKey(GiftType type) => $"{type}NotPopup";

    private void Refresh()
    {
        List<GoodData> goods = GoodsOf(Type);
        if (goods.Count == 0)
            Cancel();
        else
            Cards.FillRows(Item, goods, static (card, good) => card.Need<TimeLimitGoodItem>().SetData(good));
    }

    /// <summary>Who looks at the offers by himself may be reminded of them again.</summary>
    private void Cancel()
    {
        Preferences.Set(SilenceKey(Type), _offersSilence && RadioButtonOnSelect.IsOn ? 1 : 0);
        Node.Destroy();
    }
}
