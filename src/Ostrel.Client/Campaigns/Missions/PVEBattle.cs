using System.Text.Json.Nodes;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>A campaign battle that is run by its script.</summary>
public sealed class PVEBattle : Mission
{
    /// <summary>Fired before any ship exists.</summary>
    public const string PVEInitScene = "init_scene";

    /// <summary>Fired after the first opening line.</summary>
    public const string PVEStartTrigger = "game_start";

    /// <summary>As finish triggers these win and lose the battle.</summary>
    public const string PVEEndTrigger = CampaignBattleNodeData_t.VictoryTrigger,
        PVEFailedTrigger = "pve_failed";

    public PVEActionController ActionController { get; private set; } = null!;

    protected override void OnStarted()
    {
        ActionController = new PVEActionController(this, BattleData.BattleNodeData.Actions.Select(Read).OfType<PVEAction>());
        foreach (ActionCreateAIShips spawn in ActionController.AllActions.OfType<ActionCreateAIShips>())
            if (spawn.FinishTrigger.Length == 0)
                Fleet.SpecialEnmyShipsList.UnionWith(spawn.Wave?.BattleWaveShips.Select(static ship => ship.ShipId) ?? []);
        ActionController.CheckTrigger(PVEInitScene);
        Fleet.CreatePlayerShips();
        After(1, () => Open(() => ActionController.CheckTrigger(PVEStartTrigger)));
    }

    /// <summary>Actions come first: a survival that ends with the clock decides before the time limit does.</summary>
    protected override void OnFrame()
    {
        ActionController.Update();
        base.OnFrame();
    }

    protected override void CheckConditions()
    {
        base.CheckConditions();
        if (Conditions is [{ IsLeadTofailure: true } first, ..] && !first.GetState())
            GameOver(false, first.Failure);
    }

    private PVEAction? Read(JsonObject record)
    {
        try
        {
            return new PVEActionData(record).GetPveAction();
        }
        catch (FormatException e)
        {
            Log.Default.ErrorFormat("Battle {0} leaves out the action {1}: {2}", BattleData.BattleId, record.ToJsonString(), e.Message);
            return null;
        }
    }
}
