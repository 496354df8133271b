/*
 * Checks how the loading screen combines its radar, its picture and the input lock when several
 * callers show and hide them in turn.
 */
using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public sealed class LoadingScreenTests
{
    [Fact]
    public void A_held_picture_outlasts_the_calls_and_the_scenes_behind_it()
    {
        using var host = new TestEngine();
        Engine engine = host.Engine;
        Game.Start(engine);
        LoadingScreen screen = LoadingScreen.Instance;
        screen.Show(LoadingType.IndicatorAndPauseScreen);
        engine.Play(0.1);
        // The radar is active but transparent at 0.1 seconds and opaque at 0.4, so short waits do
        // not flicker.
        Assert.Equal(0, screen.Radar.Need<Widget>().Alpha);
        engine.Play(0.3);
        Assert.Equal(1, screen.Radar.Need<Widget>().Alpha);
        screen.Show(LoadingType.Indicator);
        screen.Hide();
        // Hide ends the indicator of a call, but the picture holds everything until
        // HidePauseScreen.
        Assert.Equal((true, true, true), Shown());

        screen.HidePauseScreen();
        Assert.Equal((false, false, false), Shown());

        screen.NetConnectIndicator(true);
        screen.Show(LoadingType.Indicator);
        screen.Hide();
        // The lost connection keeps its own hold on the lock, which Hide must not release.
        Assert.Equal((false, false, true), Shown());

        (bool Radar, bool Picture, bool Locked) Shown() =>
            (screen.Radar.ActiveInTree, screen.ScreenTexture.Node.Active, engine.Ui.Locks.IsLocked);
    }
}
