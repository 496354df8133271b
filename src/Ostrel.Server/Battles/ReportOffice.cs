using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>Keeps the results of battles, and tells them until the player's client has them.</summary>
public sealed class ReportOffice
{
    private const int MostKept = 30;

    /// <summary>A battle of the player has ended.</summary>
    public void Add(Player player, BattleSummarize result)
    {
        List<BattleReports.Report> reports = player.Get<BattleReports>().Reports;
        reports.Add(new BattleReports.Report { Battle = result.BattleInstanceId, Result = result.ToBytes() });
        if (reports.Count > MostKept)
            reports.RemoveAt(0);
        player.Push(Commands.Game.Summarize, result);
    }

    /// <summary>Tells again what the client does not have yet.</summary>
    /// <param name="battle">0 for all battles.</param>
    public void Repeat(Player player, long battle)
    {
        foreach (
            BattleReports.Report report in player
                .Get<BattleReports>()
                .Reports.Where(report => !report.IsDelivered && (battle == 0 || report.Battle == battle))
        )
            player.Push(Commands.Game.Summarize, WireMessage.Decode<BattleSummarize>(report.Result));
    }

    public void Acknowledge(Player player, long battle)
    {
        foreach (BattleReports.Report report in player.Get<BattleReports>().Reports.Where(report => report.Battle == battle))
            report.IsDelivered = true;
    }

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
            Score = result.BriefSummrizes.Find(line => line.PlayerId == player.Id)?.Score ?? 0,
        };
}
