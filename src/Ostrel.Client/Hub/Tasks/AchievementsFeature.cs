using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Hub;

/// <summary>Shows a dot while an achievement's reward can be claimed.</summary>
public sealed class AchievementsFeature : Feature
{
    public override IEnumerable<RedDot> RedDots =>
        [new(REFRESH_ACHIEVE, MainUIMenu.AchievePanel, () => UserData.Instance.CanDoAchieve.Count > 0)];
}
