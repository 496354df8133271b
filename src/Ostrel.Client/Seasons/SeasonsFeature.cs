namespace Ostrel.Client.Seasons;

/// <summary>Follows the season while its screens are closed.</summary>
public sealed class SeasonsFeature : Feature
{
    protected override void OnCreated() =>
        this.Observe(
            PlayerTopics.SeasonChanged,
            static () =>
            {
                RankManager.Instance.RefreshSeasonInstace();
                RankManager.Instance.CheckMeritInherit();
            }
        );
}
