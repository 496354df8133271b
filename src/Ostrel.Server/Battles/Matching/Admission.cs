/*
 * Checks a player, a mode and one of his ships against the conditions for entering a battle, and
 * returns an Entrant if they all hold. The checks run from the mode to the ship, her crew and the
 * fuel, and the first that fails throws a Refusal with the text key for the client. Nothing is
 * reserved: fuel is only read here, so a later step has to take it.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Ships;
using Ostrel.Server.Crew;
using Ostrel.Server.Players;
using Ostrel.Server.Seasons;
using Ostrel.Server.Ships;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>Decides whether a player may fight in a mode with a ship. It changes nothing.</summary>
public sealed class Admission(
    GameWorld world,
    Shipyard shipyard,
    FuelTank tank,
    SeasonOffice seasons,
    RankingHours hours,
    SprintRace sprint,
    Recruiting recruiting
)
{
    /// <exception cref="Refusal">He may not.</exception>
    public Entrant Check(Player player, MatchMode mode, long shipId)
    {
        if (ReasonForClosing(player, mode) is { } reason)
            throw new Refusal(reason);
        // A mode without this option has no limit. With a limit of 3, the player is refused once
        // he has fought three times today.
        if (mode.Options.TryGetValue("daily_limit", out long limit) && player.Get<Sorties>().FoughtOn(world.Calendar.Today, mode) >= limit)
            throw new Refusal("server_daily_limit");

        PlayerShip ship = player.OwnShip(shipId);
        ShipProto type = world.Tables.Catalogue.ShipsById[ship.PiShipId];
        if (ship.IsInBattle(world.Clock.UnixNow))
            throw new Refusal(Constants.PlayerQueueGameShipLocked);
        shipyard.CheckIdle(ship);
        // A limit of 0 for a ship class bars the class from the mode.
        if (type.Stars < mode.LowestGrade || mode.ClassLimits[type.ShipType] == 0)
            throw new Refusal("server_ship_barred");
        // Ranked battles take only ships without an expiry, and the season must admit the ship's
        // grade as well.
        if (mode.Key == MatchMode.Ranking && (ship.ExpiredAt != 0 || !seasons.Admits(player, type.Stars)))
            throw new Refusal("server_ship_barred");
        if (ship.RepairGold > 0)
            throw new Refusal(Constants.ShipNotHasRepaired);
        // An empty bridge alone is no obstacle: the refusal needs CanManBridge to be true too.
        if (!ship.SailorSlots.Exists(slot => slot.StationId == SailorStationId.BridgeStation) && recruiting.CanManBridge(player, type))
            throw new Refusal(Constants.PlayerQueueSailorNotFull);
        // Bonus fuel counts like ordinary fuel, and an amount equal to the price is enough.
        if (tank.Read(player) is var fuel && fuel.Value + fuel.Bonus < mode.Fuel)
            throw new Refusal(Constants.PlayerQueueGameInsufficientFuel);
        return new Entrant(player.Id, shipId, type);
    }

    /// <summary>
    /// A mode without the option asks for rank 0.
    /// </summary>
    public static bool HasRank(Player player, MatchMode mode) => player.Items["rank"] >= mode.Options.GetValueOrDefault("rank");

    /// <summary>The key of a text, or null while the mode is open to the player.</summary>
    private string? ReasonForClosing(Player player, MatchMode mode)
    {
        // The time is written as hours and minutes in one number, so 18:30 becomes 1830. The start
        // is included and the end is not; the default of 2400 lies above 2359 and so never closes
        // the mode. The start must be the smaller number, because a window from 2200 to 200 would
        // match no time.
        long time = world.Clock.Now.Hour * 100 + world.Clock.Now.Minute;
        bool isOpen =
            HasRank(player, mode)
            && time >= mode.Options.GetValueOrDefault("open_from")
            && time < mode.Options.GetValueOrDefault("open_util", 2400);
        // The general check comes first, so a low rank or a wrong hour hides the reasons
        // particular to a mode.
        return mode.Key switch
        {
            _ when !isOpen => "server_mode_closed",
            MatchMode.Ranking when !hours.IsOpen => "ranking_no_Unlock_Desc",
            MatchMode.Sprint when sprint.Info.Id == 0 => "赛季未开启!",
            _ => null,
        };
    }
}
