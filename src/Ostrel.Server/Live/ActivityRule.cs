using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Calendar;
using Ostrel.Rules.Shop;
using Ostrel.Server.Tables;
using Ostrel.Server.Tasks;

namespace Ostrel.Server.Live;

/// <summary>An event as the tables describe it, and what players do to reach its levels.</summary>
internal sealed class ActivityRule
{
    private Recurrence? _recurs;
    private TimeSpan _grace;

    /// <summary>What clients get of it. Its dates are those of the current period.</summary>
    public required Activity Activity { get; init; }

    /// <summary>By the number of the level; a level without an entry can't be worked for.</summary>
    public required IReadOnlyDictionary<long, GoalKind> Goals { get; init; }

    /// <summary>The item that admits a player: a card, or a share in a fund. 0 for an event for everybody.</summary>
    public long Item { get; private init; }

    /// <summary>Pays each day until it has run out, in place of reaching levels.</summary>
    public bool IsCard => Activity.ShowTemplate == ActivityShowTemplate.MonthCardTemplate;

    /// <summary>How long a player can work for its levels after each purchase of its item; 0 for all other events.</summary>
    public long CardTime { get; private init; }

    public bool Recurs => _recurs is not null;

    /// <summary>When the next period of a recurring event begins.</summary>
    public long NextBeginAt { get; private set; }

    /// <summary>Players come further in it, so each has a record.</summary>
    public bool HasProgress => HasRewards || Activity.Type is EventOffers.EnergyType or EventOffers.TopUpType;

    public bool HasRewards => Activity.Levels.Exists(level => level.Rewards.Count > 0);

    public static List<ActivityRule> ReadAll(GameTables tables)
    {
        var texts = new ActivityTexts(tables);
        ILookup<long, (ActivityLevel Level, GoalKind Goal)> levels = tables
            .Read(
                "SelectActivityLevels",
                row =>
                {
                    var level = new ActivityLevel
                    {
                        ActivityId = row.GetInt("activity_id"),
                        Level = row.GetInt("level"),
                        LevelName = texts[row.GetString("name")],
                        LevelDetail = texts[row.GetString("detail")],
                        TargetValue = row.GetInt("value"),
                    };
                    level.Target.Add(row.GetInt("target"));
                    level.Rewards.AddRange(tables.Catalogue.ParseRewards(row.GetString("rewards") ?? "").Values);
                    return (Level: level, Goal: (GoalKind)row.GetInt("goal"));
                }
            )
            .ToLookup(entry => entry.Level.ActivityId);
        return tables.Read("SelectActivities", row => Read(row, texts, [.. levels[row.GetInt("id")]]));
    }

    /// <summary>Sets the dates to those of the period that runs now, or did last.</summary>
    /// <returns>When the next one begins.</returns>
    public DateTime SetDates(ZonedClock clock)
    {
        if (_recurs is not { } recurs)
            return DateTime.MaxValue;
        // An event that is still to begin for the first time has its first dates already.
        Period period = recurs[Math.Max(1, recurs.At(clock.Now).Number)],
            next = recurs[period.Number + 1];
        Activity.BeginTime = Activity.ShowTime = clock.UnixTimestamp(period.Begin);
        Activity.EndTime = clock.UnixTimestamp(period.End) - Activity.BeginTime;
        NextBeginAt = clock.UnixTimestamp(next.Begin);
        Activity.RewardTime = Math.Min(Activity.EndTime + (long)_grace.TotalMilliseconds, NextBeginAt - Activity.BeginTime - 1);
        return next.Begin;
    }

    private static ActivityRule Read(IRow row, ActivityTexts texts, List<(ActivityLevel Level, GoalKind Goal)> levels)
    {
        long begin = row.GetInt("begin_time"),
            duration = Util.ParseDuration(row.GetString("duration") ?? ""),
            grace = Util.ParseDuration(row.GetString("grace") ?? "");
        ActivityShowTemplate template = Enum.Parse<ActivityShowTemplate>(row.GetString("template")!);
        long cardTime = template == ActivityShowTemplate.WeekCardTemplate ? duration : 0;
        duration -= cardTime;
        var activity = new Activity
        {
            Id = row.GetInt("id"),
            Type = row.GetInt("type"),
            TabId = row.GetInt("tab_id"),
            ShowOrder = row.GetInt("id"),
            Name = texts[row.GetString("name")],
            Title = texts.TitleOf(row.GetString("name"), row.GetString("detail")),
            Detail = texts[row.GetString("detail")],
            PicUrl = row.GetString("picture"),
            Link = row.GetString("link"),
            ParentLink = row.GetString("link"),
            ShowTime = begin,
            BeginTime = begin,
            EndTime = duration,
            RewardTime = duration == 0 ? 0 : duration + grace,
            ShowTemplate = template,
            BindShow = -1,
            Kind = row.GetString("kind") is { Length: > 0 } kind ? new JsonObject { [kind] = true }.ToJsonString() : "",
        };
        activity.Levels.AddRange(levels.Select(entry => entry.Level));
        if (levels.Count == 0)
        {
            var only = new ActivityLevel
            {
                ActivityId = activity.Id,
                Level = 1,
                TargetValue = row.GetInt("value"),
            };
            only.Target.AddRange((Json.TryParse(row.GetString("target")) as JsonArray ?? []).Select(target => (long)target!));
            activity.Levels.Add(only);
        }
        return new ActivityRule
        {
            Activity = activity,
            Goals = levels.Where(entry => entry.Goal != 0).ToDictionary(entry => entry.Level.Level, entry => entry.Goal),
            Item = row.GetInt("item_id"),
            CardTime = cardTime,
            _recurs = row.GetString("recurs") is { Length: > 0 } recurs ? Recurrence.Parse(recurs) : null,
            _grace = TimeSpan.FromMilliseconds(grace),
        };
    }
}
