/*
 * Runs the daily rebate on one RechargeRebate record per player. CountPayment adds up what was
 * paid, Draw sets a percentage, Lock keeps a good one, and Receive pays out and closes the day.
 * Each of them goes through Today, which first moves the record on to the current day, and Expire
 * calls it for players who don't come to the machine. The times written with each change are texts
 * made from the server's clock, and RebateDay tells from the record what belongs to which day.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;
using Ostrel.Server.Mail;
using Ostrel.Server.World;

namespace Ostrel.Server.Live;

/// <summary>
/// While a rebate machine is on, a player draws a percentage, and once a day gets that share of what he has paid for on that day.
/// </summary>
public sealed class RebateOffice(GameWorld world, ActivityOffice events) : IExpiringRewards
{
    private const int MostKept = 10;

    private long Crystal => world.Tables.ItemId("crystal");

    private string Now => Util.FullFormat(world.Clock.Now, ms: false);

    /// <summary>The player has paid for so many diamonds or crystals.</summary>
    public void CountPayment(Player player, long amount)
    {
        RechargeRebate rebate = Today(player);
        // Payments without a running machine, or after the day's rebate was collected, earn
        // nothing.
        if (MachineFor(player) is null || rebate.status == RechargeRebateStatus.Rewarded)
            return;
        // The sum is computed as a long and must fit the record's int; checked throws on overflow
        // instead of storing a wrong amount.
        rebate.recharge_diamond = checked((int)(rebate.recharge_diamond + amount));
        rebate.recharge_time = Now;
        player.Push(Commands.Player.RechargeRebateChanged, rebate);
    }

    public RechargeRebateResponse Draw(Player player)
    {
        RechargeRebate rebate = Open(player, out Activity machine);
        player.Items.Take(world.Tables.ItemId("draw_times"), 1, ItemChangedReason.DrawRechargeRebate, "rebate_no_draws");
        // The higher, the rarer.
        int[] percentages = [.. RebateRules.PercentagesOf(machine.ShowTemplate)];
        // The weight is one over the percentage: 10 weighs 0.1 and 50 weighs 0.02, so 10 comes
        // five times as often.
        rebate.draw_rebate = world.Random.Pick(percentages, percentage => 1.0 / percentage);
        (rebate.draw_time, rebate.status) = (Now, RechargeRebateStatus.Draw);
        return Reply(rebate);
    }

    /// <summary>Keeps the drawn percentage, whatever the next draws bring.</summary>
    public RechargeRebateResponse Lock(Player player)
    {
        RechargeRebate rebate = Open(player, out _);
        // Only a draw above the kept percentage can be locked; an equal one is refused too.
        if (rebate.draw_rebate <= rebate.lock_rebate)
            throw new Refusal("rebate_nothing_better");
        (rebate.lock_rebate, rebate.lock_time, rebate.status) = (rebate.draw_rebate, Now, RechargeRebateStatus.Lock);
        return Reply(rebate);
    }

    public RechargeRebateResponse Receive(Player player)
    {
        RechargeRebate rebate = Open(player, out _);
        // Computed after Open has brought the record up to date, so it concerns today's payments
        // only.
        long crystals = RebateDay.Of(rebate, world.Clock.Now).Due;
        if (crystals == 0)
            throw new Refusal("rebate_nothing_due");
        player.Items.Add(Crystal, crystals, ItemChangedReason.ReceiveRechargeRebate);
        // Names the better of the last draw and the kept one.
        TellAll(player, Math.Max(rebate.draw_rebate, rebate.lock_rebate), crystals);
        (rebate.receive_time, rebate.status) = (Now, RechargeRebateStatus.Rewarded);
        return Reply(rebate);
    }

    /// <summary>The line has no words, so it needs no translation.</summary>
    private static void TellAll(Player player, int percentage, long crystals)
    {
        string line = $"{player.Info.Name ?? ""}   {percentage}%   +{crystals}";
        List<string> lines = player.Shared<RebateNews>().Lines;
        lines.Add(line);
        // The list is shared by all players. One line is added per call, so dropping the oldest
        // one is enough to hold the limit.
        if (lines.Count > RebateRules.NewsShown)
            lines.RemoveAt(0);
        player.Transaction.PushAll(Commands.Player.NotifyRechargeRebaseMessage, line);
    }

    /// <summary>
    /// The roll-over itself sends what was left uncollected, so nothing else is needed here.
    /// </summary>
    void IExpiringRewards.Expire(Player player) => Today(player);

    private static RechargeRebateResponse Reply(RechargeRebate rebate) => new() { Success = true, Data = rebate };

    /// <summary>
    /// The first running event whose template has percentages; null when there is none. Whether an
    /// event runs can depend on when the player's account was created.
    /// </summary>
    private Activity? MachineFor(Player player) =>
        events.Events.Find(activity =>
            RebateRules.PercentagesOf(activity.ShowTemplate).Count > 0
            && EventOffers.IsRunning(activity, world.Clock.UnixNow, player.Info.CreatedAt)
        );

    /// <summary>
    /// What Draw, Lock and Receive share: refuses without a machine or after today's rebate was
    /// received, and otherwise returns today's record.
    /// </summary>
    private RechargeRebate Open(Player player, out Activity machine)
    {
        machine = MachineFor(player) ?? throw new Refusal("rebate_over");
        RechargeRebate rebate = Today(player);
        return rebate.status == RechargeRebateStatus.Rewarded ? throw new Refusal("rebate_received") : rebate;
    }

    /// <summary>The player's record, which begins anew each day. What he received on earlier days goes into its history.</summary>
    private RechargeRebate Today(Player player)
    {
        RechargeRebate rebate = player.Get<RechargeRebate>();
        var today = RebateDay.Of(rebate, world.Clock.Now);
        // Rewarded, but not today: the record still holds an earlier day's figures. They must be
        // remembered before the assignment below overwrites them.
        if (rebate.status == RechargeRebateStatus.Rewarded && !today.IsReceived)
            Remember(rebate);
        // With nothing paid today, the record may still hold an earlier day's rebate that was
        // never collected. It goes out by mail, and also has to be read before the figures are
        // replaced.
        if (today.Paid == 0 && RebateDay.LastOf(rebate) is { IsReceived: false, Due: > 0 } last)
            world.Post.SendUncollected(player, "mail_rebate", [new PlayerItem { Id = Crystal, Value = last.Due }]);
        // A draw or a receipt of today keeps its status; otherwise the day starts afresh.
        if (today is { Drawn: 0, IsReceived: false })
            rebate.status = RechargeRebateStatus.Init;
        (rebate.draw_rebate, rebate.lock_rebate, rebate.recharge_diamond) = (today.Drawn, today.Kept, (int)today.Paid);
        return rebate;
    }

    private static void Remember(RechargeRebate rebate)
    {
        // A history that doesn't parse to a JSON array is replaced by an empty one.
        JsonArray history = Json.TryParse(rebate.history) as JsonArray ?? [];
        history.Add(
            new JsonObject
            {
                ["recharge_diamond"] = rebate.recharge_diamond,
                ["lock_rebate"] = rebate.lock_rebate,
                ["draw_rebate"] = rebate.draw_rebate,
                ["receive_time"] = rebate.receive_time,
            }
        );
        // New entries go to the end, so the oldest are dropped from the front.
        while (history.Count > MostKept)
            history.RemoveAt(0);
        rebate.history = history.ToJsonString();
    }
}
