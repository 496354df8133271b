/*
 * Drives a TimerManager with a fake clock, either by calling Check after moving time or by letting
 * its own interval do so, and reads from _fired which callbacks ran and in what order.
 */
using Microsoft.Extensions.Time.Testing;

namespace Orvanta.Common.Tests.Foundation;

public sealed class TimerManagerTests
{
    private readonly FakeTimeProvider _time = new();
    private readonly List<object?> _fired = [];

    [Fact]
    public void FiresInOrderWhatWasNotRemovedOrMoved()
    {
        using var timers = new TimerManager(_time);
        timers.Add(300, Fire, "c");
        long moved = timers.Add(100, Fire, "moved");
        timers.Add(200, Fire, "b");
        long removed = timers.Add(100, Fire, "removed");
        timers.Add(100, Fire, "a");
        // Falls due between a and b, so b and c fire only if a throwing callback does not end the
        // check.
        timers.Add(150, (_, _) => throw new InvalidOperationException());

        timers.ModifyTimer(moved, timers.Now + 400);
        Assert.True(timers.Remove(removed));
        Assert.False(timers.Remove(removed));
        _time.Advance(TimeSpan.FromMilliseconds(300));
        timers.Check();

        Assert.Equal(["a", "b", "c"], _fired);
        Assert.True(timers.IsTimerExist(moved));
        _time.Advance(TimeSpan.FromMilliseconds(100));
        timers.Check();
        Assert.Equal("moved", _fired[^1]);
    }

    [Fact]
    public void ChecksItselfWithAnInterval()
    {
        using var timers = new TimerManager(_time, TimeSpan.FromMilliseconds(10));
        timers.Add(15, Fire, "a");
        _time.Advance(TimeSpan.FromMilliseconds(10));
        Assert.Empty(_fired);
        // Due at 15, between two checks, the timer waits for the one at 20.
        _time.Advance(TimeSpan.FromMilliseconds(10));
        Assert.Equal(["a"], _fired);
    }

    private void Fire(object? data1, object? data2) => _fired.Add(data1);
}
