using Orvanta.Common.proto;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Battle;

/// <summary>
/// Offers the way back into a running match to a player who reaches the hub with a new client: after a restart, or from another machine.
/// </summary>
public sealed class MatchRecall : Feature
{
    private static void Return(GameGo go, long shipId)
    {
        PVPBattleController.PVPMode = BattleModes.QueueOf(go.Channel!.GameMode ?? "") ?? PVPBattleController.Mode.Regular;
        // The server knows that he means this match, and sends it again.
        GameUtil.EquipShip(shipId, static () => BattleEntry.Load(BattleEntry.QueueScene));
    }

    private void OnService_Game_Go(GameGo go)
    {
        if (
            SceneLoader.loadedSceneName == SceneLoader.Main
            && go.MatchedPlayers.Find(static player => player.Id == UserData.Instance.Info?.Id)?.BattlePlayerShip?.PlayerShip is { } ship
        )
            PromptQueue
                .OfScene()
                .Add(() =>
                {
                    GameUtil.Alert("match_recall", () => Return(go, ship.Id));
                    return ConfirmPanel.current;
                });
    }
}
