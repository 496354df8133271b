using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <summary>A task that raises the player's rank, with its rewards.</summary>
public sealed class TaskAndReward
{
    public required long Id { get; init; }

    /// <summary>Key of the name's text.</summary>
    public string i18n_name { get; init; } = "";

    public string i18n_detail { get; init; } = "";

    public long condition_type { get; init; }

    /// <summary>Leads to the screen where progress is made, as <see cref="ItemManager.LinkDic"/> numbers them; 0 for none.</summary>
    public long link { get; init; }

    /// <summary>By the lowest player level that they are for, the rewards by item id.</summary>
    public required IReadOnlyDictionary<long, IReadOnlyDictionary<long, PlayerItem>> Rewards { get; init; }

    /// <summary>
    /// The rewards for a task that was given at a rank. Below all ranks that have their own, they are those of the lowest.
    /// </summary>
    public IEnumerable<PlayerItem> RewardsAt(long rank) =>
        Rewards[Rewards.Keys.Where(tier => tier <= rank).DefaultIfEmpty(Rewards.Keys.Min()).Max()].Values;

    internal static Dictionary<long, TaskAndReward> Read(Func<string, IEnumerable<IRow>> rows)
    {
        ILookup<long, (long Task, long Level, string Text)> rewards = rows("SelecctTaskAndReward")
            .Select(row => (Task: row.GetInt("task_id"), Level: row.GetInt("minrank"), Text: row.GetString("rewards") ?? ""))
            .ToLookup(reward => reward.Task);
        return rows("SelectTasks")
            .Where(row => rewards.Contains(row.GetInt("id")))
            .Select(row => new TaskAndReward
            {
                Id = row.GetInt("id"),
                i18n_name = row.GetString("i18n_name") ?? "",
                i18n_detail = row.GetString("i18n_detail") ?? "",
                condition_type = row.GetInt("condition_type"),
                link = long.TryParse(row.GetString("link"), out long link) ? link : 0,
                Rewards = rewards[row.GetInt("id")]
                    .DistinctBy(reward => reward.Level)
                    .ToDictionary(
                        reward => reward.Level,
                        reward => (IReadOnlyDictionary<long, PlayerItem>)GameTables.Catalogue.ParseRewards(reward.Text)
                    ),
            })
            .ToDictionary(task => task.Id);
    }
}
