using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Modes;

/// <summary>The modes that the start button leads to, by the names under which the player's choice is stored.</summary>
public static class BattleModes
{
    public const string Regular = "regular",
        Ladder = "ladder",
        Simulation = "simulation",
        Ranking = "ranking",
        SprintRace = "sprint_race";
    public const string Campaign = "pveselect",
        Expedition = "expedition",
        FleetRace = "fleet_race";

    /// <summary>Empty until the player has one.</summary>
    public static string Current
    {
        get => Engine.Current.Preferences.GetText(Key);
        set => Engine.Current.Preferences.Set(Key, value);
    }

    private static string Key => OwnPreferences.Key("CurrentMode");

    /// <summary>The key of a mode's name; null for one that can't be chosen.</summary>
    [NameOf("text")]
    public static string? TextKey(string mode) =>
        mode switch
        {
            Ladder => "PVPModeLadder",
            Simulation => "PVPModeSimulatioin",
            Ranking => "PVPModeRanking",
            SprintRace => "冲刺赛",
            Campaign => "GameSingle",
            Expedition => "shipYardSceneMenuExpeditionPanel",
            FleetRace => "shipYardSceneMenuFleetMatchPanel",
            _ => null,
        };

    /// <summary>The kind of battle that a match of the server is, by the name of its mode.</summary>
    public static PVPBattleController.Mode MatchOf(string mode) =>
        mode == FleetRace ? PVPBattleController.Mode.Fleet_race : QueueOf(mode) ?? PVPBattleController.Mode.Regular;

    /// <summary>The kind of battle that the player queues for in a mode; null where he doesn't queue.</summary>
    public static PVPBattleController.Mode? QueueOf(string mode) =>
        mode switch
        {
            "" or Regular => PVPBattleController.Mode.Regular,
            Ladder => PVPBattleController.Mode.Ladder,
            Simulation => PVPBattleController.Mode.Simulation,
            Ranking => PVPBattleController.Mode.Ranking,
            SprintRace => PVPBattleController.Mode.Sprint_race,
            _ => null,
        };
}
