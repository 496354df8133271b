/*
 * Receives pushed summaries, acknowledges them and keeps each battle once. Keep then passes the
 * summary on to the controllers and managers that use it.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Battle;

/// <summary>Takes the summary of a match, wherever the player is. The server repeats the push until it is acknowledged.</summary>
public sealed class ResultsFeature : Feature
{
    private static void Keep(BattleSummarize summary, BattlePlayerSummarize own)
    {
        PVPBattleController.UpdateBattleSummarizeData(summary);
        UserData.Instance.GetShip(own.PlayerShipId)?.RepairGold = own.LackRepairGold;
        BattleSummarizeController.BattleSummarizeList.Add(summary);
        SimulationGameManager.Instance.CheckSummarzie(summary);
        // The summary is already in the list here, so CheckSummarize can find it. Elsewhere than
        // in the main menu it just stays there.
        if (MainUISwitchContrller.Instance is { IsMainSceneExist: true, CurrentMenu: MainUIMenu.Main })
        {
            BattleSummarizeController.CheckSummarize();
            SimulationGameManager.Instance.CheckToShowTotalSummarize();
        }
        GameStrategyManager.Instance.CheckGameStrategy(summary);
    }

    private void OnService_Game_Summarize(BattleSummarize summary)
    {
        long id = summary.BattleInstanceId;
        // Repeats are acknowledged too, before the test for duplicates, or the server would go on
        // sending them.
        OnlineManager.ServiceConnection.RequestAsync(Commands.Game.AckSummarize, id);
        UserData.Instance.WaitReportBattleIds.Remove(id);
        // Add is false for an id already read, which stops a repeat from being kept twice.
        if (UserData.Instance.ReadReportBattleIds.Add(id) && summary.Summarize is { } own)
            Keep(summary, own);
    }
}
