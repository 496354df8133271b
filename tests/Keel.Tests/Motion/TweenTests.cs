/*
 * Runs tweens and springs for set times and compares the node's position or scale with the
 * expected value, then checks that a signal bears changes during its own call. Go sets the target
 * and duration, and Play advances the engine. A duration of 0 needs no Play at all.
 */
using System.Numerics;

namespace Keel.Tests.Motion;

public sealed class TweenTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly Node _node = new("a");

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void A_tween_waits_moves_finishes_and_plays_back()
    {
        TweenPosition tween = _node.GetOrAdd<TweenPosition>();
        int finished = 0;
        tween.Finished.AddOnce(() => finished++);
        tween.Delay = 0.5f;
        tween.Go(new Vector3(10, 0, 0), 1);
        // The delay is just over, so the move of one second is about to begin.
        _engine.Play(0.5);
        Assert.Equal(0, _node.LocalPosition.X, 0.2f);
        // One second in all: half waiting, half moving, hence 5.
        _engine.Play(0.5);
        Assert.Equal(5, _node.LocalPosition.X, 0.2f);
        _engine.Play(1);
        Assert.Equal(10, _node.LocalPosition.X);
        Assert.Equal((1, false), (finished, tween.Enabled));

        tween.PlayBack();
        _engine.Play(2);
        Assert.Equal(0, _node.LocalPosition.X);
        // The handler was added for one call only, so the end of playing back does not raise the
        // count.
        Assert.Equal(1, finished);
    }

    [Theory]
    [InlineData(Repeat.Loop, 1.25, 2.5)]
    [InlineData(Repeat.PingPong, 1.25, 7.5)]
    [InlineData(Repeat.PingPong, 2.25, 2.5)]
    public void A_repeating_tween_has_no_end(Repeat repeat, double seconds, float x)
    {
        TweenPosition tween = _node.GetOrAdd<TweenPosition>();
        tween.Repeat = repeat;
        tween.Go(new Vector3(10, 0, 0), 1);
        // At 1.25 s a loop is a quarter into its second pass, at 2.5. PingPong is a quarter on its
        // way back, at 7.5, and at 2.25 s it runs forward again.
        _engine.Play(seconds);
        Assert.Equal(x, _node.LocalPosition.X, 0.01f);
    }

    [Fact]
    public void No_duration_is_there_at_once_and_screens_move_while_the_game_stands_still()
    {
        TweenScale tween = _node.GetOrAdd<TweenScale>();
        tween.Go(new Vector3(2), 0);
        Assert.Equal(2, _node.LocalScale.X);
        Assert.False(tween.Enabled);

        // Game time stands still, yet this tween must finish.
        _engine.Time.Scale = 0;
        tween.Go(new Vector3(4), 1);
        _engine.Play(2);
        Assert.Equal(4, _node.LocalScale.X);
    }

    [Fact]
    public void A_spring_arrives()
    {
        SpringPosition spring = _node.GetOrAdd<SpringPosition>();
        bool arrived = false;
        spring.Arrived.Add(() => arrived = true);
        spring.Go(new Vector3(0, 100, 0));
        _engine.Play(2);
        Assert.True(arrived);
        // Compared without tolerance: on arrival the node sits on the target itself.
        Assert.Equal(100, _node.LocalPosition.Y);
    }

    [Fact]
    public void Handlers_may_change_the_signal_that_calls_them()
    {
        var signal = new Signal();
        var log = new List<string>();
        void Last() => log.Add("last");
        signal.Add(() =>
        {
            log.Add("first");
            // Replaces all handlers while they are being called. The call under way still reaches
            // "second"; only the next Raise sees Last alone.
            signal.Set(Last);
        });
        signal.Add(() => log.Add("second"));
        signal.Raise();
        signal.Raise();
        Assert.Equal(["first", "second", "last"], log);
    }
}
