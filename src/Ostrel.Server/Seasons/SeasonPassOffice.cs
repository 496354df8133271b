using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Season passes: bought for a time, raised by experience, paid out level by level.</summary>
public sealed class SeasonPassOffice(GameWorld world)
{
    /// <summary>Rewards can still be collected for some days after the end.</summary>
    private const int DaysOfGrace = 7;

    private readonly ILookup<long, PassLevel> _levels = world
        .Tables.Read("SelectSeasonPassRewards", PassLevel.Read)
        .ToLookup(level => level.Pass);

    public static bool IsPass(Item item) =>
        item.SubFamilie.KeyName == "season_card"
        && item.SeasonPassExclusive
        && item.KeyName.StartsWith("season_pass_", StringComparison.Ordinal);

    /// <summary>Starts a pass that the player has just got. A new one begins at nothing.</summary>
    public void Begin(Player player, Item pass)
    {
        PlayerItem held = player.Items.Find(pass.Id)!;
        var attributes = (JsonObject)pass.Attributes.DeepClone();
        // Clients read it on their device's clock.
        attributes["time"] = Util.FullFormat(world.Clock.Time.GetLocalNow().DateTime, ms: false);
        attributes["exp"] = 0;
        attributes["received_rewards"] = new JsonArray();
        attributes["tasks"] = new JsonObject
        {
            ["day_tasks"] = Tasks("day"),
            ["week_tasks"] = Tasks("week"),
            ["season_tasks"] = Tasks(""),
        };
        held.Attributes = attributes.ToJsonString();
        var news = new ChangedSeasonTasks { SeasonPass = held, Tasks = new ChangedTasks() };
        news.Tasks.TaskSteps.AddRange(world.Get<TaskOffice>().BeginPass(player));
        player.Push(Commands.Task.SeasonTasksRefresh, news);
    }

    public bool HasPass(Player player) => player.Get<PlayerItems>().Items.Exists(item => item.Value > 0 && IsRunning(item, days: 0));

    /// <summary>Turns experience items into experience of the pass of their number.</summary>
    public PlayerItem AddExperience(Player player, long itemId)
    {
        Item kind = world.Tables.Catalogue.Items.GetValueOrDefault(itemId) ?? throw new Refusal(Constants.InvalidItem);
        if (!kind.KeyName.StartsWith("season_pass_exp_", StringComparison.Ordinal))
            throw new Refusal(Constants.InvalidItem);
        PlayerItem pass = FindPass(player, world.Tables.ItemId(kind.KeyName.Replace("_exp", "")));
        long amount = player.Items.Count(itemId);
        if (amount > 0)
        {
            player.Items.Take(itemId, amount, ItemChangedReason.UseSeasonPassExpItem);
            Change(pass, attributes => attributes["exp"] = pass.SeasonPassExp + amount);
        }
        return pass;
    }

    /// <summary>Pays for every level that is reached and not paid yet.</summary>
    public ReceiveSeasonPassRewardsResponse Reward(Player player, ReceiveSeasonPassRewardsRequest request)
    {
        PlayerItem pass = FindPass(player, request.SeasonPassId);
        List<long> received = pass.SeasonPassReceivedLevels;
        PassLevel[] reached =
        [
            .. _levels[pass.Id]
                .Where(level =>
                    level.Experience <= pass.SeasonPassExp
                    && !received.Contains(level.Level)
                    && (request.Level == 0 || level.Level == request.Level)
                ),
        ];
        if (reached.Length == 0)
            throw new Refusal(Constants.SeasonAlreadyRewarded);
        Change(
            pass,
            attributes =>
                attributes["received_rewards"] = new JsonArray([
                    .. received.Concat(reached.Select(level => level.Level)).Select(level => (JsonNode)level),
                ])
        );
        player.Items.Note(pass.Id, 0, ItemChangedReason.SeasonPassLevelRewards);
        var reply = new ReceiveSeasonPassRewardsResponse { Success = true, SeasonPass = pass };
        reply.ShowItems.AddRange(
            world.Grants.Give(player, reached.SelectMany(level => level.Rewards), ItemChangedReason.SeasonPassLevelRewards)
        );
        return reply;
    }

    private PlayerItem FindPass(Player player, long id) =>
        player.Items.Find(id) is { Value: > 0 } pass && IsRunning(pass, DaysOfGrace)
            ? pass
            : throw new Refusal(Constants.SeasonPassExclusiveExpired);

    private bool IsRunning(PlayerItem item, int days) =>
        new Attributes(item.Attributes, world.Clock.Time) is { SeasonPassExclusive: true } lease
        && lease.LeaseExpirationTime.AddDays(days) > world.Clock.Time.GetLocalNow().DateTime;

    private static void Change(PlayerItem pass, Action<JsonObject> change)
    {
        var attributes = (JsonObject)Json.Parse(pass.Attributes!)!;
        change(attributes);
        pass.Attributes = attributes.ToJsonString();
    }

    private JsonArray Tasks(string reset) => new([.. world.Get<TaskOffice>().OfPass(reset).Select(id => (JsonNode)id)]);

    /// <param name="Experience">In all, from the start of the pass.</param>
    private sealed record PassLevel(long Pass, long Level, long Experience, List<PlayerItem> Rewards)
    {
        public static PassLevel Read(IRow row)
        {
            List<PlayerItem> free = Util.DeserializeItems(row.GetString("free_rewards"));
            return new PassLevel(
                row.GetInt("id"),
                row.GetInt("level"),
                row.GetInt("level_up_exp"),
                free.Count > 0 ? free : Util.DeserializeItems(row.GetString("paid_rewards"))
            );
        }
    }
}
