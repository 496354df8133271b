using Keel;

namespace Ostrel.Client.Shop;

/// <summary>Shows a returning player, once after each login, which gift packs are on sale. On his first day he has enough to see.</summary>
public sealed class GiftGreeting : HubPart
{
    private static readonly LoginValue<bool> s_hasGreeted = new(false);

    public override void OnHubRunning()
    {
        if (s_hasGreeted.Value || UserData.Instance.Info is not { } player)
            return;
        s_hasGreeted.Value = true;
        if (Util.FromUnixTimestamp(player.CreatedAt).Date != OnlineManager.ServerNow.Date)
            Run(Greet());
    }

    private static IEnumerable<Wait> Greet()
    {
        // The server first has to tell what is on sale.
        yield return Wait.Until(static () => TimeLimitGiftPanel.GoodsOf(GiftType.Daily).Count > 0);
        foreach (GiftType type in (GiftType[])[GiftType.Daily, GiftType.Recruit, GiftType.FirstRecharge])
            PromptQueue.OfScene().Add(() => TimeLimitGiftPanel.Display(type));
    }
}
