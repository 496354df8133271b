using Ostrel.Client.Shop;
using Ostrel.Client.Tutorials;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Live;

/// <summary>
/// Stands where a store's services would be: statistics, reports about the player's character, the store's achievements. It only
/// writes to the log what they would get. Nothing leaves the machine.
/// </summary>
public sealed class DesktopChannel : Feature
{
    private long _rank;

    private static UserData Player => UserData.Instance;

    public override void OnEnteringGame()
    {
        Report("enters the server", Player.Info?.Name, Player.Info?.Id);
        _rank = Player.PlayerLevel;
    }

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.VipLevelRose, static () => Report("VIP level", Player.GetCurrentPlayerVipLevel()));
        this.Observe(TutorialTopics.StepDone, static args => Report("tutorial", args));
        this.Observe(ShopGoodManager.Bought, static args => Report("purchase", args));
        this.Observe(PlayerTopics.AchievementsChanged, ReportAchievements);
        this.Observe(PlayerTopics.ItemChanged, ReportRank);
    }

    /// <summary>A phone would remind him when he has put the game away.</summary>
    private void OnApplicationPause(bool isPaused)
    {
        if (isPaused && UserData.Instance.Info is not null && !CheckInManager.CanSignToday)
            Report("reminder", "sign in again tomorrow");
    }

    private static void Report(string what, params object?[] details) =>
        Log.Default.DebugFormat("{0}: {1}", what, string.Join(", ", details));

    private static void ReportAchievements()
    {
        foreach (AchievesReward level in Player.CanDoAchieve)
            Report("achievement", level.achievement_id, level.level);
    }

    private void ReportRank()
    {
        if (Player.PlayerLevel <= _rank)
            return;
        _rank = Player.PlayerLevel;
        Report("rank", _rank);
    }
}
