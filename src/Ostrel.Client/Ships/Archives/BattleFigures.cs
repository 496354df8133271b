/*
 * Holds the sums and bests of a set of battles and writes them to eight labels. Records are merged
 * with the plus operator, and BattleFigures.Show turns one into texts, with the record's own
 * helpers for the win rate and the average of sinks.
 */
using Keel;

namespace Ostrel.Client.Ships;

/// <summary>The totals and records of some battles.</summary>
public readonly record struct BattleRecord(
    long Battles,
    long Wins,
    long Experience,
    long Damage,
    long Sinks,
    long MostExperience,
    long MostDamage,
    long MostSinks
)
{
    /// <summary>
    /// Totals add up, but bests take the larger: 10 battles with a best damage of 500 and 5 with
    /// 800 give 15 and 800.
    /// </summary>
    public static BattleRecord operator +(BattleRecord a, BattleRecord b) =>
        new(
            a.Battles + b.Battles,
            a.Wins + b.Wins,
            a.Experience + b.Experience,
            a.Damage + b.Damage,
            a.Sinks + b.Sinks,
            Math.Max(a.MostExperience, b.MostExperience),
            Math.Max(a.MostDamage, b.MostDamage),
            Math.Max(a.MostSinks, b.MostSinks)
        );

    /// <summary>
    /// Without battles the share is 0 rather than a division by zero; 1 of 3 gives 33.33%.
    /// </summary>
    public static string Percent(long part, long whole) => $"{(whole < 1 ? 0 : part * 100f / whole):0.0#}%";

    public string Average(long total) => Battles < 1 ? "0" : $"{(float)total / Battles:0.0#}";
}

/// <summary>The eight figures that every page of the archives begins with.</summary>
public sealed class BattleFigures : Component
{
    public Label CombatEvent = null!,
        Winning = null!,
        AverageExp = null!,
        HighestExp = null!,
        AverageDamage = null!,
        HighestDamage = null!,
        AverageKill = null!,
        HighestKill = null!;

    public void Show(in BattleRecord record)
    {
        // At least 1, so that an empty record divides without failing. Experience and damage lose
        // their fractions, while Average keeps them: 7 sinks in 4 battles give 1.75.
        long battles = Math.Max(record.Battles, 1);
        (CombatEvent.Text, Winning.Text) = ($"{record.Battles:N0}", BattleRecord.Percent(record.Wins, record.Battles));
        (AverageExp.Text, HighestExp.Text) = ($"{record.Experience / battles:N0}", $"{record.MostExperience:N0}");
        (AverageDamage.Text, HighestDamage.Text) = ($"{record.Damage / battles:N0}", $"{record.MostDamage:N0}");
        (AverageKill.Text, HighestKill.Text) = (record.Average(record.Sinks), $"{record.MostSinks}");
    }
}
