using System.Text.Json.Nodes;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Tests.Campaigns;

/// <summary>A campaign battle without window or server. Tests stop before its result would be sent.</summary>
public sealed class TestMission : IDisposable
{
    /// <param name="script">Records in JSON that replace the battle's own, with ' for quotes.</param>
    public TestMission(
        long battleId,
        string ship = "Erie",
        bool byRobot = false,
        int seed = 1,
        string? script = null,
        Action<PVEManager.PVEBattleData>? prepare = null
    )
    {
        CampaignBattleNodeData_t battle = PVEManager.Tables.Battle(battleId)!;
        PVEManager.PVEBattleData run = PVEManager.Instance.Prepare(
            script is null ? battle : WithScript(battle, script),
            TestGame.NewShip(TestGame.FirstShip, TestGame.TypeOf(ship))
        );
        prepare?.Invoke(run);
        BattleManager.Mode = BattleManager.BattleMode.PVE;
        BattleManager.IsAutoCombat = byRobot;
        Battle.Load(run.BattleSceneName, seed);
        Mission = Mission.Current!;
    }

    public TestBattle Battle { get; } = new();

    public Mission Mission { get; }

    public MissionScreen Screen => Mission.Screen;

    public bool IsWon => Mission.IsGameOver && Mission.BattleData.Result == PVEManager.BattleResult.BattleWin;

    /// <summary>Confirms what the battle asks, and sends the robot to the places that a player would be shown.</summary>
    public void PlayToTheEnd() =>
        Battle.PlayUntil(
            () =>
            {
                if (Screen.ConditionPanel.TaskView.Active)
                    Screen.ConditionPanel.OnBtnContinueGame();
                Screen.Node.Parent!.GetBelow<ConfirmPanel>()?.OkButton.Click();
                SailTo(Screen.Overlay.Markers.GetBelow<HudFollower>()?.Target);
                return Mission.IsGameOver;
            },
            seconds: 400
        );

    /// <param name="index">In the order of the mission file.</param>
    public GameShip? Ship(int index) =>
        Mission.Fleet.GetEnmyGameShip(Mission.BattleData.BattleNodeData.Ships.Min(ship => ship.ShipId) + index);

    public void Sink(GameShip ship) => Battle.Manager.OnPVEShipSunk(ship.playerId);

    public void Dispose() => Battle.Dispose();

    private static CampaignBattleNodeData_t WithScript(CampaignBattleNodeData_t battle, string script) =>
        new()
        {
            Id = battle.Id,
            LocationX = battle.LocationX,
            LocationZ = battle.LocationZ,
            Waves = battle.Waves,
            ConditionDatas = battle.ConditionDatas,
            UseNewPveBattle = true,
            Actions = [.. JsonNode.Parse($"[{script.Replace('\'', '"')}]")!.AsArray().Cast<JsonObject>()],
        };

    /// <summary>The robot keeps firing; only its course is overruled.</summary>
    private static void SailTo(Node? place)
    {
        if (place.Exists() && GameShip.playerShip is { } own)
            (own.Helm.TargetPosition, own.Helm.Stall) = (place.Position, AIMoveController.FullAhead);
    }
}
