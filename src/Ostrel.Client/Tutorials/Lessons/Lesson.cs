using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tutorials;

/// <param name="Name">The key of its title.</param>
/// <param name="Script">Ends when the player has done what the step asks. What it must undo stands in a <c>finally</c>.</param>
public sealed record LessonStep([property: NameOf("text")] string Name, Func<IEnumerable<Wait>> Script);

/// <summary>
/// A scripted battle that teaches the controls of a ship. Its steps run one after another, on the ordinary battle screen and with the
/// ordinary ships.
/// </summary>
public abstract partial class Lesson : Component
{
    private const double PraiseSeconds = 1.4,
        RepairSeconds = 0.5;

    public static Lesson? Current => Engine.Current.Singles.Get<LessonScreen>()?.Node.Get<Lesson>();

    public LessonScreen Screen => field ??= Node.Need<LessonScreen>();

    public BattleManager Battle { get; private set; } = null!;

    /// <summary>Counts from 0; the number of steps when all are done.</summary>
    public int StepIndex { get; private set; }

    /// <summary>The key name of the ship that the player gets.</summary>
    protected abstract string OwnShip { get; }

    /// <summary>The key of the lesson's name.</summary>
    [NameOf("text")]
    protected abstract string Title { get; }

    protected abstract IReadOnlyList<LessonStep> Steps { get; }

    protected GameScene Scene => GameScene.Instance!;

    /// <summary>The player's ship.</summary>
    protected GameShip Own => Battle.GetGameShip(Battle.LocalPlayerId)!;

    public abstract void Restart();

    /// <summary>Ends the lesson before its end.</summary>
    public virtual void Leave() => ReturnToPort();

    protected override void OnCreated()
    {
        Battle = BattleManager.Current;
        // Friends see that he can't be invited now.
        UserData.Instance.SendEnterSceneToServer(SceneId.GameScene);
        SoundScene sounds = Scope.Program.Get<SoundScene>();
        sounds.IsTutorialBattle = true;
        AtEnd(() => sounds.IsTutorialBattle = false);
        this.Observe(Battle.ShipSunk, OnShipSunk);
    }

    protected override void OnStarted()
    {
        CreateBattleTutorialPlayerShip();
        // They would come up below the words of the teacher.
        Scene.InfoLines.Child("Lines")!.Active = false;
        Schedule(Repair, after: RepairSeconds, every: RepairSeconds);
        Run(Play());
    }

    /// <summary>What comes before the first step, such as a film.</summary>
    protected virtual IEnumerable<Wait> Open() => [];

    /// <summary>Runs when the last step is done.</summary>
    protected abstract void Finish();

    protected void ReturnToPort()
    {
        Battle.IsBattleEnd = true;
        GameManager.ShareManager().ReturnToPort();
    }

    /// <summary>Runs the steps again from the first one, which may be those of another part by now.</summary>
    protected void StartTutorial()
    {
        StopRoutines();
        Run(Play());
    }

    /// <summary>Shows the words, and a frame around the control that they are about.</summary>
    /// <param name="key">The action whose key stands in the words as "{0}".</param>
    protected void Say([NameOf("text")] string line, Node? control = null, KeyAction key = KeyAction.None)
    {
        Screen.Say(line, key);
        Screen.ButtonClickTip.Show(control?.Need<Widget>());
        GameSoundManager.Instance.playGuideSFX("GuideVoicePrompt");
    }

    private IEnumerable<Wait> Play()
    {
        StepIndex = 0;
        Screen.Title.Key = Title;
        yield return Wait.Until(() => GameShip.playerShip is not null && !MidScene.loadedMidScene);
        foreach (Wait wait in Open())
            yield return wait;
        IReadOnlyList<LessonStep> steps = Steps;
        Screen.ProgressBar.SetSteps(steps.Count);
        for (; StepIndex < steps.Count; StepIndex++)
        {
            Screen.ProgressBar.GotoStep(StepIndex);
            Screen.Title.Key = steps[StepIndex].Name;
            foreach (Wait wait in steps[StepIndex].Script())
                yield return wait;
            NotificationCenter.DefaultCenter.Announce(TutorialTopics.StepDone, Title, steps[StepIndex].Name);
            Screen.ButtonClickTip.Show(null);
            Screen.PointAt(null);
            Screen.ProgressBar.GotoStep(StepIndex + 1);
            Screen.FinishTip.Show();
            GameSoundManager.Instance.PlayUISFX("cue1");
            yield return Wait.Seconds(PraiseSeconds);
            GameSoundManager.Instance.PlayUISFX("cue2");
        }
        Finish();
    }

    /// <summary>Nothing that happens in a lesson sinks the player.</summary>
    private void Repair()
    {
        if (Own is { isSunk: false, ShipData: { } hull })
            hull.IncrDurability(hull.MaxDurability);
    }

    /// <summary>The player can't steer until the link is back.</summary>
    private void OnServiceDisconnect() => Battle.Pause(this);

    private void OnServiceConnect() => Battle.Resume(this);

    private void OnShipSunk(long playerId)
    {
        if (playerId == Battle.LocalPlayerId)
            GameUtil.Alarm("lesson_own_ship_sunk", Restart, noCloseBg: true);
    }
}
