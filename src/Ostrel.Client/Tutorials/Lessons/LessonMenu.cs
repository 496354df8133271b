using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <summary>Holds the lesson still, and offers to start it anew or to leave it.</summary>
public sealed class LessonMenu : Component
{
    public void OnContinueButtonClicked() => Node.Destroy();

    public void OnRestartButtonClicked() => Lesson.Current?.Restart();

    public void OnSkipButtonClick() => Lesson.Current?.Leave();

    public void OnSettingsButtonClicked() => UiRoot.Open<Widget>("SettingPanel");

    protected override void OnCreated() => BattleManager.Current.Pause(this);

    protected override void OnDestroyed() => BattleManager.Instance?.Resume(this);
}
