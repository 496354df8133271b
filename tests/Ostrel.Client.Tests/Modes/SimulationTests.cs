/*
 * Checks that the simulation panel keeps the number of battles within the energy left, and that a
 * started run goes from battle to battle until the hub shows its totals. Both tests reach the
 * panel through Open, which changes the menu and waits for the view.
 */
using Ostrel.Client.Battle;
using Ostrel.Client.Modes;

namespace Ostrel.Client.Tests.Modes;

public sealed class SimulationTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private PlayedGame Game => _port.Game;

    public void Dispose() => _port.Dispose();

    [Fact]
    public void The_count_stays_between_one_and_the_energy_that_is_left()
    {
        UserData.Instance.PlayerDayPvpInfo!.DayRemainPvpEnergy = 3;
        SimulationModeView panel = Open();
        Assert.Equal((false, false), (panel.Start.CanPress, panel.AddFive.CanPress));
        panel.CountInput.Focus();
        // With 3 energy left this mixed input ends as 2, so one step is free: AddOne brings the
        // count to 3 and can't be pressed again.
        panel.CountInput.Write("0-4x21");
        Assert.Equal(("2", true), (panel.CountInput.Text, panel.Start.CanPress));
        Assert.Equal(Localized.Text("SimulationModeTips2", 500), panel.ExpectedExperience.Text);

        panel.AddOne.Click();
        Assert.Equal(("3", false), (panel.CountInput.Text, panel.AddOne.CanPress));
    }

    [Fact]
    public void A_run_goes_on_by_itself_and_shows_its_totals_in_the_hub()
    {
        _port.SetItem("rank", 9);
        SimulationModeView panel = Open();
        panel.CountInput.Text = "2";
        panel.Start.Click();
        long experience = Fight();
        // The finished battle has to be gone first, or the second Fight could take it for its own.
        Game.PlayUntil(() => Game.Battle is null, "the next queue");
        experience += Fight();
        // Both of the 2 battles are done, so no countdown to another may show.
        Assert.False(Game.Shown<LadderSummarizePanel>().AutoCombatCountdown.IsShown);

        Game.Press<LadderSummarizePanel>("Port");
        SimulationGameSummarizeView totals = Game.Shown<SimulationGameSummarizeView>();
        Assert.Equal(("2", $"{experience:N0}"), (totals.Battles.Text, totals.Experience.Text));

        long Fight()
        {
            Game.ReachFight();
            Assert.True(BattleManager.IsAutoCombat);
            long earned = Game.EndMatch().Summarize!.Rewards!.ShipExperience;
            Game.Shown<LadderSummarizePanel>();
            return earned;
        }
    }

    private SimulationModeView Open()
    {
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.SimulationModeSelect);
        return Game.Shown<SimulationModeView>();
    }
}
