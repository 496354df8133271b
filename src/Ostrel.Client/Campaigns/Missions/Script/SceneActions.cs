using System.Numerics;
using Keel;

namespace Ostrel.Client.Campaigns;

/// <summary>Shows a line of the story, and finishes when it closes.</summary>
internal class ActionDialog(ActionValue data) : PVEAction
{
    private readonly long _lineId = data.Id;

    public override void StartAction()
    {
        if (StoryLines.GetDialogDataById(_lineId) is { } line)
            Show(line);
    }

    protected virtual void Show(DialogData line) => Mission.Screen.Story.ShowStoryDialog(line, Finish);
}

/// <summary>Shows a line in a box that the player must confirm. The time waits for him.</summary>
internal sealed class ActionMessageBox(ActionValue data) : ActionDialog(data)
{
    protected override void Show(DialogData line)
    {
        Mission.Battle.Pause(this);
        GameUtil.Alarm(line.Text, Confirm, noCloseBg: true);
    }

    private void Confirm()
    {
        Mission.Battle.Resume(this);
        Finish();
    }
}

/// <summary>Stops the time and presents the star conditions.</summary>
internal sealed class ActionTask : PVEAction
{
    public override void StartAction() => Mission.Screen.ConditionPanel.ShowTask(Finish);
}

internal sealed class ActionAddTrap(ActionValue data) : PVEAction
{
    private readonly Vector3[] _places = data["postions"].List(static place => place.Place);
    private readonly float _damage = data["damage"].Number;

    public override void StartAction() => Mission.Fleet.LayMines(_places, _damage);
}

/// <summary>Switches on the children of a node of the scene.</summary>
internal sealed class ActionEnableObject(ActionValue data) : PVEAction
{
    private readonly string _name = data.Text;

    public override void StartAction()
    {
        if (Mission.Engine.Scenes.Find(_name) is { ActiveInTree: true } parent)
            foreach (Node child in parent.Children)
                child.Active = true;
    }
}
