namespace Ostrel.Server.Captains;

/// <summary>A computer captain as the tables describe him.</summary>
/// <param name="Fleet">Empty for who sails alone.</param>
/// <param name="Rank">From 1 to 30; his ships and their crews match it.</param>
public sealed record Captain(
    long Id,
    string Name,
    string Nation,
    long Rank,
    long FlagshipType,
    long EscortType,
    string Fleet,
    long FleetBadge
);
