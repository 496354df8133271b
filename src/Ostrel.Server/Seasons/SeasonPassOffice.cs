using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Mail;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Season passes: bought for a time, raised by experience, paid out level by level.</summary>
public sealed class SeasonPassOffice(GameWorld world) : IExpiringRewards
{
    private static readonly string[] s_resets = ["day", "week", ""];

    /// <summary>Clients read passes on their device's clock.</summary>
    private DateTime Now => world.Clock.Time.GetLocalNow().DateTime;

    private IReadOnlyList<SeasonPassProto> Passes => world.Tables.Catalogue.SeasonPasses;

    public static bool IsPass(Item item) =>
        item.SubFamilie.KeyName == "season_card"
        && item.SeasonPassExclusive
        && item.KeyName.StartsWith("season_pass_", StringComparison.Ordinal);

    /// <exception cref="Refusal">The item is a pass that is not on sale now, or that the player has.</exception>
    public void CheckSale(Player player, long itemId)
    {
        if (Passes.FirstOrDefault(pass => pass.SeasonPassItemID == itemId) is not { } pass)
            return;
        if (!pass.IsOnSale(Now))
            throw new Refusal(Constants.OrderGoodExpired);
        // An earlier run of the same pass may have ended while the player was online.
        Expire(player);
        if (Held(player, SeasonPassProto.DaysOfGrace).Any(held => held.Id == itemId))
            throw new Refusal(Constants.OrderBuyCountFull);
    }

    /// <summary>Starts a pass that the player has just got, and gives what comes with it. A new one begins at nothing.</summary>
    public void Begin(Player player, Item pass)
    {
        PlayerItem held = player.Items.Find(pass.Id)!;
        held.Value = 1;
        var attributes = (JsonObject)pass.Attributes.DeepClone();
        attributes["time"] = Rental.MomentOf(world.Clock.Time);
        attributes["exp"] = 0;
        attributes["received_rewards"] = new JsonArray();
        TaskOffice tasks = world.Get<TaskOffice>();
        JsonArray[] lists = [.. s_resets.Select(reset => new JsonArray([.. tasks.OfPass(pass.Id, reset).Select(id => (JsonNode)id)]))];
        attributes["tasks"] = new JsonObject
        {
            ["day_tasks"] = lists[0],
            ["week_tasks"] = lists[1],
            ["season_tasks"] = lists[2],
        };
        held.Attributes = attributes.ToJsonString();
        var news = new ChangedSeasonTasks { SeasonPass = held, Tasks = new ChangedTasks() };
        news.Tasks.TaskSteps.AddRange(tasks.BeginPass(player, pass.Id));
        player.Push(Commands.Task.SeasonTasksRefresh, news);

        if (Passes.FirstOrDefault(other => other.SeasonPassItemID == pass.Id) is { } offer)
            world.Grants.Give(player, offer.GiftsFrom(world.Tables.Catalogue), ItemChangedReason.ReasonBuyGood);
    }

    /// <summary>The passes whose tasks count.</summary>
    public IEnumerable<long> Running(Player player) => Held(player, days: 0).Select(pass => pass.Id);

    /// <summary>Turns experience items into experience of the pass of their number.</summary>
    public PlayerItem AddExperience(Player player, long itemId)
    {
        Item kind = world.Tables.Catalogue.Items.GetValueOrDefault(itemId) ?? throw new Refusal(Constants.InvalidItem);
        PlayerItem pass = FindPass(player, PassOf(kind) ?? throw new Refusal(Constants.InvalidItem));
        long amount = player.Items.Count(itemId);
        if (amount > 0)
        {
            player.Items.Take(itemId, amount, ItemChangedReason.UseSeasonPassExpItem);
            Change(pass, attributes => attributes["exp"] = pass.SeasonPassExp + amount);
        }
        return pass;
    }

