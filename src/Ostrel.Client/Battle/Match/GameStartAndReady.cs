/*
 * Runs as two routines that share the same nodes. StartCountdown shows the seconds left and then
 * calls GameBegin on the scene; GameEnd cancels what is running, shows the end screen and waits
 * for the battle's summary. The latest capture scores are gathered all the while, since the reason
 * for the result is worked out from them at the end.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Counts down to the start of a match and opens the fight; after it, waits for the summary and hands over to the results.</summary>
public sealed class GameStartAndReady : Component
{
    private const double TipSeconds = 5,
        BeginSeconds = 0.9,
        ResultSeconds = 2;

    public Node Ready = null!,
        Begin = null!,
        End = null!,
        Tips = null!;
    public Label NumLabel = null!,
        Result = null!,
        Reason = null!;

    private BattleCapture? _scores;

    public void StartCountdown(long timestamp) => Run(CountDown(timestamp));

    public void GameEnd()
    {
        // Must come before the new Run: a countdown still going would otherwise open the fight
        // after its end.
        StopRoutines();
        Ready.Active = Begin.Active = Tips.Active = false;
        Engine.Graphics.MainCamera?.Node.GetOrAdd<BlurEffect>().Enabled = true;
        End.Active = true;
        Reason.Text = "";
        Run(AwaitSummary(BattleSession.Current.LastEndBattleInstanceId));
    }

    protected override void OnCreated() => this.Observe(BattleManager.Current.CaptureChanged, scores => _scores = scores);

    private IEnumerable<Wait> CountDown(long startAt)
    {
        Ready.Active = Tips.Active = true;
        Schedule(() => Tips.Active = false, after: TipSeconds);
        GameSoundManager.Instance.PlayBattleSFX("battle_ready");
        // Whole seconds, rounded down: 3500 ms left shows 3, and the loop ends once less than 1000
        // ms remain. The "begin" sign then fills about that last second. A start already past
        // skips the loop.
        for (long shown = 0; (startAt - OnlineManager.ServerNowTimestamp) / 1000 is > 0 and long left; shown = left)
        {
            // The routine wakes far more often than the number changes, so sound and tween run
            // once for each new number.
            if (left != shown)
            {
                NumLabel.Text = left.ToString();
                NumLabel.Node.Need<TweenScale>().Restart();
                GameSoundManager.Instance.PlayUISFX("ready");
            }
            yield return Wait.Step;
        }
        Ready.Active = Tips.Active = false;
        Begin.Active = true;
        GameSoundManager.Instance.PlayBattleBeginSFX();
        GameSoundManager.Instance.PlayBattleSFX("battle_begin");
        yield return Wait.Seconds(BeginSeconds);
        Begin.Active = false;
        GameScene.Instance?.GameBegin();
    }

    private IEnumerable<Wait> AwaitSummary(long battle)
    {
        UserData player = UserData.Instance;
        bool HasCome() => player.ReadReportBattleIds.Contains(battle);

        // Each call sets its own deadline on the real clock, so the wait ends even if no summary
        // comes.
        Wait UntilSummary(double seconds)
        {
            double deadline = Engine.Time.RealNow + seconds;
            return Wait.Until(() => HasCome() || Engine.Time.RealNow > deadline);
        }

        yield return UntilSummary(4);
        if (!HasCome())
        {
            // A link that has died without a word still looks alive: only an answer shows that the server has no result.
            bool isAnswered = false;
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
                Commands.Player.GetSummarizes,
                battle,
                _ => isAnswered = true,
                (_, _) => isAnswered = true
            );
            yield return Wait.Until(() => isAnswered || !OnlineManager.ShareManager().LoginSuccess);
            // It was away too long: he is asked to log in again, and sees the result then.
            if (!OnlineManager.ShareManager().LoginSuccess)
                yield break;
            // An answer to the request does not itself mark the battle as reported, so the report
            // gets 2 more seconds to show up.
            yield return UntilSummary(2);
        }
        // Three outcomes: a result is shown with its reason, a missing report is called unknown,
        // and a report that left no LastEnded goes straight on to port.
        if (BattleSummarizeController.LastEnded is { Own.Result: var result })
        {
            Result.ShowResult(result);
            Reason.Text = EndReason.Of(result, BattleManager.Current, _scores);
            yield return Wait.Seconds(ResultSeconds);
        }
        else if (!HasCome())
        {
            Reason.Text = Localized.Text("end_unknown");
            yield return Wait.Seconds(ResultSeconds);
        }
        End.Active = false;
        if (BattleSummarizeController.LastEnded is not null)
            BattleSummarizeController.CheckSummarize();
        else
            GameManager.ShareManager().ReturnToPort();
    }
}
