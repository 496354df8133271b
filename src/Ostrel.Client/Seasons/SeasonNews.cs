/*
 * Looks at the season every few seconds while the hub runs, so that GetSeasonInstace can ask for
 * the next one when the known one has run out. Changes of player info or tasks refresh the pass's
 * red dot. The merit checks run apart from this, when the hub is initialised or shown again.
 */
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Seasons;

/// <summary>Shows in the hub what the player's league and season pass have for him.</summary>
public sealed class SeasonNews : HubPart
{
    private const double SecondsBetweenLooks = 5;

    public override void OnHubInitialised() => Check();

    public override void OnHubRunning()
    {
        Schedule(FollowSeason, after: 0, every: SecondsBetweenLooks);
        RefreshDot();
        this.Observe(PlayerTopics.InfoChanged, RefreshDot);
        this.Observe(PlayerTopics.TasksChanged, RefreshDot);
    }

    public override void OnHubShownAgain() => Check();

    private static void FollowSeason() => RankManager.Instance.GetSeasonInstace();

    private static void RefreshDot() => TipsManager.Instance.Refresh(SeasonsFeature.PassDot);

    private static void Check()
    {
        // Naming goes first; the hub tries the merit checks again when it is next shown.
        if (Naming.IsDue)
            return;
        RankManager.Instance.CheckMeritUpgrade();
        RankManager.Instance.CheckMeritInherit();
    }
}
