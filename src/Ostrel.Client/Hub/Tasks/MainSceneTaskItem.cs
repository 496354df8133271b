/*
 * Shows one task in the hub's tracker and acts on its button. MainSceneTaskPanel reuses these rows
 * and calls SetInfo at each refresh, which derives texts, colours and button from the task's
 * status. A click looks the task up again by the remembered id, then follows its link while it is
 * in progress or collects its reward once it is finished.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;

namespace Ostrel.Client.Hub;

/// <summary>A task of the tracker. Its button leads to where it is done, and then collects its reward.</summary>
public sealed class MainSceneTaskItem : Component
{
    /// <summary>
    /// Values of a task's link. The first hides the button while the task is in progress, and the
    /// other two turn it into the amber battle button.
    /// </summary>
    private const long NoLink = -1,
        RegularBattle = 11,
        LadderBattle = 12;

    public Label Title = null!,
        Detail = null!,
        StatusValue = null!,
        ButtonText = null!;
    public Button StatusButton = null!;
    public Sprite StarIcon = null!;
    public ProgressBar Bar = null!;

    /// <summary>Glows while the reward waits.</summary>
    public Node Light = null!;

    /// <summary>Of the progress while the task is done, when it can be collected, and afterwards.</summary>
    public Color Doing,
        Done,
        Collected;

    /// <summary>Of the text on an amber button.</summary>
    public Color OnAccent;

    /// <summary>
    /// Null until the first SetInfo. Holds the id and not the task, so that a click works with the
    /// task's present state.
    /// </summary>
    private (TaskAndReward Type, long Id)? _shown;

    public void SetInfo(TaskAndReward type, PlayerTask task)
    {
        // The fade runs only when the row changes to another task, not at its first filling or
        // when the same task merely progresses.
        if (_shown is { } before && before.Id != task.Id)
            Node.Get<TweenAlpha>()?.Restart();
        _shown = (type, task.Id);
        (Title.Key, Detail.Key) = (type.i18n_name, type.i18n_detail);
        StatusValue.Text = $"{task.CurrentVal} / {task.TargetVal}";
        // The cast comes before the division; with whole numbers, 3 of 4 would give 0 instead of
        // 0.75.
        Bar.Value = (float)task.CurrentVal / task.TargetVal;

        // The "or" belongs to the pattern, so isDoing applies to both links: a finished battle
        // task gets the green button, not the amber one.
        bool isDoing = task.Status == TasksStaus.proceed,
            isBattle = isDoing && type.link is RegularBattle or LadderBattle;
        (StatusButton.NormalSprite, ButtonText.Key, Color color) = task.Status switch
        {
            TasksStaus.proceed when isBattle => ("YellowButtonNormal", "PVP_battle", Doing),
            TasksStaus.proceed => ("BlueButtonNormal", "Activity_Path", Doing),
            TasksStaus.finished => ("GreenButtonNormal", "receive", Done),
            _ => ("GreenButtonNormal", "End", Collected),
        };
        StatusValue.Color = Bar.Front!.Color = color;
        ButtonText.Color = isBattle ? OnAccent : Color.White;
        // A task with link -1 has no button at first, but gets one when it is finished, since the
        // reward is collected with it.
        StatusButton.Node.Active = !isDoing || type.link != NoLink;
        StatusButton.CanPress = task.Status != TasksStaus.rewarded;
        StarIcon.Name = isDoing ? "missionstar2" : "missionstar1";
        Light.Active = task.Status == TasksStaus.finished;
        Title.Alpha = Detail.Alpha = task.Status == TasksStaus.rewarded ? 0.5f : 1;
    }

    private void OnButtonClick()
    {
        // Does nothing before the first SetInfo, or if the player no longer has the task.
        if (_shown is not var (type, id) || UserData.Instance.GetTask(id) is not { } task)
            return;
        if (task.Status == TasksStaus.proceed)
            ItemManager.ChangeMenuByLink(type.link);
        else if (task.Status == TasksStaus.finished)
            TaskGoals.Collect(id, answered: static () => { });
    }
}
