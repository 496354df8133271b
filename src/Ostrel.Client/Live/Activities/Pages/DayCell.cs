using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <summary>A day on a calendar of rewards.</summary>
public sealed class DayCell : Component
{
    public Label Day = null!;
    public RewardShelf Rewards = null!;

    /// <summary>Around the day whose reward can be collected now.</summary>
    public Node Next = null!;
    public Node Done = null!;

    /// <param name="day">From 1.</param>
    public void Show(int day, IReadOnlyList<PlayerItem> rewards, bool isDone, bool isNext)
    {
        Day.Text = Localized.Text("event_day", day);
        Rewards.Show(rewards);
        (Done.Active, Next.Active) = (isDone, isNext);
        Rewards.Node.Need<Widget>().Alpha = isDone ? 0.4f : 1;
    }
}
