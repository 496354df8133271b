using System.Security.Cryptography;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;
using Ostrel.Server.Store;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;
using static Orvanta.Common.proto.ActivityReward;

[assembly: MessageSavedAs(typeof(PlayerActivitys), "PlayerActivitys")]

namespace Ostrel.Server.Live;

/// <summary>
/// The server's events: when they run, how far players have come in them, and what they pay. Clients get all of them, and
/// work out themselves which are on.
/// </summary>
public sealed partial class ActivityOffice(GameWorld world) : IGoalCounter
{
    /// <summary>Milliseconds.</summary>
    private const long LongestWay = 10_000;

    private readonly List<ActivityRule> _rules = ActivityRule.ReadAll(world.Tables);
    private readonly ActivityConfig _config = new();

    /// <summary>When the dates were set, and until when they hold.</summary>
    private DateTime _datesSetAt,
        _nextPeriodAt;

    /// <summary>All events, running or not.</summary>
    public List<Activity> Events => Config.Activitys;

    private ActivityConfig Config
    {
        get
        {
            DateTime now = world.Clock.Now;
            if (now >= _nextPeriodAt || now < _datesSetAt)
            {
                (_datesSetAt, _nextPeriodAt) = (now, _rules.Min(rule => rule.SetDates(world.Clock)));
                _config.Activitys.Clear();
                _config.Activitys.AddRange(_rules.Select(rule => rule.Activity));
                _config.Version = "";
                _config.Version = Convert.ToHexString(SHA256.HashData(_config.ToBytes()), 0, 8);
            }
            return _config;
        }
    }

    /// <summary>With the dates of the periods that run now.</summary>
    private List<ActivityRule> Rules
    {
        get
        {
            _ = Config;
            return _rules;
        }
    }

    private long Now => world.Clock.UnixNow;

    /// <summary>What is cheaper for a player now.</summary>
    public EventOffers OffersTo(Player player) => new(Events, Now, player.Info.CreatedAt);

    /// <summary>
    /// Now, and when the request may have left the client: an event can end in between. The better of both holds where a command has no
    /// room for the <see cref="Shop.AgreedPrice"/>.
    /// </summary>
    public EventOffers[] RecentOffersTo(Player player) =>
        [OffersTo(player), new EventOffers(Events, Now - LongestWay, player.Info.CreatedAt)];

    /// <summary>The player's progress, and all events unless the client has them already.</summary>
    public GetActivitysResponse Read(Player player, string? heldVersion)
    {
        // All events are too much to keep for each player, and can be read again.
        player.Transaction.KeepsReply = false;
        ActivityConfig all = Config;
        var reply = new GetActivitysResponse { Config = heldVersion == all.Version ? new ActivityConfig { Version = heldVersion } : all };
        foreach ((ActivityRule rule, PlayerActivity record) in Records(player))
        {
            // A player may have risen before the event began.
            foreach (ActivityLevel level in rule.Activity.Levels.Where(level => rule.Goals.GetValueOrDefault(level.Level) == GoalKind.Rank))
            {
                PlayerActivityLevel progress = ProgressOf(record, level);
                progress.Value = Math.Min(level.TargetValue, player.Items["rank"]);
                UpdateStatus(player, rule, level, progress);
            }
            reply.PlayerActivities.Add(record);
        }
        return reply;
    }

    public void Count(Player player, GoalKind goal, long amount, bool isTotal)
    {
        foreach ((ActivityRule rule, PlayerActivity record) in Records(player))
        {
            if (
                !EventOffers.IsRunning(rule.Activity, Now, player.Info.CreatedAt) || (rule.CardTime > 0 && record.NextResetTimestamp <= Now)
            )
                continue;
            foreach (ActivityLevel level in rule.Activity.Levels.Where(level => rule.Goals.GetValueOrDefault(level.Level) == goal))
            {
                PlayerActivityLevel progress = ProgressOf(record, level);
                if (progress.Status != StatusType.Progress || progress.Value >= level.TargetValue)
                    continue;
                progress.Value = Math.Min(level.TargetValue, isTotal ? Math.Max(progress.Value, amount) : progress.Value + amount);
                UpdateStatus(player, rule, level, progress);
                Push(player, record, progress);
            }
        }
    }

