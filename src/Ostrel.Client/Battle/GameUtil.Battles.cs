using System.Text.Json.Nodes;
using Ostrel.Client.Hub;
using Ostrel.Client.Seasons;

namespace Ostrel.Client;

/// <remarks>This part answers questions about battles.</remarks>
public static partial class GameUtil
{
    /// <summary>The scene is a battle's map.</summary>
    public static bool IsCurrentGameBattleScene() =>
        DB.Get().Rows("SELECT keyname FROM battle_field_prototypes").Any(row => row.GetString("keyname") == SceneLoader.loadedSceneName);

    /// <summary>In how many of a hundred cases a robot of one class of ships goes for one of another.</summary>
    public static int GetPvpAISelectTargetPorbability(string cShipType, string tShipType)
    {
        string option = ClientConfig.GetValue("pvp_ai_target_select_probability") ?? "";
        if (option.Length > 0 && Json.Parse(option)?[cShipType]?[tShipType] is JsonValue part)
            return (int)((float)(double)part * 100);
        Log.Default.Error($"Load AI target select probability null : {cShipType}  {tShipType}");
        return 0;
    }

    /// <summary>Whether the player's league refuses his current ship; he is told if it does.</summary>
    public static bool RejectedCurrentPlayershipRanking()
    {
        if (RankManager.IsShipLevelInTheRange(MainSceneData.Instance.CurrentPlayerShip?.PiShipId ?? 0))
            return false;
        Infor("RankingShipLevelTips");
        return true;
    }
}
