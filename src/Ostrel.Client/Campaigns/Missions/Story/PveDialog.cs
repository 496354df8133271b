using System.Numerics;
using Keel;

namespace Ostrel.Client.Campaigns;

/// <summary>Shows one line of the story at a time, with its speaker: in a large box, or in the middle of a fight in a narrow one.</summary>
public sealed class PveDialog : Component
{
    private const double ShownSeconds = 3,
        ArmSeconds = 1,
        SecondsForALetter = 0.065;

    /// <summary>Each has a Portrait, a Speaker and Words.</summary>
    public Node StartDialog = null!,
        NpcDialog = null!;

    /// <summary>The words of the narrow box, and the part of it through which they are seen.</summary>
    public Label NpcDialogLabel = null!;
    public Widget ScrollView = null!;

    /// <summary>How fast words that do not fit are drawn through the narrow box, in units a second, and after how many seconds.</summary>
    public float Speed = 100,
        MinShowTime = 2;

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
        while (Line is not null)
            Complete();
        (Line, _callback) = (data, callback);
        Schedule(Complete, after: Math.Max(ShownSeconds, Localized.Text(data.Text).Length * SecondsForALetter));
        // In the middle of a fight a click is meant for the guns.
        bool isInFight = data.Type is StoryDialogType.wave_start or StoryDialogType.wave_end;
        Fill(isInFight ? NpcDialog : StartDialog, data);
        if (isInFight)
            Schedule(PlayTween, after: MinShowTime);
        else
            Schedule(Arm, after: ArmSeconds);
    }

    /// <summary>Takes the line away without calling back.</summary>
    public void Drop()
    {
        UnscheduleAll();
        (Line, _callback) = (null, null);
        StartDialog.Active = NpcDialog.Active = Touch.Active = TipLabel.Active = false;
    }

    private static void Fill(Node box, DialogData data)
    {
        box.Active = true;
        box.Part<Sprite>("Portrait").Name = $"speaker_{data.NpcName}";
        box.Part<Label>("Speaker").Key = $"speaker_{data.NpcName}";
        box.Part<Label>("Words").Key = data.Text;
    }

    /// <summary>Draws long words through the narrow box until their end is seen. The line stays for as long as that takes.</summary>
    private void PlayTween()
    {
        float hidden = NpcDialogLabel.Width - ScrollView.Width;
        if (hidden <= 0)
            return;
        NpcDialogLabel.Node.Need<TweenShift>().Go(new Vector2(-hidden, 0), hidden / Speed);
        Unschedule(Complete);
        Schedule(Complete, after: (hidden / Speed) + MinShowTime);
    }

    private void Arm() => Touch.Active = TipLabel.Active = true;

    private void Complete()
    {
        Action? callback = _callback;
        Drop();
        callback?.Invoke();
    }
}
