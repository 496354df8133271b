/*
 * Checks what covers the screen between scenes and before play: the transition, the logo, lock
 * panels and the read-me. The first test plays a whole game, the others only a bare screen, whose
 * time they advance by hand.
 */
using Keel;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public sealed class TransitionTests
{
    [Fact]
    public void A_transition_goes_to_the_last_target_and_holds_the_input_until_it_has_shown_100()
    {
        using var game = new PlayedGame();
        game.Logged.Expect("no scene 'Nowhere'");
        game.LogIn();
        GameManager.ShareManager().TranslateLevel("Nowhere");
        // Follows the first call with no frame between, so the missing scene must not stop this
        // one.
        GameManager.ShareManager().TranslateLevel(SceneLoader.Main);
        game.PlayUntil(() => MidScene.HideRadar);
        MidScene transition = game.Engine.Scenes.Find("Transition")!.Need<MidScene>();
        Assert.DoesNotContain("匹配提示", transition.TipsLabel.Text);
        Assert.NotNull(transition.BgSprite.Texture);
        // The condition is tested again and again, so the lock is checked all the way and not just
        // at the end.
        game.PlayUntil(() =>
        {
            Assert.True(game.Engine.Ui.Locks.IsLocked);
            return !MidScene.HideRadar;
        });
        Assert.Equal(("100%", SceneLoader.Main), (transition.ProgressBar.Percent.Text, SceneLoader.loadedSceneName));
        game.PlayUntil(() => !transition.Exists() && !game.Engine.Ui.Locks.IsLocked);

        GameManager.ShareManager().TranslateLevel("Nowhere");
        game.Message("scene_failed");
        Assert.Equal(SceneLoader.Loading, SceneLoader.loadedSceneName);
    }

    [Fact]
    public void Covers_go_by_themselves_and_the_newest_lock_when_told()
    {
        using var screen = new TestScreen();
        LogoPanel logo = LogoPanel.Show()!;
        LockPanel.Show();
        LockPanel.Show();
        // Two locks less one leaves one at 0.9 seconds. The second goes when told at 2.8, and the
        // logo is gone by itself at 3.2.
        LockPanel.Hide();
        screen.Play(0.9);
        Assert.Single(screen.Root.AllBelow<LockPanel>());
        screen.Play(1.9);
        LockPanel.Hide();
        Assert.Equal([logo.Node], screen.Root.Children);
        screen.Play(0.4);
        Assert.Empty(screen.Root.Children);
    }

    [Fact]
    public void The_read_me_lets_on_only_who_ticks_both_boxes_and_asks_once()
    {
        using var screen = new TestScreen();
        int passed = 0;
        ReadMePanel.Show(() => passed++);
        screen.Play(0.1);
        ReadMePanel panel = screen.Root.GetBelow<ReadMePanel>()!;
        panel.Terms.IsOn = true;
        Assert.False(panel.AgreeButton.CanPress);
        panel.Privacy.IsOn = true;
        panel.AgreeButton.Click();
        screen.Play(1.2);
        ReadMePanel.Show(() => passed++);
        // No frame is played after the second Show, so its callback must have run at once.
        Assert.Equal(2, passed);
    }
}