    /// <summary>The player has got an item. Some of them admit him to an event.</summary>
    public void OnItemGranted(Player player, Item item, long count)
    {
        foreach (ActivityRule rule in Rules.Where(rule => rule.Item == item.Id))
        {
            PlayerActivity record = RecordOf(player, rule);
            if (rule.CardTime > 0)
                BeginAnew(player, rule, record, cards: count);
            foreach (ActivityLevel level in rule.Activity.Levels)
            {
                PlayerActivityLevel progress = ProgressOf(record, level);
                if (rule.IsCard)
                    Extend(progress, days: level.TargetValue * count);
                else
                    UpdateStatus(player, rule, level, progress);
                Push(player, record, progress);
            }
        }
    }

    /// <summary>Takes one of the battles that an event gives on top of a day's energy, if there is one left.</summary>
    public bool TrySpendEnergy(Player player)
    {
        foreach (
            (ActivityRule rule, PlayerActivity record) in Records(player)
                .Where(joined => joined.Rule.Activity.Type == EventOffers.EnergyType)
        )
        {
            ActivityLevel level = rule.Activity.Levels[0];
            PlayerActivityLevel used = ProgressOf(record, level);
            if (!EventOffers.IsRunning(rule.Activity, Now, player.Info.CreatedAt) || used.Value >= level.TargetValue)
                continue;
            used.Value++;
            Push(player, record, used);
            return true;
        }
        return false;
    }

    /// <summary>Takes the percentage of a good's diamonds that an order brings.</summary>
    public long TakeTopUp(Player player, long goodId, long orderedAt)
    {
        var offers = new EventOffers(Events, orderedAt, player.Info.CreatedAt);
        if (offers.TopUpOf(goodId, level => Joined(level).Progress.Status == StatusType.Finish) is not { } level)
            return 100;
        (PlayerActivity record, PlayerActivityLevel progress) = Joined(level);
        progress.Status = StatusType.Finish;
        Push(player, record, progress);
        return level.Target[0];

        (PlayerActivity Record, PlayerActivityLevel Progress) Joined(ActivityLevel level)
        {
            PlayerActivity record = RecordOf(player, Rules.Find(rule => rule.Activity.Id == level.ActivityId)!);
            return (record, ProgressOf(record, level));
        }
    }

    /// <exception cref="Refusal">There is nothing to collect, or not any more.</exception>
    public ActivityReward Reward(Player player, long activityId, long levelNumber)
    {
        if (Rules.Find(rule => rule.Activity.Id == activityId) is not { HasRewards: true } rule)
            throw new Refusal(nameof(ActivityRewardError.InvalidId));
        if (rule.Activity.Levels.Find(level => level.Level == levelNumber) is not { } level)
            throw new Refusal(nameof(ActivityRewardError.InvalidRewardLevel));
        PlayerActivity record = RecordOf(player, rule);
        PlayerActivityLevel progress = ProgressOf(record, level);
        if (rule.IsCard)
        {
            if (progress.Data is not [var end, var paid, ..] || end < Now)
                throw new Refusal(nameof(ActivityRewardError.NotFinish));
            if (world.Calendar.IsSameDate(paid))
                throw new Refusal(nameof(ActivityRewardError.AlreadyRewarded));
            progress.Data[1] = Now;
        }
        else
        {
            if (!IsOnShow(rule.Activity, player))
                throw new Refusal(nameof(ActivityRewardError.NotInRewardTime));
            if (progress.Status == StatusType.HasRewared)
                throw new Refusal(nameof(ActivityRewardError.AlreadyRewarded));
            if (progress.Status != StatusType.CanRewared)
                throw new Refusal(nameof(ActivityRewardError.NotFinish));
            progress.Status = StatusType.HasRewared;
            // What comes only once in a player's life makes room when it is done.
            if (
                rule is { Recurs: false, CardTime: 0 }
                && rule.Activity.Levels.TrueForAll(each => ProgressOf(record, each).Status == StatusType.HasRewared)
            )
                record.Status = StatusType.End;
        }
        var reply = new ActivityReward { ActivityId = activityId, ActivityLevel = levelNumber };
        reply.Items.AddRange(world.Grants.Give(player, level.Rewards, ItemChangedReason.ReasonActivityReward));
        return reply;
    }

