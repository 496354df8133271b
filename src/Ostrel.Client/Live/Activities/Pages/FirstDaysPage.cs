/*
 * Draws one cell per reward from FirstDays and lets the player collect the one that is due,
 * filling itself anew on start, on ActivitiesChanged and after an answer.
 */
using Keel;

namespace Ostrel.Client.Live;

/// <summary>The rewards of a player's first days.</summary>
public sealed class FirstDaysPage : Component
{
    public Node Days = null!;
    public Template Day = null!;
    public Button Collect = null!;
    public Label Text = null!;

    /// <summary>The next gift comes with the next day.</summary>
    protected override void OnCreated() => this.Observe(PlayerTopics.ActivitiesChanged, Fill);

    protected override void OnStarted() => Fill();

    private void Fill()
    {
        // The index counts from 0 and the shown day from 1: with 3 collected, indexes 0 to 2 are
        // done and index 3, day 4, is next if it can be collected.
        Days.FillRows(
            Day,
            FirstDays.Rewards.Index(),
            (cell, day) =>
                cell.Need<DayCell>()
                    .Show(
                        day.Index + 1,
                        day.Item,
                        isDone: day.Index < FirstDays.CollectedCount,
                        isNext: FirstDays.CanCollect && day.Index == FirstDays.CollectedCount
                    )
        );
        Collect.CanPress = FirstDays.CanCollect;
        Text.Key = FirstDays.CanCollect ? "receive" : "first_days_tomorrow";
    }

    private void OnCollect()
    {
        Collect.CanPress = false;
        FirstDays.Collect(() =>
        {
            if (this.Exists())
                Fill();
        });
    }
}
