/*
 * Drives a battle by simulated keys, buttons and mouse, and checks when input reaches the ship and
 * when the mouse is captured. The outcome is read from the player's ship, such as the gear in
 * Physics.Stall, or from the engine's input state. xUnit builds a new instance for each case, so
 * every case plays its own Fletcher battle, which Dispose ends. After a change of state the tests
 * let a moment of battle pass before they look, because the controls react as time is played.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Battle;

public sealed class KeyAndMouseTests : IDisposable
{
    private readonly Hands _hands = new("Fletcher");

    public void Dispose() => _hands.Dispose();

    [Theory]
    [InlineData("hidden", true)]
    [InlineData("faded", true)]
    [InlineData("disabled", true)]
    [InlineData("untouchable", true)]
    [InlineData("covered", false)]
    [InlineData("locked", false)]
    public void A_key_does_nothing_while_a_click_could_not_reach_its_button(string obstacle, bool staysCaptured)
    {
        Node button = _hands.Find("ForwardButton");
        // The obstacle is only prepared here. It comes into force after the first press, which
        // shows that the key worked until then.
        Action block = obstacle switch
        {
            "hidden" => () => button.Active = false,
            "faded" => () => GameScene.Instance!.GameStallSlider.Need<Widget>().Alpha = 0,
            "disabled" => () => button.Need<Button>().CanPress = false,
            "untouchable" => () => button.Need<TouchArea>().Enabled = false,
            "covered" => () => _hands.Engine.Assets.Template("ModalBox")!.Spawn(GameScene.Instance!.Node),
            _ => () => _hands.Engine.Ui.Locks.Take(GameScene.Instance!),
        };
        // This press brings the gear to 1. Were the second one to get through, the gear would be
        // 2.
        _hands.Press(Key.W);

        block();
        _hands.Wait(0.1);
        _hands.Press(Key.W);

        Assert.Equal(1, _hands.Own.Physics.Stall);
        Assert.Equal(staysCaptured, _hands.Engine.Input.Mouse.IsCaptured);
    }

    [Fact]
    public void Texts_name_the_keys_by_the_letters_of_the_players_keyboard()
    {
        // Only W is moved, to Z; other characters pass unchanged, so S and 1 keep their names.
        _hands.Engine.Input.Layout = static american => american == 'W' ? 'Z' : american;
        Assert.Equal(["Z", "S", "1"], new[] { KeyAction.Ahead, KeyAction.Astern, KeyAction.HighExplosive }.Select(KeyNames.Of));
    }

    [Fact]
    public void The_click_that_captures_the_mouse_again_does_not_fire()
    {
        int requests = 0;
        DDControlPanel.On_AttackButtonClicked.Add(_ => requests++);
        InputState input = _hands.Engine.Input;
        // Losing the focus frees the mouse, and regaining it does not capture it again: that takes
        // a click.
        input.HasWindowFocus = false;
        _hands.Wait(0.1);
        input.HasWindowFocus = true;
        _hands.Wait(0.1);
        Assert.False(input.Mouse.IsCaptured);

        // No shot may be requested during the whole hold, not just in its first frame.
        _hands.Hold(0.2, Key.MouseLeft);
        Assert.Equal((true, 0), (input.Mouse.IsCaptured, requests));

        _hands.Wait(0.1);
        _hands.Press(Key.MouseLeft);
        Assert.Equal(1, requests);
    }

    [Fact]
    public void The_quick_chat_frees_the_mouse_and_leaves_the_keys_to_the_ship()
    {
        UiRoot.Open<QuickPanel>("QuickPanel")!.ShowOrHidePanel(true);
        _hands.Wait(0.1);

        _hands.Press(Key.Up, Key.Up);

        Assert.Equal((false, 2), (_hands.Engine.Input.Mouse.IsCaptured, _hands.Own.Physics.Stall));
        Assert.Null(_hands.Engine.Ui.Keyboard.Target);
    }

    [Fact]
    public void The_mouse_is_free_after_the_end_and_outside_the_battle()
    {
        _hands.Battle.Manager.IsBattleEnd = true;
        _hands.Wait(0.1);
        Assert.False(_hands.Engine.Input.Mouse.IsCaptured);

        // The flag is taken back so that the second check rests on the change of scene and not on
        // the ended battle.
        _hands.Battle.Manager.IsBattleEnd = false;
        _hands.Wait(0.1);
        _hands.Engine.Scenes.Load("EmptyScene");
        _hands.Wait(0.1);
        Assert.False(_hands.Engine.Input.Mouse.IsCaptured);
    }

    [Fact]
    public void The_controls_work_in_the_next_battle_too()
    {
        _hands.Press(Key.W, Key.W, Key.Four);
        _hands.Battle.Start(
            new SkirmishSetup(TestBattle.OpenSea, [new("Fletcher", Vector3.Zero)], [new("Iowa", new Vector3(900, 0, 0))])
            {
                RobotsThink = false,
            }
        );
        _hands.Wait(0.2);

        // The gear starts from 0 again: one press gives 1, where a gear of 2 kept from the first
        // battle would not.
        _hands.Press(Key.W, Key.Three);

        Assert.Equal(1, _hands.Own.Physics.Stall);
        Assert.True(_hands.Own.Radar.IsTorpedoMode);
    }

    [Fact]
    public void Steering_and_aiming_torpedoes_allocate_nothing()
    {
        _hands.Press(Key.W, Key.Three);
        // Made once outside the measured frames, as a new array in each would count against the
        // limit.
        Key[] held = [Key.D];
        // Warms up first, so that what is allocated on first use stays out of the measurement.
        Steer(frames: 300);

        // The battle's clock allocates a little each second; the smallest object in every frame would be 2,400 bytes.
        Assert.InRange(Allocations.Least(runs: 6, () => Steer(frames: 100)), 0, 2300);

        void Steer(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                _hands.Engine.Input.Update([], default, held);
                _hands.Battle.Play(1.0 / 60);
            }
        }
    }
}
