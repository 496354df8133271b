/*
 * Writes the fuel against its maximum and reads it again every five seconds, on a schedule that
 * Show itself starts and ends.
 */
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>The player's fuel; it keeps counting while the tank fills.</summary>
public sealed class FuelCounter : Component
{
    private const double EverySeconds = 5;

    public Label Amount = null!;

    public void Show()
    {
        long fuel = UserData.Instance.CurrentFuel,
            most = UserData.Instance.Fuel?.Max ?? 0;
        Amount.Text = $"{fuel}/{most}";
        Amount.Color = Engine.Assets.Style.Color(fuel == most ? "accent" : "text");
        // Fuel may exceed the maximum, and that ends the schedule too.
        if (fuel >= most || !IsShown)
            Unschedule(Show);
        else if (!IsScheduled(Show))
            Schedule(Show, after: EverySeconds, every: EverySeconds);
    }

    protected override void OnShown() => Show();
}
