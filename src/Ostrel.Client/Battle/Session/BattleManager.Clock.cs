using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>The battle's time: the countdown, the robots' tick, and the game speed that the server paces.</remarks>
public sealed partial class BattleManager
{
    /// <summary>Each server tick grants so many seconds of game time. The speed follows what is left of the grants.</summary>
    private const float TickGrant = 2,
        LargestBudget = 6,
        BudgetAtFullSpeed = 4,
        CrawlSpeed = 0.1f;

    private const long LocalBattleSeconds = 300;

    private readonly HashSet<object> _pausers = [];
    private long _pausedAt,
        _pausedFor;
    private float _budget = TickGrant;
    private bool _isPaced;
    private long? _matchSeconds;

    /// <summary>Also true until the battle screen starts the game.</summary>
    public bool IsBattleEnd
    {
        get;
        set
        {
            field = value;
            if (value)
                StopPacing();
        }
    } = true;

    /// <summary>Seconds left; -1 before the countdown has set it.</summary>
    public long RestTime { get; set; } = -1;

    /// <summary>Seconds since the start.</summary>
    public long ElapsedTime => RestTime < 0 ? 0 : Duration - RestTime;

    public Color RestTimeColor { get; set; } = Color.White;

    /// <summary>Once a second while robots may think.</summary>
    public Signal BehaviorTreeTicked { get; } = new();

    /// <summary>A convoyed ship has reached the end of her route.</summary>
    public Signal ConvoyArrived { get; } = new();

    /// <summary>The end of a match's schedule was reached.</summary>
    public Signal TimeRanOut { get; } = new();

    /// <summary>False while a line of a campaign's story stops the clock.</summary>
    public bool IsCountingDown => IsScheduled(CountdownTimes);

    private long Duration =>
        Mode switch
        {
            BattleMode.PVP when OnlineManager.ShareManager().BattleData?.GameGo?.Channel is { } channel => _matchSeconds ??=
                GameDataManager.ShareManager.GetPVPBattleDurationByBattleId(channel.BattleId),
            BattleMode.Skirmish when BattleSession.Current.Skirmish is { } setup => setup.Seconds,
            _ => LocalBattleSeconds,
        };

    public void StartGame()
    {
        IsBattleEnd = false;
        StartCountdown();
        if (Mode != BattleMode.PVP)
            StartBehaviorTreeTick();
    }

    /// <summary>
    /// Stops a battle against the computer until every holder has resumed it. Its clock stands still too, so that no fire burns out
    /// and no weapon reloads.
    /// </summary>
    public void Pause(object holder)
    {
        if (_pausers.Add(holder) && _pausers.Count == 1)
            (_pausedAt, Engine.Time.Scale) = (Util.Clock.UnixNow, 0);
    }

    public void Resume(object holder)
    {
        if (!_pausers.Remove(holder) || _pausers.Count > 0)
            return;
        _pausedFor += Util.Clock.UnixNow - _pausedAt;
        Engine.Time.Scale = 1;
    }

    public void StartCountdown()
    {
        if (!IsCountingDown)
            Schedule(CountdownTimes, after: 0, every: 1);
    }

    public void StopCountdown() => Unschedule(CountdownTimes);

    public void StartBehaviorTreeTick() => Schedule(BehaviorTreeTick, after: 0, every: 1);

    public void StopBehaviorTreeTick() => Unschedule(BehaviorTreeTick);

    public void OnGameTick()
    {
        if (!_isPaced)
            (_isPaced, _budget) = (true, TickGrant);
        _budget = MathF.Min(LargestBudget, _budget + TickGrant);
        if (!IsBattleEnd)
            Engine.Time.Scale = _budget / BudgetAtFullSpeed;
    }

    /// <summary>Back to normal speed until the next tick.</summary>
    public void StopPacing() => (Engine.Time.Scale, _isPaced) = (1, false);

    protected override void OnStep()
    {
        if (!_isPaced)
            return;
        _budget -= Engine.Time.StepLength;
        if (!IsBattleEnd && _budget <= 0)
            (_budget, Engine.Time.Scale) = (0, CrawlSpeed);
    }

    /// <summary>How far the clock of a local battle is ahead of the machine's.</summary>
    private long LocalClockOffset() =>
        OnlineManager.ShareManager().TimestampDiffWithServer - _pausedFor - (_pausers.Count > 0 ? Util.Clock.UnixNow - _pausedAt : 0);

    private void BehaviorTreeTick() => BehaviorTreeTicked.Raise();

    private void CountdownTimes()
    {
        if (Mode == BattleMode.BATTLE_TUTORIAL)
            return;
        if (Mode != BattleMode.PVP)
            RestTime = RestTime == -1 ? LocalBattleSeconds : RestTime - 1;
        else if (OnlineManager.ShareManager().BattleData?.GameGo?.Channel is { } channel)
            CountDownSchedule(channel);
    }

    private void CountDownSchedule(ChannelItem channel)
    {
        var red = new Color(1, 0, 0);
        long now = OnlineManager.ServerNowTimestamp;
        if (channel.Schedule is not { } schedule || now <= schedule.StartAt)
            (RestTime, RestTimeColor) = (GameDataManager.ShareManager.GetPVPBattleDurationByBattleId(channel.BattleId), red);
        else if (now < schedule.EndAt)
        {
            RestTime = (schedule.EndAt - now) / 1000;
            RestTimeColor = RestTime < 10 && RestTime % 2 == 1 ? red : Color.White;
        }
        else
        {
            (RestTime, RestTimeColor) = (0, new Color(0.5f, 0.5f, 0.5f));
            StopCountdown();
            TimeRanOut.Raise();
        }
    }
}
