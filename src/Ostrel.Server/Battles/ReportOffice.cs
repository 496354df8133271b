/*
 * Stores each battle result, encoded, in the player's own BattleReports and pushes it to his
 * client at once. Repeat pushes again whatever Acknowledge has not yet marked as delivered, while
 * Find and List decode the stored bytes for later reading. Confirmed reports stay in the list and
 * leave it only when newer ones push them out.
 */
using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>Keeps the results of battles, and sends them until the player's client has confirmed them.</summary>
public sealed class ReportOffice
{
    private const int MostKept = 30;

    /// <summary>A battle of the player has ended.</summary>
    public void Add(Player player, BattleSummarize result)
    {
        List<BattleReports.Report> reports = player.Get<BattleReports>().Reports;
        reports.Add(new BattleReports.Report { Battle = result.BattleInstanceId, Result = result.ToBytes() });
        // Each call adds one report, so removing one is enough to hold the limit: the 31st pushes
        // out the first, confirmed or not.
        if (reports.Count > MostKept)
            reports.RemoveAt(0);
        player.Push(Commands.Game.Summarize, result);
    }

    /// <summary>Sends again what the client has not confirmed yet.</summary>
    /// <param name="battle">0 for all battles.</param>
    /// <returns>Whether there was anything.</returns>
    public bool Repeat(Player player, long battle)
    {
        List<BattleReports.Report> undelivered = player
            .Get<BattleReports>()
            .Reports.FindAll(report => !report.IsDelivered && (battle == 0 || report.Battle == battle));
        // Pushing does not mark a report as delivered; only Acknowledge does, so a further call
        // sends the same reports again.
        foreach (BattleReports.Report report in undelivered)
            player.Push(Commands.Game.Summarize, WireMessage.Decode<BattleSummarize>(report.Result));
        return undelivered.Count > 0;
    }

    /// <summary>
    /// Harmless when repeated, and an unknown battle changes nothing.
    /// </summary>
    public void Acknowledge(Player player, long battle)
    {
        foreach (BattleReports.Report report in player.Get<BattleReports>().Reports.Where(report => report.Battle == battle))
            report.IsDelivered = true;
    }

    /// <summary>
    /// A battle that is unknown or already pushed out of the list gives an empty summary, not null.
    /// </summary>
    public BattleSummarize Find(Player player, long battle) =>
        player.Get<BattleReports>().Reports.Find(report => report.Battle == battle) is { } report
            ? WireMessage.Decode<BattleSummarize>(report.Result)
            : new BattleSummarize();

    /// <summary>The last battles, the oldest first.</summary>
    public PlayerBasicSummarizes List(Player player)
    {
        var list = new PlayerBasicSummarizes();
        list.Summarizes.AddRange(
            player.Get<BattleReports>().Reports.Select(report => Short(player, WireMessage.Decode<BattleSummarize>(report.Result)))
        );
        return list;
    }

    /// <summary>
    /// Needs a result whose Summarize is set. Rewards may be missing and then count as none, and a
    /// player without a line in the brief summary gets score 0.
    /// </summary>
    private static BasicSummarize Short(Player player, BattleSummarize result) =>
        new()
        {
            BattleInstanceId = result.BattleInstanceId,
            BattleId = result.BattleId,
            Mode = result.Mode,
            StartAt = result.StartAt,
            EndAt = result.EndAt,
            Result = result.Summarize!.Result,
            PlayerShipId = result.Summarize.PlayerShipId,
            ShipExperience = result.Summarize.Rewards?.ShipExperience ?? 0,
            Rewards = ItemsOf(result.Summarize.Rewards),
            Sinks = result.Summarize.Sinks,
            Score = result.BriefSummrizes.Find(line => line.PlayerId == player.Id)?.Score ?? 0,
        };

    private static PlayerItems ItemsOf(PlayerSummarizeRewards? rewards)
    {
        var items = new PlayerItems();
        items.Items.AddRange(rewards?.Items ?? []);
        return items;
    }
}
