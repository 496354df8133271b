using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Live;

/// <remarks>The ways into events that the hub offers.</remarks>
public sealed partial class ActivityManager
{
    public const long ActivityFirstCharget = 500000;

    /// <summary>The type of the event that binds an account to a partner's game.</summary>
    private const long LinkageCorvex = 61;

    /// <summary>The event whose page has all month cards.</summary>
    public long MonthCardPage =>
        sActivitiesConfig.FirstOrDefault(activity => activity.ShowTemplate == ActivityShowTemplate.MonthCardTemplate)?.Id ?? 0;

    public bool CheckActivityIsOpen() => sActivitiesConfig.Any(CanShow);

    public bool ShowLinkageActivity() => sActivitiesConfig.Any(activity => IsOfKind(activity, "Special"));

    /// <summary>The event that binds an account to a partner's game, or 0.</summary>
    public long PartnerPage => sActivitiesConfig.FirstOrDefault(activity => activity.Type == LinkageCorvex)?.Id ?? 0;

    /// <summary>The partner's event runs, and the player has the rank that it asks for.</summary>
    public bool IsCorvexActivityOpen()
    {
        if (sActivitiesConfig.FirstOrDefault(activity => activity.Type == LinkageCorvex) is not { } binding)
            return false;
        return binding.IsProgressing(OnlineManager.ServerNowTimestamp, defaultBeginAt: 0)
            && binding.Levels is [{ Target: [var rank, ..] }, ..]
            && Player.PlayerLevel >= rank;
    }

    /// <summary>Shows a button while the shop has something for a first payment, or the reward for it waits.</summary>
    public void RefreshMainState(Node button) =>
        button.Active = ShopGoodManager.Instance.GetFirstRechargeGood().Count > 0 || ShowFirstRechargePackage();
}
