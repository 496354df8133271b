/*
 * Presents a full summary as a small card. SetData must come first, as it keeps the summary that
 * DetailButtonClicked opens. Without a click, SlideOut runs after StaySeconds and removes the
 * card.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Battle;

/// <summary>Slides into the hub for a battle whose result the player has not seen, and leaves by itself.</summary>
public sealed class BriefBattleReport : ReportCard
{
    private const double StaySeconds = 8;

    private BattleSummarize _summary = null!;

    public TweenShift MoveContainer = null!;
    public Node Background = null!;
    public MeritBlock MeritConReward = null!;
    public Label Costs = null!;

    public void SetData(BattleSummarize data)
    {
        _summary = data;
        var rewards = new PlayerItems();
        rewards.Items.AddRange(data.OwnRewards.Items);
        // ReportCard draws from a BasicSummarize, so one is put together here. A missing own line
        // gives a score of -1, because 0 would light the MVP icon.
        UpdateItem(
            new BasicSummarize
            {
                BattleId = data.BattleId,
                Mode = data.Mode,
                EndAt = data.EndAt,
                Result = data.Own.Result,
                PlayerShipId = data.Own.PlayerShipId,
                ShipExperience = data.OwnRewards.ShipExperience,
                Rewards = rewards,
                Sinks = data.OwnLine?.Sinks ?? 0,
                Score = data.OwnLine?.Score ?? -1,
            }
        );
        Costs.Text = Summaries.Signed(-data.OwnRewards.Costs);
        MeritConReward.Node.Active = data.Mode == BattleModes.Ranking;
        MeritConReward.Show(data.Own.Merit);
    }

    public void DetailButtonClicked()
    {
        // Opening the details counts as seeing the result, so it leaves the controller's list.
        BattleSummarizeController.RemoveSummarize(_summary);
        LadderSummarizePanel.ShowHistory(_summary);
        Node.Destroy();
    }

    protected override void OnStarted() => Schedule(SlideOut, after: StaySeconds);

    private void SlideOut()
    {
        Background.Active = false;
        MoveContainer.PlayBack();
        // Waits for the container to finish sliding back.
        Node.Destroy(MoveContainer.Duration);
    }
}