    private IEnumerable<(ActivityRule Rule, PlayerActivity Record)> Records(Player player) =>
        Rules
            .Where(rule => rule.HasProgress && (rule.Item != 0 || IsOnShow(rule.Activity, player)))
            .Select(rule => (rule, RecordOf(player, rule)));

    private bool IsOnShow(Activity activity, Player player)
    {
        long shown = Now - EventOffers.BeginOf(activity, player.Info.CreatedAt);
        return shown >= 0 && (activity.RewardTime == 0 || shown <= activity.RewardTime);
    }

    /// <summary>The record is of another period than the current one: mostly of one before, but a clock that was ahead may be set right.</summary>
    private static bool IsOld(ActivityRule rule, PlayerActivity record) =>
        rule.Recurs && (record.CreateAt < rule.Activity.BeginTime || record.CreateAt >= rule.NextBeginAt);

    /// <summary>How far the player is. Each period of an event begins at nothing.</summary>
    private PlayerActivity RecordOf(Player player, ActivityRule rule)
    {
        List<PlayerActivity> records = player.Get<PlayerActivitys>().Activities;
        PlayerActivity? record = records.Find(held => held.Id == rule.Activity.Id);
        if (record is not null && !IsOld(rule, record))
            return record;
        if (record is not null)
        {
            SendLeft(player, rule, record);
            records.Remove(record);
        }
        record = new PlayerActivity
        {
            Id = rule.Activity.Id,
            Status = StatusType.Progress,
            CreateAt = Now,
        };
        record.Levels.AddRange(rule.Activity.Levels.Select(static level => NewProgress(level)));
        records.Add(record);
        return record;
    }

    private void BeginAnew(Player player, ActivityRule rule, PlayerActivity record, long cards)
    {
        SendLeft(player, rule, record);
        record.Levels.Clear();
        record.NextResetTimestamp = Now + (rule.CardTime * cards);
    }

    private static PlayerActivityLevel ProgressOf(PlayerActivity record, ActivityLevel level)
    {
        if (record.Levels.Find(held => held.Level == level.Level) is { } known)
            return known;
        PlayerActivityLevel progress = NewProgress(level);
        record.Levels.Add(progress);
        return progress;
    }

    private static PlayerActivityLevel NewProgress(ActivityLevel level) => new() { Level = level.Level, Status = StatusType.Progress };

    private static void UpdateStatus(Player player, ActivityRule rule, ActivityLevel level, PlayerActivityLevel progress)
    {
        if (
            progress.Status == StatusType.Progress
            && rule.Goals.ContainsKey(level.Level)
            && progress.Value >= level.TargetValue
            && (rule.Item == 0 || player.Items.Count(rule.Item) > 0)
        )
            progress.Status = StatusType.CanRewared;
    }

    /// <summary>A card keeps when it ends, when it paid last, and until when missed days are paid.</summary>
    private void Extend(PlayerActivityLevel card, long days)
    {
        if (card.Data.Count == 0)
            card.Data.AddRange([0, 0, 0]);
        if (card.Data[0] < Now)
            (card.Data[0], card.Data[2]) = (Now, Now - Constants.DayMilliSeconds);
        card.Data[0] += days * Constants.DayMilliSeconds;
    }

    private static void Push(Player player, PlayerActivity record, PlayerActivityLevel progress) =>
        player.Collect(
            Commands.Player.ActivitiesChanged,
            news =>
            {
                if (news.changes.Find(change => change.ActivityId == record.Id) is not { } change)
                    news.changes.Add(
                        change = new ActivityChange
                        {
                            ActivityId = record.Id,
                            Status = record.Status,
                            NextResetTimestamp = record.NextResetTimestamp,
                        }
                    );
                if (!change.Levels.Contains(progress))
                    change.Levels.Add(progress);
            }
        );
}
