/*
 * Checks the cooldown sprite and the reload bars of the weapon controls by playing battle time
 * through Hands and reading the widgets.
 */
using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests.Battle;

public class CooldownTests
{
    [Fact]
    public void A_cooldown_keeps_time_in_slow_frames_and_stands_still_while_paused()
    {
        using var hands = new Hands("Gato");
        CDSprite cooldown = hands.Find("B_Torpedo_F").Need<CDSprite>();
        cooldown.ShowCDAnimation(duration: 10, passedTime: 4, count: 3);

        hands.Battle.Play(3, frameLength: 0.1);
        cooldown.Pause = true;
        hands.Battle.Play(5);
        cooldown.Pause = false;
        hands.Battle.Play(0.1);
        // Of the 10 s, 4 are over at the start and 3.1 are played, while the 5 paused ones do not
        // count: 2.9 s remain, a fill of 0.29.
        Assert.Equal(0.29f, cooldown.sprite.Fill, 0.01f);

        hands.Battle.Play(3);
        Assert.Equal((true, 0, 3), (cooldown.CDFinished, cooldown.sprite.Fill, cooldown.Count));
    }

    [Theory]
    [InlineData("Iowa", 3, 3)]
    [InlineData("Fletcher", 9, 5)]
    [InlineData("Gato", 11, 6)]
    [InlineData("Essex", 0, 0)]
    public void Reload_bars_stand_in_at_most_two_rows(string ship, int bars, int firstRow)
    {
        using var hands = new Hands(ship);

        IReadOnlyList<Node> shown = hands.Find("TurretCDPanel").Children;

        // Bars with Y 0 form the first row, which takes the larger half when there are two: 5 of
        // 9, or 6 of 11.
        Assert.Equal((bars, firstRow), (shown.Count, shown.Count(static bar => bar.LocalPosition.Y == 0)));
    }
}
