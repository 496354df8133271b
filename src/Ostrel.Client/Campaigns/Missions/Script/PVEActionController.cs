/*
 * Runs a battle's script as a chain of triggers. An action moves from _waiting to _active when it
 * starts and to _finished when it succeeds; its finish trigger then goes back into CheckTrigger,
 * or ends the battle through Mission.GameOver. Triggers thus nest, and the lists can change while
 * one is being handled, so the loops go over copies.
 */
namespace Ostrel.Client.Campaigns;

/// <summary>Starts each action once, on the first of its triggers, and fires its finish trigger when it succeeds. It stops with the battle.</summary>
public sealed class PVEActionController
{
    private readonly List<PVEAction> _waiting,
        _active = [],
        _finished = [],
        _updating = [];

    public PVEActionController(Mission mission, IEnumerable<PVEAction> actions)
    {
        (Mission, AllActions) = (mission, [.. actions]);
        _waiting = [.. AllActions];
        _waiting.ForEach(action => action.Controller = this);
    }

    public Mission Mission { get; }

    public IReadOnlyList<PVEAction> AllActions { get; }

    public void CheckTrigger(string trigger)
    {
        // Endings come before starts, so an action that this trigger starts is not ended by it as
        // well.
        _active.FindAll(action => action.ActionData.EndTrigger == trigger).ForEach(static action => action.End());
        List<PVEAction> due = _waiting.FindAll(action => action.ActionData.StartTriggers.Contains(trigger));
        // Taken out before any of them starts. An action that finishes at once fires the next
        // trigger from inside the loop, and one with a delay may meet its trigger again while it
        // waits; neither may start twice.
        _waiting.RemoveAll(due.Contains);
        foreach (PVEAction action in due)
        {
            if (action.ActionData.Dealy == 0)
                Start(action);
            else
                Mission.After(action.ActionData.Dealy, () => Start(action));
        }
    }

    /// <summary>An action that starts meanwhile gets its first update in the next frame.</summary>
    public void Update()
    {
        _updating.Clear();
        _updating.AddRange(_active);
        // An earlier action in this frame may have ended the battle or a later action, so both are
        // checked before each update.
        foreach (PVEAction action in _updating)
            if (!Mission.IsGameOver && _active.Contains(action))
                action.Update();
    }

    public void FinishAction(PVEAction action, bool isSucess)
    {
        // An action that is no longer active has finished already, so its trigger is fired only
        // once. Without success it is removed and no trigger follows.
        if (!_active.Remove(action) || !isSucess)
            return;
        _finished.Add(action);
        if (action.FinishTrigger is PVEBattle.PVEEndTrigger or PVEBattle.PVEFailedTrigger)
            Mission.GameOver(action.FinishTrigger == PVEBattle.PVEEndTrigger);
        else
            CheckTrigger(action.FinishTrigger);
    }

    public bool IsSpecialActionFinished(PVEActionData.ActionType type) => _finished.Exists(action => action.ActionData.Type == type);

    private void Start(PVEAction action)
    {
        if (Mission.IsGameOver)
            return;
        // Added before StartAction, because FinishAction ignores an action that is not active and
        // some could finish while starting.
        _active.Add(action);
        action.StartAction();
    }
}
