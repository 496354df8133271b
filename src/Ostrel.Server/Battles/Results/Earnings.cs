using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Server.Battles;

/// <summary>What a battle pays at one grade.</summary>
public sealed record RewardRates(long Gold, long ShipExperience, long Experience, long SailorExperience, long CrewGold)
{
    internal static RewardRates Read(IRow row) =>
        new(
            row.GetInt("gold"),
            row.GetInt("ship_experience"),
            row.GetInt("experience"),
            row.GetInt("sailor_experience"),
            row.GetInt("crew_gold")
        );
}

/// <summary>How one ship did, as far as it counts for rewards.</summary>
/// <param name="Hulls">Damage to enemies, in whole ships.</param>
/// <param name="DurabilityLost">The share of her own durability, 0 to 1.</param>
public sealed record Performance(
    BattleResult Result,
    double Hulls,
    long Sinks,
    int Captures = 0,
    long Planes = 0,
    double DurabilityLost = 1
)
{
    public double FriendlyHulls { get; init; }

    public bool HasDeserted { get; init; }

    public bool IsVictory => Result is BattleResult.win or BattleResult.capture_win;

    public bool IsDefeat => Result is BattleResult.lose or BattleResult.capture_lose;

    /// <summary>0.5 for a ship that dealt one enemy's worth of damage and sank one. It ranks the players.</summary>
    public double Points => 0.4 * Hulls + 0.1 * Sinks + 0.15 * Captures + 0.01 * Planes;
}

/// <summary>The reward formula, before any bonus.</summary>
public sealed record Earnings(double Gold, double ShipExperience, double Experience, double SailorExperience, double Repair)
{
    /// <summary>Taking part earns this share of the grade's rates, enough for any repair.</summary>
    private const double Turnout = 0.5;

    private const double Victory = 1.5,
        Draw = 1.2,
        MostPoints = 4;

    /// <summary>Sinking one ally's worth costs all of the rewards; bumps and stray shells below the allowance cost nothing.</summary>
    private const double FriendlyAllowance = 0.05;

    /// <summary>The share of gold and ship experience that is withheld for harming allies.</summary>
    public double Penalty { get; private init; }

    /// <param name="rate">Of the mode, and of a day on which the player's energy is spent.</param>
    public static Earnings Of(Performance did, ShipProto type, RewardRates rates, double rate)
    {
        double outcome =
            did.IsVictory ? Victory
            : did.IsDefeat ? 1
            : Draw;
        double share = ((did.HasDeserted ? 0 : Turnout) + Math.Min(did.Points, MostPoints)) * outcome * rate;
        return new Earnings(
            rates.Gold * share * type.GoldGainRate / 1000,
            rates.ShipExperience * share * type.GainRate / 1000,
            rates.Experience * share,
            rates.SailorExperience * share * type.SailorExpGainRate / 1000,
            type.RepairRate * did.DurabilityLost
        )
        {
            Penalty = PenaltyOf(did),
        };
    }

    /// <summary>For a match in which friends could give each other victories: the costs and a little more, whatever the ship did.</summary>
    /// <param name="wages">For the crew's losses.</param>
    public static Earnings OfArranged(Performance did, ShipProto type, RewardRates rates, double rate, double wages)
    {
        double repair = type.RepairRate * did.DurabilityLost;
        return new Earnings(did.HasDeserted ? 0 : repair + wages + rates.Gold * rate, 0, 0, 0, repair) { Penalty = PenaltyOf(did) };
    }

    private static double PenaltyOf(Performance did) => did.FriendlyHulls > FriendlyAllowance ? Math.Min(1, did.FriendlyHulls) : 0;
}
