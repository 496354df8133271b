using Orvanta.Common.proto;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Players;

/// <summary>Raises players to the ranks that their experience has earned.</summary>
public sealed class Ranks(GameWorld world)
{
    private readonly List<(long Level, long Experience, List<PlayerItem> Rewards)> _ranks = world.Tables.Read(
        "SelectRanks",
        row => (row.GetInt("level"), row.GetInt("required_experience"), Util.DeserializeItems(row.GetString("rewards")))
    );

    /// <summary>How much experience a rank takes.</summary>
    public long ExperienceOf(long level) => _ranks.Find(rank => rank.Level == level).Experience;

    /// <param name="wanted">The rank that the client believes is reached; further ones wait until it asks for them.</param>
    public UpdateRankResponse Rise(Player player, long wanted)
    {
        long held = player.Items["rank"],
            experience = player.Items["experience"];
        var gained = _ranks.Where(rank => rank.Level > held && rank.Level <= wanted && rank.Experience <= experience).ToList();
        if (gained.Count == 0)
            throw new Refusal(Constants.NoNeedToUpdateRank);
        player.Items.Set("rank", gained[^1].Level, ItemChangedReason.ReasonUpdateRank);
        var reply = new UpdateRankResponse { Success = true };
        foreach (var rank in gained)
        {
            var update = new UpdateRank { Rank = rank.Level };
            update.Rewards.AddRange(world.Grants.Give(player, rank.Rewards, ItemChangedReason.ReasonUpdateRank));
            reply.Updates.Add(update);
        }
        world.Count(player, Deed.Rank, gained[^1].Level, isTotal: true);
        return reply;
    }
}
