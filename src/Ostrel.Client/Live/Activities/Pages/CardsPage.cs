using Keel;

namespace Ostrel.Client.Live;

/// <summary>All cards that pay day by day.</summary>
public sealed class CardsPage : ActivityPage
{
    public Node Cards = null!;
    public Template Card = null!;

    protected override void Fill() => Cards.FillRows(Card, Activities, static (row, activity) => row.Need<MonthCard>().Show(activity));
}
