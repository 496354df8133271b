/*
 * Loads task definitions from the database into memory, keyed by id. The constructor runs the
 * SelectTasks query and lets TaskConfig.Read turn each row into a record; GetTaskConf then answers
 * from the dictionary without another query. Instance gives the shared manager, which s_shared
 * builds from the client's database and queries.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;
using Orvanta.Common;
using Orvanta.Db;

namespace Orvanta;

public enum TaskCategory
{
    Newbie = 1,
    Daily = 2,
    Active = 3,
    Activity = 4,
    SeasonPass = 5,
}

/// <summary>The definition of a task, as the game's tables give it.</summary>
public sealed record TaskConfig
{
    public int DayOfWeek { get; init; }

    public long Id { get; init; }

    public TaskCategory Category { get; init; }

    public string? Name { get; init; }

    public string? I18NName { get; init; }

    public string? I18NDetail { get; init; }

    public long Link { get; init; }

    public long RankLimit { get; init; }

    public string? CompFunc { get; init; }

    public string? reset_type { get; init; }

    public JsonObject reset_time { get; init; } = [];

    public long ConditionVal { get; init; }

    /// <summary>
    /// Copies the row that the reader stands on, so the query's Read must have returned true
    /// before. A link that is null or not a whole number becomes 0: "42" gives 42, "shop" gives 0.
    /// A null or blank reset_time becomes an empty object, which spares callers a null check.
    /// </summary>
    internal static TaskConfig Read(DbQuery row) =>
        new()
        {
            DayOfWeek = (int)row.GetInt("day_of_week"),
            Id = row.GetInt("id"),
            Category = (TaskCategory)row.GetInt("category"),
            Name = row.GetString("name"),
            I18NName = row.GetString("i18n_name"),
            I18NDetail = row.GetString("i18n_detail"),
            Link = long.TryParse(row.GetString("link"), out long link) ? link : 0,
            RankLimit = row.GetInt("minrank"),
            CompFunc = row.GetString("comp_func"),
            reset_type = row.GetString("reset_type"),
            reset_time = row.GetString("reset_time") is { } time && !string.IsNullOrWhiteSpace(time) ? Json.Parse(time)!.AsObject() : [],
            ConditionVal = row.GetInt("condition_val"),
        };
}

/// <summary>The task definitions by id.</summary>
public sealed class TaskManager
{
    private static readonly FromTables<TaskManager> s_shared = new(() => new TaskManager(DB.Get(), Sql.Client));

    private readonly Dictionary<long, TaskConfig> _tasks = [];

    public TaskManager(DB db, SqlFile sqls)
    {
        using DbQuery rows = db.Read(sqls["SelectTasks"]);
        while (rows.Read())
        {
            var task = TaskConfig.Read(rows);
            // Add throws on a repeated id, so the query must give each task once.
            _tasks.Add(task.Id, task);
        }
    }

    [AllowNull]
    public static TaskManager Instance
    {
        get => s_shared.Value;
        set => s_shared.Value = value;
    }

    public TaskConfig? GetTaskConf(long id) => _tasks.GetValueOrDefault(id);
}
