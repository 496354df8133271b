/*
 * Gives the menu and its cards one shared answer on whether a mode is closed, as a ready text or
 * null. Most modes compare the player's level with the rank that unlocks a feature; ranking and
 * the sprint race then also ask whether their season is on, and the fleet race first asks for a
 * fleet. A mode not named here, such as regular, counts as open. The ship isn't looked at, so
 * callers check her themselves.
 */
using Ostrel.Client.Expeditions;
using Ostrel.Client.Seasons;
using Ostrel.Client.Tutorials;
using static Ostrel.Client.Tutorials.GameGuideManager.RankUnlockKeyName;

namespace Ostrel.Client.Modes;

/// <summary>Which modes are closed to the player, whatever ship he has chosen.</summary>
public static class ModeLocks
{
    /// <summary>Why a mode is closed, in the player's language; null if it is open.</summary>
    public static string? ReasonFor(string mode) =>
        mode switch
        {
            BattleModes.Ladder => BelowRank(Standard, "Standard_no_UnlockDesc"),
            BattleModes.Ranking => BelowRank(Ranking, "ranking_no_UnlockDesc") ?? OutOfSeason(),
            BattleModes.Expedition when !ExpeditionManager.IsExpeditionLocked() => Localized.Text(
                "expedition_no_UnlockDesc",
                GameGuideManager.GetDicUnlockLevelByKeyName(Expedition)
            ),
            BattleModes.Campaign => BelowRank(Pve, "pve_no_UnlockDesc"),
            BattleModes.Simulation => Localized.Text("simulation_no_UnlockDesc_temporary"),
            BattleModes.FleetRace when UserData.Instance.FleetInfo is null => Localized.Text(
                "LocalizeString269",
                GameGuideManager.GetDicUnlockLevelByKeyName(fleet_race)
            ),
            BattleModes.FleetRace => BelowRank(fleet_race, "LocalizeString269"),
            BattleModes.SprintRace => BelowRank(sprint, "sprint_no_UnlockDesc")
                ?? (SprintRankManager.IsOpening() ? null : Localized.Text("赛季未开启!")),
            _ => null,
        };

    /// <summary>
    /// Null means that the rank suffices, which lets callers chain a further test with "??". The
    /// rank is also filled into the text.
    /// </summary>
    private static string? BelowRank(GameGuideManager.RankUnlockKeyName feature, [Keel.NameOf("text")] string reason)
    {
        long rank = GameGuideManager.GetDicUnlockLevelByKeyName(feature);
        // Reaching the rank is enough: if 10 is needed, level 9 gets the text and level 10 gets
        // null.
        return UserData.Instance.PlayerLevel < rank ? Localized.Text(reason, rank) : null;
    }

    /// <summary>
    /// The season is tested before its periods, so between seasons the player reads about the
    /// season and not about the hours of play. BattleEntry asks in the same order.
    /// </summary>
    private static string? OutOfSeason() =>
        !RankManager.Instance.IsRankingOpen() ? Localized.Text("ranking_no_Unlock_Season")
        : !RankManager.Instance.IsInThePeriodsOfRanking() ? Localized.Text("ranking_no_Unlock_Desc")
        : null;
}
