/*
 * Shows one expedition in a list and offers the button that suits its state. InitExpeditionItem
 * must run first: it stores the expedition, the join callback and the player's record of it, then
 * UpdateTimeAndButton picks button, clock and bar from the manager's status. While the clock is
 * active, OnFrame moves the bar. A press goes to the join callback, to FinishExpeditionPanel, or
 * to the manager, whose reply opens ExpeditionSummarizePanel.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Expeditions;
using static Ostrel.Client.Expeditions.ExpeditionManager.ExpeditionStatus;

namespace Ostrel.Client.Expeditions;

/// <summary>The row of one expedition: what it asks and pays, how far it has come, and the one thing to do with it.</summary>
public sealed class ExpeditionItem : Component
{
    private ExpeditionData _expedition = null!;
    private Action<ExpeditionData> _join = null!;
    /// <summary>
    /// Null while the expedition has not been begun. It is read once per InitExpeditionItem, so a
    /// changed record shows after the next call.
    /// </summary>
    private PlayerExpedition? _record;

    public Label ExpeditionName = null!,
        Ships = null!,
        GoldReward = null!,
        ExperienceReward = null!,
        Time = null!,
        TimeValue = null!;
    public RewardShelf RewardContainerGrid = null!;
    public CountDownLabel Clock = null!;
    public ProgressBar Course = null!;
    public Node Join = null!,
        Finish = null!,
        Collect = null!;

    private long TimeLeft => ExpeditionManager.TimeLeft(_record!);

    public void InitExpeditionItem(ExpeditionData expedition, Action<ExpeditionData> join)
    {
        (_expedition, _join, _record) = (expedition, join, ExpeditionManager.Instance.RecordOf(expedition));
        ExpeditionName.Key = expedition.Name;
        Ships.Text = _record is null
            ? string.Join("  ·  ", expedition.BaseConditions.Select(condition => Localized.Text(condition.Detail)))
            : Localized.Text("expedition_ships", string.Join(", ", NamesOf(_record)));
        GoldReward.Text = expedition.BaseAward.Gold().ToString("N0");
        ExperienceReward.Text = expedition.BaseAward.Experience().ToString("N0");
        RewardContainerGrid.Show(expedition.RandomAward);
        UpdateTimeAndButton();
    }

    protected override void OnFrame()
    {
        // The clock is active just while the expedition runs, so the record exists here. The cast
        // keeps the division from being whole-numbered: with 900,000 of 3,600,000 ms left the bar
        // stands at 0.75.
        if (Clock.Node.Active)
            Course.Value = Math.Clamp(1 - ((float)TimeLeft / _expedition.Duration), 0, 1);
    }

    /// <summary>
    /// Names follow the order of the player's ship list, and an id no longer in that list yields no
    /// name.
    /// </summary>
    private static IEnumerable<string> NamesOf(PlayerExpedition record) =>
        (UserData.Instance.Ships?.Ships ?? [])
            .Where(ship => record.PlayerShipIds.Contains(ship.Id))
            .Select(ship => Localized.Text(GameTables.Catalogue.ShipsById[ship.PiShipId].NameKey));

    private void UpdateTimeAndButton()
    {
        ExpeditionManager.ExpeditionStatus status = ExpeditionManager.Instance.StatusOf(_expedition);
        (Join.Active, Collect.Active) = (status == CanJoin, status == ExpeditionEnd);
        // The status test comes first because TimeLeft needs a record, which a joinable expedition
        // lacks. A null cost hides the button.
        Finish.Active = status == Inprogress && ExpeditionManager.Rules.DirectFinishCost(TimeLeft) is not null;
        (Clock.Node.Active, TimeValue.Node.Active) = (status == Inprogress, status != Inprogress);
        (Course.Node.Active, Course.Value) = (status != CanJoin, 1);
        Time.Key = status == CanJoin ? "ExpeditionrequiredTime" : "ExpeditionRemainingTime";
        TimeValue.Text =
            status == CanJoin
                ? Durations.Format(TimeSpan.FromMilliseconds(_expedition.Duration), DurationStyle.Clock)
                : Localized.Text("ExpeditionReceived");
        if (status == Inprogress)
            Clock.CountTo(_record!.EndTime);
    }

    private void JoinExpedition() => _join(_expedition);

    private void FinishExpedition() => FinishExpeditionPanel.Show(_expedition, TimeLeft);

    private void CheckResult() => ExpeditionManager.Instance.Collect(_expedition, ExpeditionSummarizePanel.Show);
}
