using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A capture circle on the screen: its letter or a flag in the owner's colour, and a ring that fills in the taker's.</summary>
public abstract class CaptureMark : Component
{
    /// <summary>With fewer circles there is no need to tell them apart.</summary>
    private const int FewestLettered = 3;

    public Sprite Face = null!,
        Ring = null!,
        Flag = null!;
    public Label Label = null!;

    private long? _owner;
    private bool _isFightOpen;

    protected CaptureCircleView Circle { get; private set; } = null!;

    public virtual void InitCapture(CaptureCircleView circle)
    {
        Circle = circle;
        bool isLettered = CaptureBar.IsSprintRace || BattleDataManager.Instance!.Circles.Count >= FewestLettered;
        (Label.Text, Flag.Node.Active) = (isLettered ? $"{(char)('A' + circle.Area.Number - 1)}" : "", !isLettered);
    }

    /// <param name="isAlly">Null while nobody holds it.</param>
    /// <param name="isNews">False for the state that a player finds at the start, or when he comes back.</param>
    protected abstract void ShowOwner(bool? isAlly, bool isNews);

    protected static Color ColorOf(bool? isAlly) => isAlly is { } side ? ShipSymbols.ColorOf(side) : Color.White;

    protected override void OnFrame()
    {
        (long owner, long taker) = (Circle.Area.OwnerAlliance, Circle.Area.CapturingAlliance);
        Ring.Fill = taker == 0 ? 0 : Circle.Progress;
        if (taker != 0)
            Ring.Color = ColorOf(IsAlly(taker));
        if (_owner != owner)
            ShowOwner(IsAlly(owner), isNews: _isFightOpen);
        (_owner, _isFightOpen) = (owner, BattleManager.Current.GamePrepareFinished);
    }

    private static bool? IsAlly(long alliance) => alliance == 0 ? null : alliance == BattleManager.Current.GetMyAlliance();
}
