using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Tutorials;

/// <summary>
/// Leads players through the screens of the port, one control at a time. The guides are its nodes, the more urgent ones first. One starts
/// when its condition holds and its first control can be clicked.
/// </summary>
[Single(NewestWins = true)]
public sealed partial class GameGuideManager : Component
{
    private const double CheckSeconds = 0.5,
        LongestSearch = 8,
        LongestRefill = 1.5;

    /// <summary>The guides that are put off until the next login, and the save points of such lessons.</summary>
    private static readonly LoginValue<HashSet<string>?> s_later = new();

    public Node Guides = null!;
    public GuidePanel Panel = null!;

    /// <summary>How many errands lead from the port into its menus between two battles: nobody wants to be led for long.</summary>
    public int MostTours = 1;

    private int _tours;

    /// <summary>The player wants to look around by himself until his next battle.</summary>
    private bool _isQuiet;

    /// <summary>The first step of each guide, and all its save points as bits.</summary>
    private (GuideStep First, long SavePoints)[] _guides = [];
    private Widget? _control;
    private double _searchUntil;

    /// <summary>The control was there, and is gone: its list is being filled anew, or the player has left the screen.</summary>
    private bool _isLost;

    /// <summary>The step is done, and the server is being told.</summary>
    private bool _isFinishing;

    public static GameGuideManager? Instance => Engine.Current.Singles.Get<GameGuideManager>();

    /// <summary>A guide is on the screen.</summary>
    public static bool IsInGuide => GuideLayer.IsShown;

    public GuideStep? CurrentStep { get; private set; }

    /// <summary>A guide runs, or would start now.</summary>
    public bool IsFindGuide() => CurrentStep is not null || FindGuide() is not null;

    /// <summary>
    /// Starts the first guide whose moment has come, unless one runs. A lesson for a new class of ship comes first, advice after a lost
    /// battle last.
    /// </summary>
    public void CheckGuideStep()
    {
        // Meanwhile the player may have done it by himself, or chosen another ship.
        if (CurrentStep is { } step && !_isFinishing && !IsDue(step))
            ShowStep(null);
        // On a slow line the tasks come after the hub, and a reward that waits is more urgent than most guides.
        bool isKnown = UserData.Instance is { Info: not null, mTasks: not null };
        if (CurrentStep is not null || !isKnown || CheckCurrentShip())
            return;
        if (FindGuide() is { } first)
        {
            _tours += IsErrand(first) ? 1 : 0;
            ShowStep(first);
        }
        else
            GameStrategyManager.Instance.OnChangeGameStrategy();
    }

    /// <summary>Looks for the step's control, and shows it when it is there. With null the guide ends.</summary>
    public void ShowStep(GuideStep? step)
    {
        Forget();
        (CurrentStep, _isFinishing, _isLost) = (step, false, false);
        _searchUntil = Engine.Time.Now + LongestSearch;
        if (step is null)
            TipsHelper.Instance?.CheckUpdateRank(null);
    }

    /// <summary>The player wants to look around by himself first, unless only the way back was left.</summary>
    public void Postpone()
    {
        if (CurrentStep is { } step && step.Chain.Any(static left => left.SavePoint.Length > 0))
        {
            _isQuiet = true;
            PutOff(step.Node.Parent!.Name);
        }
        ShowStep(null);
    }

    protected override void OnStarted()
    {
        _guides =
        [
            .. Guides
                .Children.Select(static guide => guide.Children[0].Need<GuideStep>())
                .Select(static first => (first, first.Chain.Aggregate(0L, static (bits, step) => bits | BitOf(step.SavePoint)))),
        ];
        Schedule(CheckGuideStep, after: CheckSeconds, every: CheckSeconds);
        Schedule(KeepInView, after: CheckSeconds, every: CheckSeconds);
    }

    protected override void OnFrame()
    {
        if (CurrentStep is not { } step || _isFinishing)
            return;
        if (step.UntilPort && IsInPort)
            ShowStep(step.NextStep);
        else if (_control is null)
            Search(step);
        else if (!_control.Exists() || !_control.IsShown)
        {
            Forget();
            (_isLost, _searchUntil) = (true, Engine.Time.Now + LongestRefill);
        }
    }

    protected override void OnDestroyed() => Forget();

    private static bool IsInPort => MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.Main;

    /// <summary>In a menu that he has opened himself the player wants to know what it is for.</summary>
    private static bool IsErrand(GuideStep first) => first is { NextStep: not null, IsUrgent: false } && IsInPort;

    private static bool IsDue(GuideStep step) => step.Node.Get<GuideStepStartCondition>()?.CheckCondition() != false;

    private static long BitOf(string savePoint) => savePoint.Length > 0 && Find(savePoint) is { } point ? Bit(point.order) : 0;

    /// <summary>It costs next to nothing once the player has all guides behind him.</summary>
    private GuideStep? FindGuide()
    {
        if (_isQuiet)
            return null;
        long done = UserData.Instance.GetItem(Progress),
            rank = UserData.Instance.PlayerLevel;
        foreach ((GuideStep first, long savePoints) in _guides)
            if (
                (done & savePoints) == 0
                && rank >= first.RankLevel
                && rank <= first.LastRank
                && !IsPutOff(first.Node.Parent!.Name)
                && (_tours < MostTours || !IsErrand(first))
                && IsDue(first)
                && GuidePanel.CanClick(ControlPath.FindButton(first.ObjectPaths))
            )
                return first;
        return null;
    }

    private void Search(GuideStep step)
    {
        if (ControlPath.FindButton(step.ObjectPaths) is { } control)
        {
            _control = control;
            control.Node.Need<Button>().Clicked.Add(FinishCurrentStep);
            Panel.Show(control, step.Text, step.AtSide);
            GuideLayer.Step = Panel.Node;
            GameSoundManager.Instance.playGuideSFX("GuideVoicePrompt");
        }
        else if (Engine.Time.Now > _searchUntil)
        {
            if (!_isLost)
            {
                Log.Default.WarnFormat("The guide {0} ends: there is no {1}", step.Node.Parent!.Name, step.ObjectPaths);
                PutOff(step.Node.Parent!.Name);
            }
            ShowStep(null);
        }
    }

    private static void PutOff(string name) => (s_later.Value ??= []).Add(name);

    private static bool IsPutOff(string name) => s_later.Value?.Contains(name) == true;

    /// <summary>The control may be in a list, which its screen scrolls too.</summary>
    private void KeepInView()
    {
        if (_control.Exists() && !Panel.IsOpen)
            _control.Node.GetAbove<ScrollView>()?.Show(_control.Node);
    }

    private void FinishCurrentStep()
    {
        if (CurrentStep is not { } step)
            return;
        Forget();
        _isFinishing = true;
        NotificationCenter.DefaultCenter.Announce(TutorialTopics.StepDone, step.Node.Parent!.Name, step.Node.Name);
        if (step.SavePoint.Length == 0)
            ShowStep(step.UntilPort ? step : step.NextStep);
        else
            FinishSavePoint(SavePoints[step.SavePoint].order, () => GoOn(step.NextStep), failed: () => GoOn(null));
    }

    /// <summary>The server's answer may come when the hub is gone.</summary>
    private void GoOn(GuideStep? next)
    {
        if (this.Exists())
            ShowStep(next);
    }

    private void Forget()
    {
        if (_control.Exists())
            _control.Node.Get<Button>()?.Clicked.Remove(FinishCurrentStep);
        (_control, GuideLayer.Step) = (null, null);
        if (Panel.Exists())
            Panel.Hide();
    }
}
