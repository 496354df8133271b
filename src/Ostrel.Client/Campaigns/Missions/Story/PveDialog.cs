using Keel;

namespace Ostrel.Client.Campaigns;

/// <summary>Shows one line of the story at a time, with its speaker.</summary>
public sealed class PveDialog : Component
{
    private const double ShownSeconds = 3,
        ArmSeconds = 1,
        SecondsForALetter = 0.065;

    public Node StartDialog = null!;
    public Label StartDialogLabel = null!,
        Speaker = null!;
    public Sprite Portrait = null!;

    /// <summary>Covers the screen while a click may end the line.</summary>
    public Node Touch = null!,
        TipLabel = null!;

    private Action? _callback;

    /// <summary>Null while no line is shown.</summary>
    public DialogData? Line { get; private set; }

    /// <summary>A line that is still shown is completed first.</summary>
    /// <param name="callback">Runs once, when the line has been read.</param>
    public void ShowDialog(DialogData data, Action callback)
    {
        while (Line != null)
            Complete();
        (Line, _callback, StartDialog.Active) = (data, callback, true);
        (StartDialogLabel.Key, Speaker.Key, Portrait.Name) = (data.Text, $"speaker_{data.NpcName}", $"speaker_{data.NpcName}");
        Schedule(Complete, after: Math.Max(ShownSeconds, Localized.Text(data.Text).Length * SecondsForALetter));
        // In the middle of a fight a click is meant for the guns.
        if (data.Type is not (StoryDialogType.wave_start or StoryDialogType.wave_end))
            Schedule(Arm, after: ArmSeconds);
    }

    /// <summary>Takes the line away without calling back.</summary>
    public void Drop()
    {
        UnscheduleAll();
        (Line, _callback) = (null, null);
        StartDialog.Active = Touch.Active = TipLabel.Active = false;
    }

    private void Arm() => Touch.Active = TipLabel.Active = true;

    private void Complete()
    {
        Action? callback = _callback;
        Drop();
        callback?.Invoke();
    }
}
