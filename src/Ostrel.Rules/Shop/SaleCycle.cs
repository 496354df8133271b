namespace Ostrel.Rules.Shop;

/// <summary>When a good is on sale: for some days of each cycle, so that there is always something new, on any date.</summary>
/// <param name="Length">Days from one sale to the next; 0 for a good that is always on sale.</param>
/// <param name="FirstDay">The day of the cycle, from 0, on which the sale begins. A cycle of seven days begins on a Monday.</param>
public readonly record struct SaleCycle(int Length, int FirstDay, int Days)
{
    private static readonly DateOnly s_monday = new(2024, 1, 1);

    /// <summary>Purchases count for ever.</summary>
    public bool IsSingle => Length == 0;

    /// <summary>It never leaves the shelves. With a cycle, each allows the purchases anew.</summary>
    public bool IsAlways => Days >= Length;

    /// <summary>The sale that runs on a day, or else the next one. It ends when its last day, <c>Until</c>, begins.</summary>
    public (DateOnly From, DateOnly Until) SaleOn(DateOnly day)
    {
        int sinceStart = (((day.DayNumber - s_monday.DayNumber - FirstDay) % Length) + Length) % Length;
        DateOnly from = day.AddDays(sinceStart < Days ? -sinceStart : Length - sinceStart);
        return (from, from.AddDays(Days));
    }
}
