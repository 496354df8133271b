using Orvanta.Common.proto;
using Ostrel.Server.Mail;
using Ostrel.Server.World;

namespace Ostrel.Server.Live;

/// <remarks>What players have earned in events and can no longer collect.</remarks>
public sealed partial class ActivityOffice : IExpiringRewards
{
    public void Expire(Player player)
    {
        List<PlayerActivity> records = player.Get<PlayerActivitys>().Activities;
        foreach (ActivityRule rule in Rules)
        {
            if (records.Find(held => held.Id == rule.Activity.Id) is not { } record)
                continue;
            if (rule.IsCard)
                SendMissedDays(player, rule, record);
            else if (IsOld(rule, record) || !IsOnShow(rule.Activity, player))
                SendLeft(player, rule, record);
        }
    }

    /// <summary>What the player has reached and not collected comes by mail.</summary>
    private void SendLeft(Player player, ActivityRule rule, PlayerActivity record)
    {
        List<ActivityLevel> left = rule.Activity.Levels.FindAll(level => ProgressOf(record, level).Status == StatusType.CanRewared);
        left.ForEach(level => ProgressOf(record, level).Status = StatusType.HasRewared);
        world.Post.SendUncollected(
            player,
            rule.CardTime > 0 ? "mail_orders" : "mail_event_rewards",
            left.SelectMany(level => level.Rewards)
        );
    }

    /// <summary>A card pays for each of its days, also for those on which the player did not come.</summary>
    private void SendMissedDays(Player player, ActivityRule rule, PlayerActivity record)
    {
        foreach (ActivityLevel level in rule.Activity.Levels)
        {
            if (ProgressOf(record, level).Data is not [var end, var paid, ..] card)
                continue;
            long yesterday = Now - Constants.DayMilliSeconds;
            // Earlier versions did not keep it.
            if (card.Count == 2)
                card.Add(yesterday);
            int missed = DayOf(Math.Min(yesterday, end)) - DayOf(Math.Max(paid, card[2]));
            card[2] = yesterday;
            world.Post.SendUncollected(
                player,
                "mail_card_rewards",
                Enumerable.Repeat(level.Rewards, Math.Max(0, missed)).SelectMany(day => day)
            );
        }

        int DayOf(long time) => DateOnly.FromDateTime(world.Clock.FromUnixTimestamp(time)).DayNumber;
    }
}
