/*
 * Answers rank list requests with rows built from a player's card and his place in the standings.
 * The public methods settle which list is meant and let calendar or boards refuse a bad id; List
 * then picks the places by scope, and Row turns each into a message. All reads go through the
 * asking player's transaction.
 */
using Orvanta.Common.proto;
using Ostrel.Server.Fleets;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Writes the rank lists of players for clients. The asking player's own row comes first.</summary>
public sealed class RankLists(GameWorld world, SeasonCalendar calendar, SeasonBoards boards, Standings standings, FleetRegister register)
{
    /// <summary>By merit, in the running season or the one before.</summary>
    public PlayerRanklist OfSeason(Player player, RankListRequest request) =>
        List(player, boards.ByMerit(calendar.Shown(request.RankListId)), request.Type);

    /// <summary>Any list of the running season, by its id in the tables.</summary>
    public PlayerRanklist OfBattles(Player player, RankListRequest request) => List(player, boards.Find(request.RankListId), request.Type);

    public PlayerRanklistItem RowOf(Player player, long season) => Row(player, boards.ByMerit(calendar.Shown(season)));

    /// <summary>
    /// The asking player's row is extra: if he is third, he appears on top and again third, so a
    /// reply holds up to limit + 1 rows.
    /// </summary>
    private PlayerRanklist List(Player player, SeasonList list, RankType2 scope)
    {
        int limit = (int)world.Tables.Number("ranklist_show_limit");
        // Without a fleet the player is compared with himself alone. Friends don't include him, so
        // he is appended.
        List<Place> places = scope switch
        {
            RankType2.FLEET => standings.Among(
                player.Transaction.Work,
                list,
                register.Find(player.Transaction.Work, player.Info.FleetId)?.Members ?? [player.Id]
            ),
            RankType2.FRIEND => standings.Among(player.Transaction.Work, list, player.Get<Friendship>().Friends.Append(player.Id)),
            _ => standings.Best(player.Transaction.Work, list, limit),
        };
        var reply = new PlayerRanklist { Limit = limit };
        int own = places.FindIndex(place => place.Score.Owner == player.Id);
        // Beyond the limit of Best he is not among the places, so his own is looked up.
        reply.Items.Add(own >= 0 ? Row(player, list, places[own]) : Row(player, list));
        reply.Items.AddRange(places.Take(limit).Select(place => Row(player.Transaction[place.Score.Owner], list, place)));
        return reply;
    }

    private PlayerRanklistItem Row(Player player, SeasonList list) =>
        Row(player, list, standings.Find(player.Transaction.Work, list, player.Id));

    /// <summary>
    /// Without a place the score is 0 and both ranks are Unlisted. A victories score of 58000012 is
    /// shown as 58 with the detail "12". In a merit list Merit comes from the list, as the card may
    /// differ from the season shown.
    /// </summary>
    private PlayerRanklistItem Row(Player player, SeasonList list, Place? place)
    {
        PlayerInfo card = world.People.CardOf(player);
        (long score, string? detail) = list.Show(place?.Score.Value ?? 0);
        return new PlayerRanklistItem
        {
            PlayerId = card.Id,
            Name = card.Name,
            Nation = card.Nation,
            Experience = card.Experience,
            VIPExperience = card.VipExperience,
            Merit = list.Key == SeasonList.Merit ? score : card.Merit,
            Score = score,
            ExtraData = detail,
            Rank = place?.Number ?? Place.Unlisted,
            LastRank = place?.Last ?? Place.Unlisted,
        };
    }
}
