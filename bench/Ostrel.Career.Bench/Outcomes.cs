using System.Globalization;

namespace Ostrel.Career.Bench;

/// <summary>How a ship did in one battle between robots.</summary>
/// <param name="Hulls">Damage to enemies, in whole ships.</param>
/// <param name="Lost">The share of her own durability, 0 to 1.</param>
internal sealed record Outcome(string Class, int Grade, bool IsVictory, double Hulls, int Sinks, int Captures, double Lost, double Seconds);

/// <summary>Results of real battles, as bench/Ostrel.Client.Battle.Bench writes them with --results.</summary>
internal sealed class Outcomes
{
    private const int FewestToDrawFrom = 60;

    private readonly Outcome[] _all =
    [
        .. File.ReadLines(Path.Combine(AppContext.BaseDirectory, "battles.tsv"))
            .Skip(1)
            .Select(line => line.Split('\t'))
            .Select(cells => new Outcome(
                cells[0],
                int.Parse(cells[1]),
                cells[2] == "win",
                Number(cells[3]),
                int.Parse(cells[4]),
                int.Parse(cells[5]),
                Number(cells[6]),
                Number(cells[7])
            )),
    ];

    /// <summary>One for a ship of the class, from battles of her grade or the nearest ones.</summary>
    public Outcome Draw(string shipClass, long grade, Random random, Func<Outcome, bool>? suits = null)
    {
        Outcome[] nearest =
        [
            .. _all.Where(outcome => outcome.Class == shipClass && suits?.Invoke(outcome) != false)
                .OrderBy(outcome => Math.Abs(outcome.Grade - grade))
                .Take(FewestToDrawFrom),
        ];
        return nearest[random.Next(nearest.Length)];
    }

    private static double Number(string cell) => double.Parse(cell, CultureInfo.InvariantCulture);
}
