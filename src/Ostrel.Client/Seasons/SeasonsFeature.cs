namespace Ostrel.Client.Seasons;

/// <summary>Follows the season while its screens are closed.</summary>
public sealed class SeasonsFeature : Feature
{
    public const string PassDot = "refreshSeasonPass";

    public override IEnumerable<RedDot> RedDots =>
        [new(PassDot, MainUIMenu.SeasonTicketPanel, static () => SeasonPassStatus.Shown.Exists(static pass => pass.HasNews))];

    public override void OnConnected() => ServicePushHandlers.UseLeftSeasonPassExp();

    protected override void OnCreated() =>
        this.Observe(
            PlayerTopics.SeasonChanged,
            static () =>
            {
                RankManager.Instance.CheckMeritInherit();
                // Races begin with the game's days, as seasons do.
                if (!SprintRankManager.IsOpening())
                    UserData.Instance.GetSprintSeason(error: OnlineManager.LogFailure);
            }
        );

    /// <summary>Merit may have been won while the link was down. At the login there is no season to ask for again yet.</summary>
    private void OnServiceConnect() => RankManager.Instance.Reload();
}
