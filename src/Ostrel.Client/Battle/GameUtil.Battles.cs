using System.Text.Json.Nodes;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Seasons;

namespace Ostrel.Client;

/// <remarks>Lookups and checks around battles.</remarks>
public static partial class GameUtil
{
    /// <summary>The scene is a battle's map.</summary>
    public static bool IsCurrentGameBattleScene() =>
        GameTables.Rows("SelectBattleFieldRange").Any(row => row.GetString("keyname") == SceneLoader.loadedSceneName);

    public static GameShip? FindShipWithPlayerId(long playerId) => BattleManager.Instance?.GetGameShip(playerId);

    /// <summary>The network id of a target; 0 if it has none.</summary>
    public static uint GetTargetID(Node? target) => target.Exists() ? target.Get<HWObject>()?.uid ?? 0 : 0;

    public static Node? FindTargetById(uint id) => HWObject.Find(id)?.Node;

    public static GameShip? GetMinDurabilityRateGameShip(IEnumerable<GameShip>? targets) =>
        targets?.MinBy(static ship => ship.DurabilityRate);

    /// <summary>How high above the water line a ship's lookout stands.</summary>
    public static float GetShipPivotHeight(GameShip ship) => ship.ShipLength * 0.1f + 2;

    /// <summary>In how many of a hundred cases a robot of one class of ships goes for one of another.</summary>
    public static int GetPvpAISelectTargetPorbability(string cShipType, string tShipType)
    {
        string option = ClientConfig.GetValue("pvp_ai_target_select_probability") ?? "";
        if (option.Length > 0 && Json.Parse(option)?[cShipType]?[tShipType] is JsonValue part)
            return (int)((float)(double)part * 100);
        Log.Default.Error($"Load AI target select probability null : {cShipType}  {tShipType}");
        return 0;
    }

    /// <summary>Whether the player's league refuses his current ship; if it does, a message says so.</summary>
    public static bool RejectedCurrentPlayershipRanking()
    {
        if (RankManager.Instance.IsPlayerShipLevelInTheRange())
            return false;
        Infor("RankingShipLevelTips");
        return true;
    }
}
