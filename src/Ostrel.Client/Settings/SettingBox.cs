/*
 * Gives each toggle its stored value and a handler that writes later changes straight to
 * PlayerSettings. The sensitivity slider takes another way: it is read whenever the box is shown
 * and stored when it is hidden.
 */
using Keel;

namespace Ostrel.Client.Settings;

/// <summary>The settings in few switches, for where there is little time. Each counts at once, the slider when the box goes.</summary>
public sealed class SettingBox : Component
{
    public Toggle AutoAimButton = null!,
        AutoStopButton = null!,
        AimButton = null!,
        SoundButton = null!,
        MusicButton = null!;
    public Toggle JoystickButton = null!,
        GameSliderButton = null!;
    public Slider SwipSensitivity = null!;

    protected override void OnStarted()
    {
        Bind(AutoAimButton, PlayerSettings.AutoAim, isOn => PlayerSettings.AutoAim = isOn);
        Bind(AutoStopButton, PlayerSettings.AutoStop, isOn => PlayerSettings.AutoStop = isOn);
        Bind(AimButton, PlayerSettings.SecondaryAim, isOn => PlayerSettings.SecondaryAim = isOn);
        // The switch knows only silence and full volume: a stored 0.4 shows as on, and switching
        // off and on again leaves 1.
        Bind(SoundButton, PlayerSettings.EffectVolume > 0, isOn => PlayerSettings.EffectVolume = isOn ? 1 : 0);
        Bind(MusicButton, PlayerSettings.MusicVolume > 0, isOn => PlayerSettings.MusicVolume = isOn ? 1 : 0);
        // Only the joystick toggle writes the setting; this one just gets the opposite starting
        // state.
        GameSliderButton.IsOn = !PlayerSettings.UsesJoystick;
        Bind(JoystickButton, PlayerSettings.UsesJoystick, isOn => PlayerSettings.UsesJoystick = isOn);
    }

    protected override void OnShown() => SwipSensitivity.Value = PlayerSettings.Sensitivity;

    protected override void OnHidden() => PlayerSettings.Sensitivity = SwipSensitivity.Value;

    private static void Bind(Toggle toggle, bool isOn, Action<bool> set)
    {
        // The value goes in before the handler, so that filling the box cannot store anything.
        // Otherwise a volume of 0.4 could become 1 on opening.
        toggle.IsOn = isOn;
        toggle.Changed.Add(set);
    }
}
