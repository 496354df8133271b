using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>
/// This part has the battles that the server starts and ends. It sends each of these pushes again until it is told that it came.
/// </remarks>
public sealed partial class ServicePushHandlers
{
    private void OnService_Game_Go(GameGo go) =>
        OnlineManager.ServiceConnection.RequestAsync(Commands.Game.AckGo, go.Channel?.ChannelId ?? 0);

    private void OnService_Game_Summarize(BattleSummarize summary)
    {
        var id = summary.BattleInstanceId;
        if (Player.ReadReportBattleIds.Add(id))
        {
            Player.WaitReportBattleIds.Remove(id);
            if (summary.Summarize is { } result && Player.GetShip(result.PlayerShipId) is { } ship)
                (ship.UnlockAt, ship.RepairGold) = (summary.EndAt, result.LackRepairGold);
        }
        OnlineManager.ServiceConnection.RequestAsync(Commands.Game.AckSummarize, id);
    }

    private void OnService_Game_Update(GameUpdate update) { }

    private void OnService_Game_MatchStatistics(BattleMatchStatistics statistics) { }
}
