using Orvanta.Common.proto;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Players;

/// <summary>Raises players to the ranks that their experience has earned, and knows what each rank opens.</summary>
public sealed class Ranks(GameWorld world)
{
    private readonly List<(long Level, long Experience, List<PlayerItem> Rewards)> _ranks = world.Tables.Read(
        "SelectRanks",
        row => (row.GetInt("level"), row.GetInt("required_experience"), Util.DeserializeItems(row.GetString("rewards")))
    );

    private readonly Dictionary<string, long> _experienceFor = world
        .Tables.Read("SelectFeatureExperience", row => (Feature: row.GetString("keyname")!, Experience: row.GetInt("required_experience")))
        .ToDictionary(unlock => unlock.Feature, unlock => unlock.Experience);

    /// <summary>How much experience a rank takes.</summary>
    public long ExperienceOf(long level) => _ranks.Find(rank => rank.Level == level).Experience;

    /// <summary>Whether the player's experience has earned the rank that opens a feature, also before he is promoted to it.</summary>
    public bool HasOpened(Player player, string feature) => player.Items["experience"] >= _experienceFor.GetValueOrDefault(feature);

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
        foreach ((long Level, long Experience, List<PlayerItem> Rewards) rank in gained)
        {
            var update = new UpdateRank { Rank = rank.Level };
            update.Rewards.AddRange(world.Grants.Give(player, rank.Rewards, ItemChangedReason.ReasonUpdateRank));
            reply.Updates.Add(update);
        }
        world.Count(player, GoalKind.Rank, gained[^1].Level, isTotal: true);
        return reply;
    }
}
