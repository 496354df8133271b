/*
 * Raises a gear order when the lever moves, then shows the gear that JoystickController.Own holds.
 * Each late frame reads that gear again, so orders from other controls move the lever too. The
 * same step eases the rudder towards the cross key or, without one, the last pad push.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The engine telegraph: a lever with four notches. While it is shown it also gives the rudder, from the pad or the cross key.</summary>
public sealed class GameStallSlider : Component
{
    public Slider StallSlider = null!;
    public GameCrossKey CrossKey = null!;

    /// <summary>From astern to full ahead.</summary>
    public List<Label> StallLabels = [];
    public Color ChosenColor = Color.Black;

    private int _stick;
    private bool _centresFast;

    public static Signal<float> On_StallChange => SteeringSignals.Current.Gear;

    public static Signal<float> On_TurningStallChange => SteeringSignals.Current.Rudder;

    public void OnSliderValueChanged(float value)
    {
        // With four labels the notches rest at 0, 1/3, 2/3 and 1, and each limit lies between two
        // of them: 0.4 gives gear 0.
        int gear = value switch
        {
            < 0.2f => -1,
            < 0.5f => 0,
            < 0.8f => 1,
            _ => 2,
        };
        On_StallChange.Raise(gear);
        ShowGear();
    }

    protected override void OnCreated()
    {
        StallSlider.Changed.Add(OnSliderValueChanged);
        this.Observe(GameJoystick.OnStickMove, (Vector2 push) => _stick = Helm.Direction(push.X));
        this.Observe(GameJoystick.OnStickMoveEnd, () => _stick = 0);
    }

    protected override void OnLateFrame()
    {
        ShowGear();
        if (JoystickController.Own is not { } helm)
            return;
        int keyed = CrossKey.Turn,
            direction = keyed != 0 ? keyed : _stick;
        // Kept after release, so the rudder centres at double rate after the cross key and at the
        // plain rate after the pad.
        if (direction != 0)
            _centresFast = keyed != 0;
        On_TurningStallChange.Raise(Helm.EaseRudder(helm.TurningInput, direction, Engine.Time.Delta, _centresFast));
    }

    private void ShowGear()
    {
        // Gear -1 is notch 0, so gear 1 is notch 2. Without an own ship the lever shows gear 0.
        int notch = (JoystickController.Own?.OrderedStall ?? 0) - Helm.Astern;
        StallSlider.SetSilently(notch / (StallLabels.Count - 1f));
        for (int i = 0; i < StallLabels.Count; i++)
            StallLabels[i].Color = i == notch ? ChosenColor : Color.White;
    }
}
