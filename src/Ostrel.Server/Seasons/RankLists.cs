using Orvanta.Common.proto;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Lists players by their merit.</summary>
public sealed class RankLists(GameWorld world, SeasonOffice seasons)
{
    private const int Unlisted = -1;

    /// <summary>First the asking player's own row, then the list.</summary>
    public PlayerRanklist List(Player player, RankType2 scope)
    {
        long limit = world.Tables.Number("ranklist_show_limit");
        IEnumerable<long> ids =
            scope == RankType2.FRIEND ? player.Get<Friendship>().Friends.Append(player.Id) : seasons.Leaders(player.Party, (int)limit);
        List<PlayerRanklistItem> rows =
        [
            .. ids.Select(id => Row(player.Party[id])).Where(row => row.Merit > 0).OrderByDescending(row => row.Merit).Take((int)limit),
        ];
        for (int rank = 0; rank < rows.Count; rank++)
            rows[rank].Rank = rank;
        var list = new PlayerRanklist { Limit = limit };
        list.Items.Add(rows.Find(row => row.PlayerId == player.Id) ?? Row(player));
        list.Items.AddRange(rows);
        return list;
    }

    private PlayerRanklistItem Row(Player player)
    {
        PlayerInfo card = world.People.CardOf(player);
        long merit = seasons.Standing(player).Merit;
        return new PlayerRanklistItem
        {
            PlayerId = card.Id,
            Name = card.Name,
            Nation = card.Nation,
            Experience = card.Experience,
            VIPExperience = card.VipExperience,
            Merit = merit,
            Score = merit,
            Rank = Unlisted,
            LastRank = Unlisted,
        };
    }
}
