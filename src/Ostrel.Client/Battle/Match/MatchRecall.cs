using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Battle;

/// <summary>
/// Leads from the hub into a match that the player does not wait for: at once from a fleet match's room, and after a question when he
/// has restarted his game, come from another machine, or left the queue a moment too late.
/// </summary>
public sealed class MatchRecall : Feature
{
    /// <summary>The match that the player is asked about; null for none.</summary>
    private GameGo? _asked;
    private ConfirmPanel? _question;

    private static void Enter(GameGo go, long shipId)
    {
        PVPBattleController.PVPMode = BattleModes.MatchOf(go.Channel!.GameMode ?? "");
        // The server knows that he means this match, and sends it again.
        GameUtil.EquipShip(shipId, static () => BattleEntry.Load(BattleEntry.QueueScene));
    }

    private void OnService_Game_Go(GameGo go)
    {
        _asked = null;
        if (SceneLoader.loadedSceneName == SceneLoader.Main)
            Recall(go);
        else if (Engine.Current.Singles.Get<BattleLoadingScene>() is null && BattleManager.Instance is null)
        {
            // He has left the queue a moment too late, and is on his way.
            _asked = go;
            MainScene.OnStart += () =>
            {
                if (_asked == go)
                    Recall(go);
            };
        }
    }

    private void Recall(GameGo go)
    {
        if (go.MatchedPlayers.Find(static player => player.Id == UserData.Instance.Info?.Id)?.BattlePlayerShip?.PlayerShip is not { } ship)
            return;
        if (Engine.Current.Singles.Get<FleetMatchPanel>() is { IsInRoom: true })
        {
            Enter(go, ship.Id);
            return;
        }
        _asked = go;
        PromptQueue
            .OfScene()
            .Add(() =>
            {
                if (_asked != go)
                    return null;
                GameUtil.Alert("match_recall", () => Enter(go, ship.Id));
                return _question = ConfirmPanel.current;
            });
    }

    /// <summary>Whoever says yes after the end would queue for another match.</summary>
    private void OnService_Game_ChannelShutdown(ProtoString reason)
    {
        _asked = null;
        if (_question.Exists())
            _question.Node.Destroy();
    }
}
