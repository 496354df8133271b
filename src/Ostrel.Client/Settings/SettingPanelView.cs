/*
 * Fills its controls from PlayerSettings and AutoQualitySetter, and then attaches the handlers
 * that store the immediate settings. Steering, push, sensitivity and quality live only in the
 * controls until Comfrim writes them. When the language changes in the main scene, those four are
 * packed into a Choices record and handed to the panel that opens with the new scene, where they
 * take the place of the stored values.
 */
using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Settings;

/// <summary>
/// The settings. Volumes and the aids for battle count at once; steering, sensitivity, picture and notifications when the
/// player confirms.
/// </summary>
public sealed class SettingPanelView : Component
{
    [NameOf("text")]
    private static readonly string[] s_qualityTexts = ["LowEffectPrompt", "MediumEffectPrompt", "HighEffectPrompt", "GoodEffectPrompt"];

    public Toggle SliderMode = null!,
        JoystickMode = null!;
    public Toggle SecondaryAim = null!,
        TurnRemind = null!,
        AutoAim = null!,
        AutoStop = null!,
        Push = null!;
    public Slider Sensitivity = null!,
        Sound = null!,
        Music = null!;

    /// <summary>One for each level of quality.</summary>
    public List<Toggle> Effects = [];
    public Label EffectsDetail = null!;
    public Label Version = null!;

    private Choices? _unconfirmed;

    private int Quality
    {
        // Gives -1 when no toggle is on. The setter clamps, so with four toggles -1 selects the
        // first and 7 the last.
        get => Effects.FindIndex(level => level.IsOn);
        set => Effects[Math.Clamp(value, 0, Effects.Count - 1)].IsOn = true;
    }

    protected override void OnStarted()
    {
        Version.Text = BuildVersion.Line;
        Push.Node.Active = !SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.HidePushSetting);
        // These handlers must be in place before Quality is set below, so that switching on the
        // level can also write its description. Zip stops at the shorter list, so a toggle beyond
        // the texts would get no description.
        foreach ((Toggle level, string text) in Effects.Zip(s_qualityTexts))
            level.SwitchedOn.Add(() => EffectsDetail.Key = text);

        Choices choices =
            _unconfirmed ?? new(PlayerSettings.UsesJoystick, PlayerSettings.Push, PlayerSettings.Sensitivity, AutoQualitySetter.Level);
        (choices.UsesJoystick ? JoystickMode : SliderMode).IsOn = true;
        (Push.IsOn, Sensitivity.Value, Quality) = (choices.Push, choices.Sensitivity, choices.Quality);
        (SecondaryAim.IsOn, TurnRemind.IsOn) = (PlayerSettings.SecondaryAim, PlayerSettings.TurnReminder);
        (AutoAim.IsOn, AutoStop.IsOn) = (PlayerSettings.AutoAim, PlayerSettings.AutoStop);
        (Sound.Value, Music.Value) = (PlayerSettings.EffectVolume, PlayerSettings.MusicVolume);

        // Added only after the controls have their values, so that filling them does not write the
        // settings back.
        SecondaryAim.Changed.Add(isOn => PlayerSettings.SecondaryAim = isOn);
        TurnRemind.Changed.Add(isOn => PlayerSettings.TurnReminder = isOn);
        AutoAim.Changed.Add(isOn => PlayerSettings.AutoAim = isOn);
        AutoStop.Changed.Add(isOn => PlayerSettings.AutoStop = isOn);
        Music.Changed.Add(volume => PlayerSettings.MusicVolume = volume);
        Sound.Changed.Add(volume => PlayerSettings.EffectVolume = volume);
        Sound.Finished.Add(() => Engine.Sound.Play(Engine.Ui.ClickSound));
    }

    private void Comfrim()
    {
        (PlayerSettings.UsesJoystick, PlayerSettings.Push) = (JoystickMode.IsOn, Push.IsOn);
        PlayerSettings.Sensitivity = Sensitivity.Value;
        AutoQualitySetter.Level = Quality;
        Node.Destroy();
    }

    private void ResetClick()
    {
        // The aids and volumes are stored through the handlers added in OnStarted. Steering, push
        // and quality change only on screen until the player confirms, while sensitivity is stored
        // here directly.
        SliderMode.IsOn = SecondaryAim.IsOn = TurnRemind.IsOn = AutoAim.IsOn = true;
        AutoStop.IsOn = false;
        Push.IsOn = PlayerSettings.UsualPush;
        Sound.Value = Music.Value = PlayerSettings.UsualVolume;
        PlayerSettings.Sensitivity = Sensitivity.Value = PlayerSettings.UsualSensitivity;
        Quality = AutoQualitySetter.DefaultLevel;
    }

    /// <summary>The hub is made anew for another language. The panel comes back with it, its choices still unconfirmed.</summary>
    private void OnLanguageChanged()
    {
        if (SceneLoader.loadedSceneName != SceneLoader.Main)
            return;
        // Read now, because this panel's controls will be gone when the new scene starts.
        var choices = new Choices(JoystickMode.IsOn, Push.IsOn, Sensitivity.Value, Quality);
        // The new panel reads the field in its OnStarted, so it has to be set before that runs.
        MainScene.OnStart += () => UiRoot.Open<SettingPanelView>("SettingPanel")?._unconfirmed = choices;
    }

    private sealed record Choices(bool UsesJoystick, bool Push, float Sensitivity, int Quality);
}
