/*
 * Checks the helpers that bring work to the main thread: ThreadHelper's queue of actions,
 * ThreadWorkQueue's blocking jobs and Timeout's timers. None of them acts by itself; the tests
 * play the game's loop and call Pump or Check, and the timers read a fake clock that moves only by
 * Advance. A failing callback must never keep the others from running.
 */
using Microsoft.Extensions.Time.Testing;

namespace Orvanta.Common.Tests.Foundation;

public class MainThreadTests
{
    [Fact]
    public void QueuedActionsRunInOrderOnceAndTheirOwnWaitForTheNextFrame()
    {
        var queue = new ThreadHelper();
        var ran = new List<string>();
        var log = new List<string>();
        queue.QueueAction(() =>
        {
            ran.Add("first");
            queue.QueueAction(() => ran.Add("later"));
        });
        // Null is ignored without a log line: the only line below comes from the action that
        // throws.
        queue.QueueAction(null);
        queue.QueueAction(() => throw new InvalidOperationException("broken"));
        queue.QueueAction(() => ran.Add("last"));

        using (Log.RedirectTo((_, line) => log.Add(line)))
            queue.Pump();

        Assert.Equal(["first", "last"], ran);
        Assert.Contains("broken", Assert.Single(log));
        // The first of these runs "later", which was queued during the pump before; the second
        // shows that nothing runs twice.
        queue.Pump();
        queue.Pump();
        Assert.Equal(["first", "last", "later"], ran);
    }

    [Fact]
    public async Task BlockingJobsRunOneAtATime()
    {
        var ended = new TaskCompletionSource<Action>();
        // The queue reports the end of a job by handing over an action, and counts the job as
        // running until that is called. The test keeps the action to hold the first job open. The
        // lambda reads the variable ended anew each time, so it also serves the second source.
        var queue = new ThreadWorkQueue(done => ended.SetResult(done));
        var started = new TaskCompletionSource();
        // A job that throws is reported as ended too, or the queue would stand still.
        queue.QueueUserWorkItem(_ => throw new InvalidOperationException("broken"));
        queue.QueueUserWorkItem(_ => started.SetResult());

        queue.Pump();
        Action firstEnded = await ended.Task;
        queue.Pump();
        Assert.False(started.Task.IsCompleted);

        // Must come before the second job starts, as SetResult throws on a source that already has
        // its result.
        ended = new TaskCompletionSource<Action>();
        firstEnded();
        queue.Pump();
        await started.Task;
        await ended.Task;
    }

    [Fact]
    public void TimersFireAtTheFirstCheckAtOrAfterTheirTime()
    {
        var time = new FakeTimeProvider();
        var timeout = new Timeout(time);
        var fired = new List<string>();
        timeout.Add(200, () => fired.Add("b"));
        timeout.Add(
            100,
            () =>
            {
                fired.Add("a");
                timeout.Add(0, () => fired.Add("next check"));
            }
        );
        timeout.AddAt(time.GetUtcNow().ToUnixTimeMilliseconds() + 300, () => fired.Add("c"));

        time.Advance(TimeSpan.FromMilliseconds(99));
        timeout.Check();
        Assert.Empty(fired);
        // Now at 200 ms both timers are due, and they fire by time, not in the order they were
        // added. "next check" is due at once but was added during this check, so it waits for the
        // next.
        time.Advance(TimeSpan.FromMilliseconds(101));
        timeout.Check();
        Assert.Equal(["a", "b"], fired);
        timeout.Check();
        time.Advance(TimeSpan.FromMilliseconds(100));
        timeout.Check();
        Assert.Equal(["a", "b", "next check", "c"], fired);
    }

    [Fact]
    public void EachTimerOfOneMomentHasItsOwnKey()
    {
        var time = new FakeTimeProvider();
        var timeout = new Timeout(time);
        var fired = new List<int>();
        var keys = Enumerable.Range(0, 100).Select(i => timeout.Add(5, () => fired.Add(i))).ToList();

        // One moment has room for 100 timers; the next one is refused.
        Assert.Throws<InvalidOperationException>(() => timeout.Add(5, () => { }));
        Assert.True(timeout.Remove(keys[1]));
        Assert.False(timeout.Remove(keys[1]));
        time.Advance(TimeSpan.FromSeconds(1));
        timeout.Check();

        Assert.Equal(99, fired.Count);
        Assert.DoesNotContain(1, fired);
        // A timer that has fired is gone, so its key removes nothing.
        Assert.False(timeout.Remove(keys[0]));
    }

    [Fact]
    public void AFailingTimerIsLoggedAndTheOthersFire()
    {
        var time = new FakeTimeProvider();
        var timeout = new Timeout(time);
        var log = new List<string>();
        bool fired = false;
        timeout.Add(0, () => throw new InvalidOperationException("broken"));
        timeout.Add(0, () => fired = true);

        time.Advance(TimeSpan.FromMilliseconds(1));
        using (Log.RedirectTo((_, line) => log.Add(line)))
            timeout.Check();

        Assert.True(fired);
        Assert.StartsWith("timeout callback exception broken\n", Assert.Single(log));
    }

    [Fact]
    public void AFrameAllocatesNothing()
    {
        var queue = new ThreadHelper();
        var timeout = new Timeout(new FakeTimeProvider());
        int ran = 0;
        // Made once, since a new delegate in each frame would itself be an allocation.
        Action count = () => ran++;
        // Two frames go ahead of the measuring, so that what is allocated only at first use is not
        // counted.
        Frame();
        Frame();

        Assert.Equal(0, Allocations.Least(runs: 5, ThousandFrames));
        // Each frame counts twice, once by the queue and once by the timer: 2 * 2 before, then 5 *
        // 1000 * 2.
        Assert.Equal(10_004, ran);

        void ThousandFrames()
        {
            for (int i = 0; i < 1000; i++)
                Frame();
        }

        void Frame()
        {
            queue.QueueAction(count);
            timeout.Add(0, count);
            queue.Pump();
            timeout.Check();
        }
    }
}
