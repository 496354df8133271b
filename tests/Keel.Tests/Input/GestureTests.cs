/*
 * Feeds pointer and key states to the engine's input and checks the gestures and axes that come
 * out. The constructor subscribes to the gesture signals and writes each as a short text, so a
 * test compares one ordered log. Touch supplies one frame of fingers and then runs the engine.
 */
using System.Numerics;

namespace Keel.Tests.Input;

public sealed class GestureTests : IDisposable
{
    private readonly Engine _engine = new();
    private readonly List<string> _log = [];

    public GestureTests()
    {
        // Fixes the height for turning Y over: a finger at Y = 200 is reported at 800.
        _engine.Ui.WindowSize = new Vector2(1000, 1000);
        Gestures g = _engine.Input.Gestures;
        g.Tapped.Add(p => _log.Add($"tap {p.X} {p.Y}"));
        g.SwipeStarted.Add(_ => _log.Add("start"));
        g.Swiped.Add(s => _log.Add($"swipe {s.Delta.X} {s.Delta.Y}"));
        g.SwipeEnded.Add(_ => _log.Add("end"));
        g.Pinched.Add(d => _log.Add($"pinch {d}"));
        g.WheelTurned.Add(d => _log.Add($"wheel {d}"));
    }

    public void Dispose() => _engine.Dispose();

    /// <summary>
    /// Lists all fingers that are down in this frame; one left out has been lifted.
    /// </summary>
    private void Touch(params (int Id, float X, float Y)[] fingers)
    {
        _engine.Input.Update(fingers.Select(f => new PointerState(f.Id, new Vector2(f.X, f.Y), true)).ToArray());
        _engine.Play(0.01);
    }

    [Fact]
    public void Taps_swipes_and_pinches_are_told_apart()
    {
        Touch((1, 100, 200));
        // A move of 3 is still a tap, reported at the last place.
        Touch((1, 103, 200));
        Touch();
        Assert.Equal(["tap 103 800"], _log);

        _log.Clear();
        Touch((1, 100, 200));
        Touch((1, 150, 210));
        // A second finger ends the swipe. The distance then grows from 100 to 120, a pinch of 20,
        // and the finger left over starts nothing new.
        Touch((1, 160, 210), (2, 260, 210));
        Touch((1, 150, 210), (2, 270, 210));
        Touch((1, 150, 210));
        Touch();
        Assert.Equal(["start", "swipe 50 -10", "end", "pinch 20"], _log);
    }

    [Fact]
    public void What_starts_on_a_widget_stays_with_it()
    {
        var screen = new Node("screen");
        screen.Add<Screen>();
        var button = new Node("button", screen);
        button.Add<Box>(b => b.Size = new Vector2(400, 400));
        button.Add<TouchArea>();
        _engine.Play(0.01);

        Touch((1, 500, 500));
        // The finger has left the button, but the touch still belongs to it.
        Touch((1, 900, 900));
        Touch();
        Assert.Empty(_log);

        _engine.Input.Gestures.PassesWidgets = true;
        Touch((1, 500, 500));
        Touch((1, 900, 900));
        Assert.Equal(["start", "swipe 400 -400"], _log);

        _log.Clear();
        // A lock taken during a swipe ends it at once, and the move to 950 is not reported.
        using (_engine.Ui.Locks.Take(button.Need<TouchArea>()))
        {
            Touch((1, 950, 950));
            Touch();
        }
        Assert.Equal(["end"], _log);
    }

    [Fact]
    public void Keys_push_the_axes_and_the_stick()
    {
        Stick stick = new Node("stick").Add<Stick>();
        _engine.Input.Update([], default, [Key.W, Key.A]);
        _engine.Play(0.01);
        Assert.True(_engine.Input.WasPressed(Key.W));
        Assert.Equal((-1f, 1f), (_engine.Input["horizontal"], _engine.Input["vertical"]));
        // Two keys together push no further than one: the length is 1, not 1.41.
        Assert.Equal(1, stick.Push.Length(), 0.001f);
        _engine.Input.Update([]);
        _engine.Play(0.01);
        Assert.True(_engine.Input.WasReleased(Key.W));
        Assert.Equal(default, stick.Push);
        _engine.Input["Vertical"] = 0.5f;
        Assert.Equal(0.5f, _engine.Input["Vertical"]);
    }
}
