/*
 * Keeps the merit of each fleet on a scoreboard and turns it into ranked places and rows for the
 * client. Keep stores a fleet's sum when the merit of a member changes. List, RowOf and PlaceOf go
 * through Places, which takes the best stored fleets, refreshes the player's own in the current
 * season, and adds the merit of captains in memory only. A stored score can therefore be lower
 * than the one shown.
 */
using Orvanta.Common.proto;
using Ostrel.Server.Captains;
using Ostrel.Server.Fleets;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Ranks fleets by the merit of their members. The scoreboard has what people bring; what captains do is added to it.</summary>
public sealed class FleetLists(
    GameWorld world,
    SeasonCalendar calendar,
    SeasonBoards boards,
    Scoreboard scores,
    Rivals rivals,
    ComputerCaptains captains,
    FleetRegister register
)
{
    /// <summary>Call it when a player's merit has changed.</summary>
    public void Keep(Player player, long merit)
    {
        // Nothing is stored for a player whose fleet can't be found.
        if (register.Find(player.Transaction.Work, player.Info.FleetId) is { } fleet)
            Keep(player, fleet, merit);
    }

    /// <summary>First the player's own fleet, then the list.</summary>
    public FleetRanklist List(Player player, long season)
    {
        season = calendar.Shown(season);
        int limit = (int)world.Tables.Number("ranklist_show_limit");
        List<Place> places = Places(player, season, limit);
        var reply = new FleetRanklist { Limit = limit };
        reply.Items.Add(RowOf(player, places));
        // Places can hold more fleets than the limit, since the player's own and those of captains
        // join the best, hence the Take. OfType drops the null rows of fleets that are gone, so
        // the list may come out shorter.
        reply.Items.AddRange(places.Take(limit).Select(place => Row(player.Transaction, place)).OfType<FleetRanklistItem>());
        return reply;
    }

    public FleetRanklistItem RowOf(Player player, long season) =>
        RowOf(player, Places(player, calendar.Shown(season), (int)world.Tables.Number("ranklist_show_limit")));

    /// <summary>The place of the player's fleet; null if it is not among the first.</summary>
    public Place? PlaceOf(Player player, long season) =>
        Places(player, season, (int)world.Tables.Number("ranklist_show_limit"))
            .Where(place => place.Score.Owner == player.Info.FleetId)
            .Select(place => (Place?)place)
            .FirstOrDefault();

    /// <summary>What part of his fleet's prize a member has earned: all of it from the average merit of its members on.</summary>
    public double ShareOf(Player player, Place fleet, long merit) =>
        Math.Min(1, merit * (double)register[player.Transaction.Work, fleet.Score.Owner].Members.Count / fleet.Score.Value);

    /// <summary>
    /// This also writes: in the current season it stores a fresh sum for the player's fleet. The
    /// result isn't cut to the limit, so a fleet beyond it may have a place too, counted among the
    /// fleets gathered here.
    /// </summary>
    private List<Place> Places(Player player, long season, int limit)
    {
        SeasonList list = boards.ByFleet(season);
        var fleets = scores.Best(player.Transaction.Work, list, limit).ToDictionary(score => score.Owner);
        // People may have joined or left since anybody's merit changed.
        if (season == calendar.Season.Id && register.Find(player.Transaction.Work, player.Info.FleetId) is { } own)
            fleets[own.Id] = Of(own.Id) with { Value = Keep(player, own, player.Get<PlayerSeasonData>().Merit) };
        ILookup<long, Score> merits = rivals.ScoresIn(boards.ByMerit(season)).ToLookup(score => score.Owner);
        foreach (Captain captain in captains.All)
            if (player.Transaction.Find(captain.Id)?.Info.FleetId is > 0 and var fleet && merits[captain.Id].FirstOrDefault() is var merit)
                fleets[fleet] = Of(fleet) with
                {
                    Value = Of(fleet).Value + merit.Value,
                    ThisMorning = Of(fleet).ThisMorning + merit.ThisMorning,
                };
        // A fleet without merit gets no place, and RowOf then shows it as unlisted.
        return Standings.Rank(fleets.Values.Where(fleet => fleet.Value > 0));

        // Looks among the fleets gathered so far before it asks the scoreboard, so that captains
        // of one fleet add up: from 900, two with 50 and 30 make 950, then 980. A fleet found in
        // neither starts from 0.
        Score Of(long id) =>
            fleets.TryGetValue(id, out Score known) ? known : scores.Find(player.Transaction.Work, list, id) ?? new Score(id, 0, 0);
    }

    /// <summary>
    /// The player's own entry on the merit board is skipped and the given merit counts instead:
    /// others with 200 and 300 and a merit of 150 make 650. A member without a score adds 0. It
    /// writes to the current season, so Places calls it for that one alone.
    /// </summary>
    private long Keep(Player player, Fleet fleet, long merit)
    {
        long season = calendar.Season.Id,
            sum = fleet
                .Members.Where(member => member != player.Id)
                .Sum(member => scores.Find(player.Transaction.Work, boards.ByMerit(season), member)?.Value ?? 0);
        scores.Set(player.Transaction.Work, boards.ByFleet(season), fleet.Id, sum + merit);
        return sum + merit;
    }

    /// <summary>
    /// Falls back twice: a fleet without a place gets a row with score 0, and a player without a
    /// fleet gets an empty row, both unlisted.
    /// </summary>
    private FleetRanklistItem RowOf(Player player, List<Place> places) =>
        places.Where(place => place.Score.Owner == player.Info.FleetId).Select(place => Row(player.Transaction, place)).FirstOrDefault()
        ?? Row(player.Transaction, new Place(new Score(player.Info.FleetId, 0, 0), Place.Unlisted, Place.Unlisted))
        ?? new FleetRanklistItem { Rank = Place.Unlisted, LastRank = Place.Unlisted };

    /// <summary>Null for a fleet that is no more.</summary>
    private FleetRanklistItem? Row(Transaction transaction, Place place) =>
        register.Find(transaction.Work, place.Score.Owner) is { } fleet
            ? new FleetRanklistItem
            {
                FleetId = fleet.Id,
                Name = fleet.Name,
                BadgeId = fleet.Badge,
                LeaderName = transaction.Find(fleet.Leader)?.Info.Name,
                Status = fleet.Status,
                Score = place.Score.Value,
                Rank = place.Number,
                LastRank = place.Last,
                MemberCnt = fleet.Members.Count,
                Limit = (int)world.Tables.Number("fleet_member_limit"),
            }
            : null;
}
