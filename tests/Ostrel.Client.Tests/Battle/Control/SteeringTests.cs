/*
 * Checks how keys, the telegraph and joystick mode set a ship's gear and rudder, and how damage,
 * grounding and the kind of battle affect them. Most tests build a Hands, act through it for some
 * battle time and read Physics.Stall, Physics.Steer or JoystickController.Own. Two start from
 * OffAnIsland, where sailing ahead ends on the shore. The gears run from -1 astern through 0 to 2
 * ahead.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public class SteeringTests
{
    [Fact]
    public void Each_press_shifts_one_notch_within_the_four_gears()
    {
        using var hands = new Hands("Fletcher");
        List<float> gears = [];

        // W and Up shift up, S and Down shift down. The third press finds the gear at 2 and the
        // seventh finds it at -1, so both leave it there.
        foreach (Key key in new[] { Key.W, Key.Up, Key.W, Key.S, Key.S, Key.Down, Key.S, Key.W })
        {
            hands.Press(key);
            gears.Add(hands.Own.Physics.Stall);
        }

        Assert.Equal([1, 2, 2, 1, 0, -1, -1, 0], gears);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    public void The_rudder_swings_alike_at_any_frame_rate_and_centres_twice_as_fast(int framesASecond)
    {
        using var hands = new Hands("Fletcher");

        // A second on A swings the input to about -0.70. Half a second without a key then takes
        // off 0.49, against an average of 0.35 per half second on the way out.
        hands.Hold(1, 1.0 / framesASecond, Key.A);
        Assert.Equal(-0.70f, JoystickController.Own!.TurningInput, 0.02f);

        hands.Hold(0.5, 1.0 / framesASecond);
        Assert.Equal(-0.21f, JoystickController.Own.TurningInput, 0.02f);
    }

    [Fact]
    public void A_gear_chosen_with_a_broken_rudder_comes_into_force_after_the_repair()
    {
        using var hands = new Hands("Fletcher");
        hands.Damage(BuffStatus.debuff_rudder_breakdown, seconds: 2);

        hands.Click("Telegraph", new Vector2(0, 70));
        // This second lies within the two of the breakdown, so gear and rudder both still read 0.
        hands.Hold(1, Key.D);
        Assert.Equal((0, 0), (hands.Own.Physics.Stall, hands.Own.Physics.Steer));

        // By now 2.5 seconds have passed and the breakdown is over. The gear chosen on the
        // telegraph was kept and takes effect without another click.
        hands.Wait(1.5);
        Assert.Equal(2, hands.Own.Physics.Stall);
    }

    [Fact]
    public void Joystick_mode_takes_over_the_gear_and_shifts_while_a_key_is_held()
    {
        using var hands = new Hands("Fletcher");
        hands.Press(Key.S);
        PlayerSettings.UsesJoystick = true;

        // A short press no longer shifts in this mode, so the gear stays at the -1 set before.
        hands.Press(Key.W);
        Assert.Equal(-1, hands.Own.Physics.Stall);

        // Two full shift times take the gear from -1 over 0 to 1; the extra 0.2 is margin and too
        // short for a third shift.
        hands.Hold(2.2 * hands.Own.shiftTime, Key.W, Key.D);
        Assert.Equal(1, hands.Own.Physics.Stall);
        Assert.True(hands.Own.Physics.Steer > 0.5f);

        PlayerSettings.AutoStop = true;
        hands.Wait(0.1);
        Assert.Equal(0, hands.Own.Physics.Stall);
    }

    [Fact]
    public void Running_aground_stops_the_engine_in_joystick_mode()
    {
        using Hands hands = OffAnIsland();
        PlayerSettings.UsesJoystick = true;
        JoystickController.Own!.UnSafeSetStall = 2;

        // Nobody touches the controls meanwhile, so the gear can only fall to 0 through the
        // grounding.
        hands.Battle.PlayUntil(() => JoystickController.Own.Stall == 0, seconds: 90);

        Assert.True(hands.Own.Physics.collisionHead);
    }

    [Fact]
    public void Who_stays_aground_is_told_to_back_off_until_he_does()
    {
        using Hands hands = OffAnIsland();
        Label advice = BattleInfoManager.Instance!.Aground;
        hands.Press(Key.W, Key.W);
        hands.Battle.PlayUntil(() => advice.IsShown && advice.Text.Contains("Back off"), seconds: 60);

        // Three notches down lead from 2 to -1, which is astern.
        hands.Press(Key.S, Key.S, Key.S);
        hands.Wait(1);

        Assert.DoesNotContain("Back off", advice.Text);
    }

    [Fact]
    public void The_voyage_is_reported_in_a_match_only()
    {
        using var hands = new Hands("Fletcher");
        hands.Press(Key.W, Key.W);
        hands.Battle.PlayUntil(() => hands.Own.Node.Position.Z > 70);

        // Sent outside a match, this must report nothing. Assert.Single below then proves that
        // only the second call did.
        hands.Own.Node.Send("SendDrivePacketsToServer");
        BattleManager.Mode = BattleManager.BattleMode.PVP;
        hands.Own.Node.Send("SendDrivePacketsToServer");

        BattleDrive drive = Assert.IsType<BattleDrive>(Assert.Single(hands.Reports));
        Assert.Equal(2, drive.Distance);
        Assert.Equal(hands.Own.maxVelocity, drive.Speed, 1.5);
    }

    /// <summary>
    /// A rudder of 0.05 still counts as straight ahead. With gear and rudder both at -1 the speed
    /// decides: 3 knots give Right and 6 give Left.
    /// </summary>
    [Theory]
    [InlineData(1, 0.05f, 20, ShipMoveHint.DirectionTag.Up)]
    [InlineData(0, 0, 20, ShipMoveHint.DirectionTag.Stop)]
    [InlineData(-1, -1, 3, ShipMoveHint.DirectionTag.Right)]
    [InlineData(-1, -1, 6, ShipMoveHint.DirectionTag.Left)]
    public void The_hint_shows_the_way_she_will_turn(float gear, float rudder, float knots, ShipMoveHint.DirectionTag hint) =>
        Assert.Equal(hint, ShipMoveHint.Wanted(gear, rudder, knots));

    /// <summary>
    /// The caller owns the result and must dispose it.
    /// </summary>
    private static Hands OffAnIsland() =>
        new(
            new TestBattle(
                new SkirmishSetup("TwinIslands", [new("Fletcher", new Vector3(940, 0, 1024), Heading: 270)], ["Fletcher"])
                {
                    RobotsThink = false,
                }
            )
        );
}
