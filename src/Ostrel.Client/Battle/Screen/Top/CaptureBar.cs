using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Both sides' capture scores and the circles. Between the server's notices the scores go on at their last rate.</summary>
[Single]
public sealed class CaptureBar : Component
{
    private const int SprintRaceScore = 1000;

    /// <summary>Of the score that wins. Who takes the first circle a moment before the others leads by less.</summary>
    private const float ClearLead = 0.1f;

    public Sprite AllySlider = null!,
        EnemySlider = null!;
    public Numerals AllyScoreLabel = null!,
        EnemyScoreLabel = null!;
    public Template CaptureIcon = null!;
    public Node Grid = null!;

    private (long Score, long Increment) _ally,
        _enemy;

    /// <summary>The score that wins.</summary>
    public int CaptureTotalScore { get; private set; } = 1;

    /// <summary>The enemy leads clearly, and his circles bring him more than ours.</summary>
    public bool IsEnemyWinning => _enemy.Score - _ally.Score >= ClearLead * CaptureTotalScore && _enemy.Increment > _ally.Increment;

    internal static bool IsSprintRace => OnlineManager.ShareManager().BattleData?.GameGo?.Channel?.GameMode == "sprint_race";

    public void UpdateBattleCapture(BattleCapture capture)
    {
        foreach (AllianceScore side in capture.Score)
        {
            (long, long) state = (side.Score, (long)Math.Floor(side.Increment));
            if (side.Alliance == BattleManager.Current.GetMyAlliance())
                _ally = state;
            else
                _enemy = state;
        }
        ShowScores();
        // A step right after the notice would count its second twice.
        Schedule(UpdateSlider, after: 1, every: 1);
    }

    protected override void OnCreated() => this.Observe(BattleManager.Current.CaptureChanged, UpdateBattleCapture);

    protected override void OnStarted()
    {
        BattleDataManager data = Engine.Singles.Need<BattleDataManager>();
        Node.Active = data.Circles.Count > 0;
        if (!Node.Active)
            return;
        CaptureTotalScore = IsSprintRace ? SprintRaceScore : Math.Max(data.CurCaptureInfo.TotalScore, 1);
        Grid.FillRows(CaptureIcon, data.Circles, static (icon, circle) => icon.Need<CaptureIcon>().InitCapture(circle));
        ShowScores();
    }

    private void UpdateSlider()
    {
        if (BattleManager.Current is not { GamePrepareFinished: true, IsBattleEnd: false })
            return;
        _ally.Score += _ally.Increment;
        _enemy.Score += _enemy.Increment;
        ShowScores();
    }

    private void ShowScores()
    {
        Show(_ally.Score, AllySlider, AllyScoreLabel);
        Show(_enemy.Score, EnemySlider, EnemyScoreLabel);
    }

    private void Show(long score, Sprite bar, Numerals label)
    {
        bar.Fill = (float)score / CaptureTotalScore;
        label.Show(Math.Min(score, CaptureTotalScore));
    }
}
