namespace Ostrel.Client.Seasons;

/// <summary>The rules of ranked matches.</summary>
public static partial class RankManager
{
    /// <summary>Whether the player's league admits a ship of this grade.</summary>
    public static bool IsShipLevelInTheRange(long piShipId)
    {
        if (GameDataManager.ShareManager.GetShipProto(piShipId) is not { } ship)
            return false;
        long merit = UserData.Instance.GetItem("merit"),
            season = UserData.Instance.SeasonInfo?.SeasonData?.SeasonId ?? 0;
        var leagues = DB.Get()
            .Rows(Sql.Client["SelectAllMeritlevelBySeason"], season)
            .Select(row => (Merit: row.GetInt("required_merit"), Least: row.GetInt("min_ship_level"), Most: row.GetInt("max_ship_level")));
        var league = leagues.LastOrDefault(league => league.Merit <= merit);
        return league.Least <= ship.Stars && ship.Stars <= league.Most;
    }
}
