using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Ships;

namespace Ostrel.Client.Ships;

/// <summary>At certain hours each ship's first win earns more.</summary>
internal static class FirstWins
{
    public static bool AreOn => SystemConfigManager.Instance.GetFirstWinRewardConf(OnlineManager.ServerNow) is not null;

    public static double Ratio => ActivityManager.Instance.GetFirstWinRatio(OnlineManager.ServerNowTimestamp);

    /// <summary>Whether the ship has not had hers yet.</summary>
    public static bool IsOpenTo(PlayerShip? ship) => ship?.HasFirstWinAhead(OnlineManager.ServerNowTimestamp) == true;
}
