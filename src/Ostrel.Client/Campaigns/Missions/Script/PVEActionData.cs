/*
 * Turns one JSON record of a script into an action. The constructor reads the members that all
 * kinds share and keeps the parameters unread; GetPveAction then picks the class for the Type,
 * whose constructor reads them. Both throw a FormatException on a bad record, which PVEBattle logs
 * before it leaves the action out. PVEActionController later goes by the triggers and the delay
 * kept here.
 */
using System.Text.Json.Nodes;

namespace Ostrel.Client.Campaigns;

/// <summary>One record of a battle's script: what is done, on which triggers, and which trigger follows.</summary>
public sealed class PVEActionData
{
    /// <summary>
    /// Read only by the action that GetPveAction makes, as its form depends on the kind.
    /// </summary>
    private readonly ActionValue _data;

    /// <exception cref="FormatException">The record is malformed.</exception>
    public PVEActionData(JsonObject actionConfig)
    {
        ActionConfig = actionConfig;
        var record = new ActionValue(actionConfig, "the record");
        // A record without a type gets the first member of the enum, CreateAIShipsInPVE. An
        // unknown name throws.
        Type = record["Type"].Optional?.Member<ActionType>() ?? default;
        // With 0 the controller starts the action within the trigger itself, not through
        // Mission.After.
        Dealy = record["Dealy"].Optional?.Number ?? 0;
        // Has to be a list, even for a single trigger. Without one the list is empty and no
        // trigger starts the action.
        StartTriggers = record["StartTriggers"].OptionalList(static trigger => trigger.Text);
        // Empty has a meaning for spawned waves: PVEBattle makes their ships special, and the wave
        // does not finish by being sunk.
        FinishTrigger = record["FinishTrigger"].Optional?.Text ?? "";
        // Stays null when missing, which equals no trigger, so the action is not ended early.
        EndTrigger = record["EndTrigger"].Optional?.Text;
        // If it is missing, this throws nothing yet; the error comes when an action reads a
        // parameter it needs.
        _data = record["ActionData"];
    }

    /// <summary>The names stand in the battle table.</summary>
    public enum ActionType
    {
        /// <summary>
        /// Scripts are matched against these names letter by letter, so a changed spelling makes
        /// their records fail. The first place also matters, as it is the default.
        /// </summary>
        CreateAIShipsInPVE,
        StoryDialog,
        CameraMovie,
        MoveCamera,
        MovePath,
        StartSurvivalMode,
        AddTriggerArea,
        AddDelayTrigger,
        AddTrap,
        EnableObject,
        AddBuff,
        RemoveBuff,
        KillTargetEnmyShip,
        AIShipMoveToPoint,
        StopAllAiMove,
        EnmyShipBloodTrgger,
        MessageBox,
        Task,
        Teleport,
        StopAllAiFire,
    }

    public JsonObject ActionConfig { get; }

    public ActionType Type { get; }

    /// <summary>Seconds from the trigger to the start.</summary>
    public float Dealy { get; }

    public IReadOnlyList<string> StartTriggers { get; }

    public string FinishTrigger { get; }

    /// <summary>Finishes the action before its time.</summary>
    public string? EndTrigger { get; }

    /// <exception cref="FormatException">The parameters do not fit the kind.</exception>
    public PVEAction GetPveAction()
    {
        // The last arm stands for StopAllAiFire, the one kind not listed above it. A new kind
        // needs an arm of its own, or it would silently become that action.
        PVEAction action = Type switch
        {
            ActionType.CreateAIShipsInPVE => new ActionCreateAIShips(_data),
            ActionType.StoryDialog => new ActionDialog(_data),
            ActionType.CameraMovie => new ActionCameraMovie(_data),
            ActionType.MoveCamera => new ActionCameraMove(_data),
            ActionType.MovePath => new ActionCameraMovePath(_data),
            ActionType.StartSurvivalMode => new ActionStartSurvivalMode(_data),
            ActionType.AddTriggerArea => new ActionMoveToArea(_data),
            ActionType.AddDelayTrigger => new ActionDelayTrigger(_data),
            ActionType.AddTrap => new ActionAddTrap(_data),
            ActionType.EnableObject => new ActionEnableObject(_data),
            ActionType.AddBuff => new ActionAddBuffToShip(_data),
            ActionType.RemoveBuff => new ActionRemoveBuff(_data),
            ActionType.KillTargetEnmyShip => new ActionKillTargetEnmyShip(_data),
            ActionType.AIShipMoveToPoint => new ActionShipMoveToPoint(_data),
            ActionType.StopAllAiMove => new ActionStopAllAiMove(_data),
            ActionType.EnmyShipBloodTrgger => new ActionEnmyShipBloodTrigger(_data),
            ActionType.MessageBox => new ActionMessageBox(_data),
            ActionType.Task => new ActionTask(),
            ActionType.Teleport => new ActionTeleportShip(_data),
            _ => new ActionStopAllAiFire(_data),
        };
        // Set only after construction, so an action's constructor can't use ActionData or
        // FinishTrigger and has to work from the parameters it is given.
        action.ActionData = this;
        return action;
    }
}
