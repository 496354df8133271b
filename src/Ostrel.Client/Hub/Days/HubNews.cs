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

    /// <summary>The panels do not go through the queue of prompts: it has to show what the player collects in them.</summary>
    private static IEnumerable<Wait> ShowNews()
    {
        yield return Wait.Until(static () => UserData.Instance is { DailyReward: not null, PlayerSignInfo: not null });
        Func<Component?>[] news =
        [
            static () => FirstDays.CanCollect || CheckInManager.CanSignToday ? ActivityPanel.Open(ActivityTab.Gifts) : null,
            ActivityPopupPanel.Show,
            static () =>
                TimeLimitGiftPanel.Display(GiftType.Daily)
                ?? TimeLimitGiftPanel.Display(GiftType.Recruit)
                ?? TimeLimitGiftPanel.Display(GiftType.FirstRecharge),
        ];
        foreach (Func<Component?> show in news)
        {
            // News may have led him to the event itself.
            yield return Wait.Until(static () => !PromptQueue.OfScene().IsBusy && !PopupPanelView.IsAnyOpen);
            Component? panel = IsFree ? show() : null;
            yield return Wait.Until(() => !panel.Exists());
        }
    }
}
