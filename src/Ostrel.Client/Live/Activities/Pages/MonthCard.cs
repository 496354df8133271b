/*
 * Shows a card that is bought as a shop good and pays out while it runs. The event's first level
 * supplies the rewards, the good's id and the progress, so Show sets it before anything else;
 * buying and collecting use it later.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Live;

/// <summary>A card that pays every day until it has run out.</summary>
public sealed class MonthCard : Component
{
    public Sprite Picture = null!;
    public Label Title = null!,
        Detail = null!;
    public RewardShelf Rewards = null!;
    public PriceLabel Price = null!;

    /// <summary>How long the card still pays; shown while it does.</summary>
    public CountDownLabel Left = null!;
    public Button Collect = null!;

    /// <summary>Shown when today's share was collected.</summary>
    public Node Done = null!;

    private ActivityLevel _level = null!;

    private long GoodId => _level.Target[0];

    public void Show(Activity activity)
    {
        _level = activity.Levels[0];
        Picture.Name = activity.PicUrl ?? "";
        Title.Text = ActivityManager.TitleOf(activity);
        Detail.Text = ActivityManager.GetLanguageString(activity.Detail);
        Rewards.Show(_level.Rewards);
        if (ShopGoodManager.Instance.GetGoodData(GoodId) is { } good)
            Price.SetPrice(good);

        // The first number in the level's progress data is the card's end as a timestamp; without
        // progress it is 0 and the card counts as not running.
        long end = ActivityManager.Instance.ProgressOf(_level)?.Data.FirstOrDefault() ?? 0;
        bool isOn = end >= OnlineManager.ServerNowTimestamp,
            isDue = ActivityManager.Instance.HasReward(activity);
        Left.Node.Active = isOn;
        Left.CountTo(end);
        Collect.Node.Active = isDue;
        Collect.CanPress = true;
        // A running card with nothing to collect has paid for today; a card that is not running
        // shows no mark.
        Done.Active = isOn && !isDue;
    }

    private void OnBuy() => ShopGoodManager.Instance.FirstRequestBuyGood(GoodId);

    private void OnCollect() => Collect.Send(answered => ActivityManager.Instance.ReceiveActivityReward(_level, answered));
}
