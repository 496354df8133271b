using Keel;
using Ostrel.Client.Battle;
using static Ostrel.Client.Tutorials.BattleTutorial;

namespace Ostrel.Client.Tutorials;

/// <summary>The end of a lesson that was taken again: to the next chapter, or back to port.</summary>
public sealed class LessonEnd : Component
{
    public Label TitleContent = null!,
        NextChapterLabel = null!;
    public Node Next = null!,
        Cancel = null!;

    /// <summary>Stands in for both where there is no next chapter.</summary>
    public Node Close = null!;

    private TutorialChapter? _next;

    /// <param name="chapter">None for a lesson that has only one.</param>
    public void Show(TutorialChapter? chapter = null)
    {
        BattleManager.Current.IsBattleEnd = true;
        _next = chapter + 1 is { } next && Enum.IsDefined(next) ? next : null;
        Next.Active = Cancel.Active = NextChapterLabel.Node.Active = _next is not null;
        Close.Active = _next is null;
        TitleContent.Text = chapter is null
            ? Localized.Text("step_finish_title_tips")
            : Localized.Text("FinishCurrenChapter", Localized.Text($"{chapter}"));
        if (_next is not null)
            NextChapterLabel.Text = Localized.Text("GotoNextChapterTutorial", Localized.Text($"{_next}"));
    }

    public void GotoNextChapter()
    {
        if (_next is { } chapter)
            Start(chapter);
    }

    public void OnSkipButtonClick() => GameManager.ShareManager().ReturnToPort();
}
