using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Crew;

/// <summary>Shows a dot while the first sailor of the current ship is ready for more.</summary>
public sealed class CrewFeature : Feature
{
    public override IEnumerable<RedDot> RedDots =>
        [
            new(
                REFRESH_SAILOR,
                MainUIMenu.SailorPanel,
                () => SailorManager.Instance.GetPlayerShipFirstSailor() is { } sailor && SailorManager.Instance.CheckSailorRedDot(sailor)
            ),
        ];
}
