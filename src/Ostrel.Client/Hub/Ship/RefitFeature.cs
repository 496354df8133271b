using Ostrel.Client.Ships;
using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Hub;

/// <summary>Shows a dot while there is something to research on the current ship.</summary>
public sealed class RefitFeature : Feature
{
    public override IEnumerable<RedDot> RedDots => [new(REFRESH_REFIT, MainUIMenu.Refit, () => MainSceneData.Instance.CheckCanRefit())];
}
