using Keel;
using Trigger = Ostrel.Client.Battle.BattleFeedbackMgr.Trigger;

namespace Ostrel.Client.Battle;

/// <summary>A capture circle in the top bar. It takes its owner's shape, and flashes when it changes hands.</summary>
public sealed class CaptureIcon : CaptureMark
{
    public Flash Effect = null!;

    protected override void ShowOwner(bool? isAlly, bool isNews)
    {
        (Face.Name, Face.Color) = (isAlly is { } side ? ShipSymbols.PlateOf(side) : "", ColorOf(isAlly));
        Label.Color = Flag.Color = Engine.Assets.Style.Color(isAlly is null ? "text" : "sea");
        if (!isNews || isAlly is null)
            return;
        Effect.Node.Need<Widget>().Color = Face.Color;
        Effect.Show();
        BattleFeedbackMgr.Instance.Feedback(isAlly.Value ? Trigger.FriendlyOccupiedBase : Trigger.EnemyOccupiedBase);
    }
}
