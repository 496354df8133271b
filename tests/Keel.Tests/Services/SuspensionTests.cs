/*
 * Checks that minimising the window and sleep of the machine both reach components as a pause.
 * Update gets the time as an argument, so hours pass without waiting. Ear's private method is
 * called by its name.
 */
namespace Keel.Tests.Services;

public sealed class SuspensionTests
{
    private sealed class Ear : Component
    {
        public List<bool> Heard = [];

        private void OnApplicationPause(bool paused) => Heard.Add(paused);
    }

    [Fact]
    public void Minimising_and_sleep_pause_the_game()
    {
        using var engine = new Engine();
        Ear ear = new Node("a").Add<Ear>();
        var slept = new List<TimeSpan>();
        engine.Suspension.Slept.Add(slept.Add);
        DateTime now = DateTime.UnixEpoch;
        engine.Suspension.Update(isMinimised: false, now);
        engine.Suspension.Update(isMinimised: true, now.AddSeconds(1));
        engine.Suspension.Update(isMinimised: true, now.AddSeconds(2));
        engine.Suspension.Update(isMinimised: false, now.AddSeconds(3));
        Assert.Equal([true, false], ear.Heard);
        Assert.Empty(slept);
        // Nothing was minimised, but almost an hour lies between two updates. That gap counts as
        // sleep and is told as a pause and its end together.
        engine.Suspension.Update(isMinimised: false, now.AddHours(1));
        Assert.Equal([true, false, true, false], ear.Heard);
        engine.Suspension.Update(isMinimised: true, now.AddHours(1));
        // Sleep is measured while minimised too, here 3 - 1 = 2 hours.
        engine.Suspension.Update(isMinimised: true, now.AddHours(3));
        Assert.Equal([TimeSpan.FromHours(1) - TimeSpan.FromSeconds(3), TimeSpan.FromHours(2)], slept);
    }
}
