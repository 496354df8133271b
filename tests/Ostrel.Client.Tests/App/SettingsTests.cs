/*
 * Changes settings through the panels of a logged-in game and checks what acts at once, what waits
 * for confirmation and what outlasts a restart. The constructor logs in first, because the panels
 * open over the hub and some preferences are stored under the player's id. Open spawns a panel and
 * lets it run briefly, Press clicks a button by its node's name, and the tests then read the
 * engine, the preferences or the next scene.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Settings;

namespace Ostrel.Client.Tests.App;

public sealed class SettingsTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public SettingsTests() => _game.LogIn();

    private Preferences Stored => _game.Engine.Preferences;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("No", "", 0.5f, QualityLevel.Medium)]
    [InlineData("Yes", "Joystick", 0.1f, QualityLevel.Best)]
    public void Volumes_and_aids_count_at_once_and_the_rest_when_confirmed(
        string button,
        string steering,
        float sensitivity,
        QualityLevel quality
    )
    {
        // Gives the "No" row a known level to fall back to, different from the Best that is ticked
        // below.
        AutoQualitySetter.Level = (int)QualityLevel.Medium;
        long player = UserData.Instance.Info!.Id;
        SettingPanelView panel = Open<SettingPanelView>("SettingPanel");
        (panel.Music.Value, panel.Sensitivity.Value, panel.SecondaryAim.IsOn) = (0.25f, 0, false);
        // Neither tick is in force yet, though the prompt beside the effects already follows the
        // fourth one.
        panel.JoystickMode.IsOn = panel.Effects[3].IsOn = true;
        Assert.Equal((0.25f, Localized.Text("GoodEffectPrompt")), (_game.Engine.Sound.Music.Volume, panel.EffectsDetail.Text));

        Press(panel, button);
        Assert.False(panel.Exists());
        // The slider was set to 0, but a confirmed 0 counts as 0.1, so the camera turns at 72.
        // After "No" it keeps 0.5, which makes 360.
        Assert.Equal(720 * sensitivity, UIBackgroundScene.Instance!.CS.X_MouseSensitivity);

        _game.Restart();
        _game.LogIn();
        Assert.Equal((0.25f, quality), (_game.Engine.Sound.Music.Volume, _game.Engine.Graphics.Quality));
        // The aim is stored in both rows, the steering only after "Yes". The default of 1 keeps a
        // missing entry from passing for 0.
        Assert.Equal((0, steering), (Stored.GetInt($"{player}AimAuto", 1), Stored.GetText($"{player}GameControl")));
    }

    [Fact]
    public void The_small_box_leaves_volumes_alone_and_a_reset_undoes_its_switches()
    {
        // Differs from the 0.7 of a reset, so the test can tell a volume left alone from one set
        // back.
        PlayerSettings.MusicVolume = 0.4f;
        SettingBox box = Open<SettingBox>("SettingBox");
        Assert.True(box.MusicButton.IsOn);
        box.SoundButton.IsOn = box.AimButton.IsOn = false;
        Assert.Equal((0, 0.4f, false), (_game.Engine.Sound.EffectVolume, _game.Engine.Sound.Music.Volume, PlayerSettings.SecondaryAim));
        Press(box, "Close");

        SettingPanelView panel = Open<SettingPanelView>("SettingPanel");
        Press(panel, "Reset");
        // The reset has already taken effect, so leaving with "No" does not bring the old values
        // back.
        Press(panel, "No");
        Assert.Equal((0.7f, 0.7f, true), (_game.Engine.Sound.EffectVolume, PlayerSettings.MusicVolume, PlayerSettings.SecondaryAim));
    }

    [Fact]
    public void Another_language_brings_a_new_hub_confirms_nothing_and_is_there_at_the_next_start()
    {
        // Kept for comparison, as an instance alone would not show that the hub has been built
        // anew.
        MainScene? before = MainScene.Instance;
        SettingPanelView panel = Open<SettingPanelView>("SettingPanel");
        panel.JoystickMode.IsOn = true;
        Press(panel, "Language");
        LanguageBox box = _game.Engine.Scenes.Find("UI Root/LanguageBox(Clone)")!.Need<LanguageBox>();
        Assert.Equal("한국어", box.Grid.Child("Korean")!.GetBelow<Label>()!.Text);
        box.Grid.Child("Korean")!.Need<Toggle>().IsOn = true;
        Press(box, "Yes");

        _game.PlayUntil(() => MainScene.Instance is { } hub && hub != before);
        // The panel opens again in the new hub with its unconfirmed tick, while the player's
        // settings remain without the joystick.
        _game.PlayUntil(() => _game.Engine.Scenes.Find(UiRoot.Name)?.GetBelow<SettingPanelView>() is { JoystickMode.IsOn: true });
        Assert.False(PlayerSettings.UsesJoystick);
        _game.Restart();
        _game.LogIn();
        Assert.Equal(("설정", "ko"), (Localized.Text("settings_title"), _game.Engine.Texts.Tag));
    }

    [Fact]
    public void The_page_of_collected_data_tells_who_the_player_is()
    {
        Press(Open<SettingPanelView>("SettingPanel"), "Collected");

        Node page = _game.Shown<WebPagePanel>().Sections;
        Assert.Contains(UserData.Instance.Info!.Name!, page.Children[0].Child("Text")!.Need<Label>().Text);
    }

    [Fact]
    public void Closing_the_account_logs_out_before_its_page_shows()
    {
        Press(Open<SettingPanelView>("SettingPanel"), "Leave");
        ConfirmPanel.current!.OkButton.Click();

        _game.PlayUntil(() => _game.Engine.Scenes.Find(UiRoot.Name)?.GetBelow<WebViewController>() is not null);
        // Checked as soon as the page is there: by then the connection must be closed and the
        // loading scene in place.
        Assert.Equal((SceneLoader.Loading, false), (SceneLoader.loadedSceneName, OnlineManager.ServiceConnection.IsConnected));
    }

    private static void Press(Component panel, string button) => panel.Node.Descendant(button)!.Need<Button>().Click();

    private T Open<T>(string template)
        where T : Component
    {
        T panel = UiRoot.Open<T>(template)!;
        // Gives the new panel its first frames before a test touches its controls.
        _game.Engine.Play(seconds: 0.1);
        return panel;
    }
}
