using Keel;
using Ostrel.Client.Shop;
using Ostrel.Rules.Expeditions;

namespace Ostrel.Client.Expeditions;

/// <summary>Offers to end an expedition now. The server charges for the time that is left then, so never more than is shown.</summary>
public sealed class FinishExpeditionPanel : Component
{
    private ExpeditionData _expedition = null!;

    public Label Question = null!;
    public PriceLabel StopCost = null!;

    public static void Show(ExpeditionData expedition, long millisecondsLeft)
    {
        if (UiRoot.Open<FinishExpeditionPanel>("FinishExpeditionPanel") is not { } panel)
            return;
        panel._expedition = expedition;
        panel.Question.Text = Localized.Text("expedition_finish_question", Localized.Text(expedition.Name));
        panel.StopCost.SetPrice("diamond", ExpeditionManager.Rules.DirectFinishCost(millisecondsLeft) ?? 0);
    }

    /// <summary>The ships may have come back while the player thought about it.</summary>
    protected override void OnCreated() =>
        this.Observe(
            ExpeditionManager.Changed,
            () =>
            {
                if (ExpeditionManager.Instance.StatusOf(_expedition) != ExpeditionManager.ExpeditionStatus.Inprogress)
                    Node.Destroy();
            }
        );

    private void OnConfirmFinishButtonClick()
    {
        if (StopCost.CheckPurse())
            ExpeditionManager.Instance.FinishNow(_expedition, Node.Destroy);
    }
}
