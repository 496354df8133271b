using Keel;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Hub;

/// <summary>
/// Greets a returning player, once after each login, with at most three panels one after the other: what he can collect today, news of an
/// event, and a gift pack on sale. On his first day he has enough to see.
/// </summary>
public sealed class HubNews : HubPart
{
    private static readonly LoginValue<bool> s_hasGreeted = new(false);

    /// <summary>Whoever has gone on to a menu is not called back, and a guide goes first.</summary>
    private static bool IsFree =>
        MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main && GameGuideManager.Instance?.IsFindGuide() != true;

    public override void OnHubRunning()
    {
        if (s_hasGreeted.Value || UserData.Instance.Info is not { } player)
            return;
        s_hasGreeted.Value = true;
        if (Util.FromUnixTimestamp(player.CreatedAt).Date != OnlineManager.ServerNow.Date)
            Run(ShowNews());
    }

    private static IEnumerable<Wait> ShowNews()
    {
        yield return Wait.Until(static () => UserData.Instance is { DailyReward: not null, PlayerSignInfo: not null });
        Add(static () => FirstDays.CanCollect || CheckInManager.CanSignToday ? ActivityPanel.Open(ActivityTab.Gifts) : null);
        Add(ActivityPopupPanel.Show);
        Add(static () =>
            TimeLimitGiftPanel.Display(GiftType.Daily)
            ?? TimeLimitGiftPanel.Display(GiftType.Recruit)
            ?? TimeLimitGiftPanel.Display(GiftType.FirstRecharge)
        );
    }

    private static void Add(Func<Component?> show) => PromptQueue.OfScene().Add(() => IsFree ? show() : null);
}
