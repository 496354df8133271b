namespace Ostrel.Client.Hub;

/// <summary>The kinds of battle that a player can queue for.</summary>
public enum PVPMode
{
    Regular = 0,
    Ladder = 1,
    Simulation = 2,
    Ranking = 3,
    Sprint_race = 4,
}
