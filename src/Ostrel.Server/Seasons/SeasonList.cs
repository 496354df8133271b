namespace Ostrel.Server.Seasons;

/// <summary>A rank list of one season.</summary>
/// <param name="Id">That of the table of rank lists.</param>
public readonly record struct SeasonList(string Key, long Id, long Season)
{
    public const string Merit = "season_player",
        Fleets = "season_fleet",
        Sunk = "most_sunk",
        Damage = "most_damage",
        Victories = "best_victories";

    /// <summary>So many battles make a share of victories worth comparing.</summary>
    private const int BattlesForShare = 10;

    /// <summary>Among equal shares of victories, who fought more stands higher.</summary>
    private const long ShareUnit = 1_000_000;

    /// <summary>What a player's season counts for in this list; 0 keeps him off it.</summary>
    public long ScoreOf(SeasonResults results) =>
        Key switch
        {
            Merit => results.Merit,
            Sunk => results.Sunk,
            Damage => results.Damage,
            _ => results.Battles < BattlesForShare ? 0 : (100 * results.Victories / results.Battles * ShareUnit) + results.Battles,
        };

    /// <summary>A score as clients show it: a share of victories, in per cent, beside the number of battles.</summary>
    public (long Score, string? Detail) Show(long score) =>
        Key == Victories && score > 0 ? (score / ShareUnit, (score % ShareUnit).ToString()) : (score, null);
}

/// <summary>What the battles of a season add up to.</summary>
public readonly record struct SeasonResults(long Merit, long Battles, long Victories, long Sunk, long Damage);
