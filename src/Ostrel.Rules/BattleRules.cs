namespace Orvanta.Common.Battle;

/// <summary>
/// What the rules of one battle share: its clock, its random source and the game's tables. Every draw comes from the one
/// source in a fixed order, so a seed and the same reports give the same battle. One thread at a time runs a battle.
/// </summary>
public sealed class BattleRules
{
    private readonly ZonedClock _clock;
    private readonly Random _random;
    private readonly HashSet<BuffStatus> _reported = [];

    public BattleRules(RuleTables tables, ZonedClock clock, Random random)
    {
        (Tables, _clock, _random) = (tables, clock, random);
        Calculator = new BattleCalculator(this);
        Buffs = new BuffHandler(this);
    }

    public RuleTables Tables { get; }

    public BattleCalculator Calculator { get; }

    public BuffHandler Buffs { get; }

    /// <summary>Takes a line for everything that talents and statuses do. Without it these lines are not even composed.</summary>
    public MyLogger? Trace { get; init; }

    public DateTime Now => _clock.Now;

    /// <summary>The time of all statuses and reports, in milliseconds.</summary>
    public long UnixNow => _clock.UnixNow;

    public double RandomRange(double minimum, double maximum) => ((maximum - minimum) * _random.NextDouble()) + minimum;

    /// <summary>True in about as many of a hundred cases as the number says.</summary>
    public bool Chance(double percent) => RandomRange(0, 100) <= percent;

    public T? RandomItem<T>(IReadOnlyList<T> list) => list.Count == 0 ? default : list[_random.Next(list.Count)];

    /// <summary>Logs a status kind that has no rules, once in a battle.</summary>
    internal void ReportUnknown(BuffStatus status)
    {
        if (_reported.Add(status))
            Log.Default.ErrorFormat("ProcessShipBuffs出现严重buff{0} Conf找差不到  ", status);
    }
}