    /// <summary>Adds what a task pays to the player's pass at once, without an item in between.</summary>
    /// <returns>False if it is no experience of a pass that he has.</returns>
    public bool TryEarn(Player player, PlayerItem reward)
    {
        if (PassOf(world.Tables.Catalogue.Items[reward.Id]) is not { } id || player.Items.Find(id) is not { Value: > 0 } pass)
            return false;
        Change(pass, attributes => attributes["exp"] = pass.SeasonPassExp + reward.Value);
        player.Items.Note(id, 0, ItemChangedReason.UseSeasonPassExpItem);
        return true;
    }

    /// <summary>Pays for every level that is reached and not paid yet.</summary>
    public ReceiveSeasonPassRewardsResponse Reward(Player player, ReceiveSeasonPassRewardsRequest request)
    {
        PlayerItem pass = FindPass(player, request.SeasonPassId);
        List<PlayerItem> rewards = Collect(pass, request.Level);
        if (rewards.Count == 0)
            throw new Refusal(Constants.SeasonAlreadyRewarded);
        player.Items.Note(pass.Id, 0, ItemChangedReason.SeasonPassLevelRewards);
        var reply = new ReceiveSeasonPassRewardsResponse { Success = true, SeasonPass = pass };
        reply.ShowItems.AddRange(world.Grants.Give(player, rewards, ItemChangedReason.SeasonPassLevelRewards));
        return reply;
    }

    /// <summary>Ends the passes whose time to collect is over, and sends the player what he has left there.</summary>
    public void Expire(Player player)
    {
        List<PlayerItem> running = [.. Held(player, SeasonPassProto.DaysOfGrace)];
        foreach (SeasonPassProto pass in Passes)
        {
            if (player.Items.Find(pass.SeasonPassItemID) is not { Value: > 0 } held || running.Contains(held))
                continue;
            world.Get<TaskOffice>().EndPass(player, held.Id);
            world.Post.SendUncollected(player, "mail_pass_rewards", Collect(held, level: 0));
            player.Items.Take(held.Id, held.Value, ItemChangedReason.SeasonPassLevelRewards);
        }
    }

    /// <summary>Marks reached levels as paid, and returns what they pay.</summary>
    /// <param name="level">0 for all.</param>
    private List<PlayerItem> Collect(PlayerItem pass, long level)
    {
        List<long> received = pass.SeasonPassReceivedLevels;
        SeasonPassRewardProto[] reached =
        [
            .. Passes
                .First(other => other.SeasonPassItemID == pass.Id)
                .Levels.Where(other =>
                    other.LevelUp <= pass.SeasonPassExp && !received.Contains(other.Level) && (level == 0 || level == other.Level)
                ),
        ];
        if (reached.Length > 0)
            Change(
                pass,
                attributes =>
                    attributes["received_rewards"] = new JsonArray([
                        .. received.Concat(reached.Select(other => other.Level)).Select(paid => (JsonNode)paid),
                    ])
            );
        return [.. reached.SelectMany(other => other.Rewards)];
    }

    /// <summary>The pass whose experience an item is; null for any other item.</summary>
    private long? PassOf(Item item) =>
        item.KeyName.StartsWith("season_pass_exp_", StringComparison.Ordinal)
            ? world.Tables.ItemId(item.KeyName.Replace("_exp", ""))
            : null;

    private PlayerItem FindPass(Player player, long id) =>
        Held(player, SeasonPassProto.DaysOfGrace).FirstOrDefault(pass => pass.Id == id) ?? throw new Refusal("season_pass_over");

    /// <param name="days">How long after its end a pass still counts.</param>
    private IEnumerable<PlayerItem> Held(Player player, int days) =>
        Passes
            .Select(pass => player.Items.Find(pass.SeasonPassItemID))
            .OfType<PlayerItem>()
            .Where(pass =>
                pass.Value > 0
                && new Attributes(pass.Attributes, world.Clock.Time) is { SeasonPassExclusive: true } lease
                && lease.LeaseExpirationTime.AddDays(days) > Now
            );

    private static void Change(PlayerItem pass, Action<JsonObject> change)
    {
        var attributes = (JsonObject)Json.Parse(pass.Attributes!)!;
        change(attributes);
        pass.Attributes = attributes.ToJsonString();
    }
}
