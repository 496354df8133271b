/*
 * Drives the game's short messages and question panels on a TestScreen whose time moves only
 * through Play, so each wait is an exact number of seconds. The tests call GameUtil.Infor, Alarm
 * or Alert, then read the outcome through Line and Panel. Answers given by clicks land in _heard,
 * in the order in which the callbacks ran.
 */
using Keel;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Tests.Ui;

public sealed class DialogTests : IDisposable
{
    private readonly TestScreen _screen = new();
    private readonly List<string> _heard = [];

    public void Dispose() => _screen.Dispose();

    /// <summary>
    /// Gives an empty string when no ContentTips stands below the root, so an empty result also
    /// means that the line has gone.
    /// </summary>
    private string Line => _screen.Root.GetBelow<ContentTips>()?.Content.Text ?? "";

    private ConfirmPanel Panel => ConfirmPanel.current!;

    [Fact]
    public void A_line_goes_by_itself_and_the_next_one_waits_for_a_blank_moment()
    {
        GameUtil.Infor("full", stay: 1);
        _screen.Play(0.9);
        Assert.Equal("The hold is full.", Line);

        // The first line is still due when this comes, so the place goes blank at once and
        // "second" appears within the next 0.6 seconds.
        GameUtil.Infor("second", stay: 1);
        Assert.Equal("", Line);
        _screen.Play(0.6);
        Assert.Equal("second", Line);
        _screen.Play(1.2);
        Assert.Equal("second", Line);
        _screen.Play(0.5);
        Assert.Equal("", Line);

        // With no time played between them, the last one wins at once, and neither of the others
        // turns up later.
        GameUtil.Infor("third");
        GameUtil.Infor("fourth");
        GameUtil.Infor("fifth");
        Assert.Equal("fifth", Line);
        _screen.Play(0.6);
        Assert.Equal("fifth", Line);
    }

    /// <summary>A logged error would fail it.</summary>
    [Fact]
    public void A_line_that_comes_while_the_scene_changes_is_dropped()
    {
        GameUtil.Infor("first");
        GameUtil.Infor("second");
        // "second" is still waiting here, and "third" then comes with no root to stand on.
        _screen.Root.Destroy();
        _screen.Play(0.6);
        GameUtil.Infor("third");
        _screen.Play(0.6);
    }

    [Fact]
    public void An_alarm_has_one_button_and_can_insist_on_it()
    {
        GameUtil.Alarm("full", () => _heard.Add("ok"), noCloseBg: true);
        Assert.Equal("The hold is full.", Panel.TextLabel.Text);
        Assert.False(Panel.CancleButton.Node.Active);

        // With noCloseBg a click outside leaves the panel open; only the button closes it and
        // calls back.
        Panel.CloseBgButton.Click();
        Assert.True(Panel.Exists());
        Panel.OkButton.Click();
        Assert.False(Panel.Exists());
        Assert.Equal(["ok"], _heard);
    }

    [Theory]
    [InlineData("ok", false, "ok")]
    [InlineData("cancel", false, "cancel")]
    [InlineData("outside", false, "outside")]
    [InlineData("ok", true, "ok")]
    public void A_question_goes_with_its_answer_unless_the_scene_changes(string click, bool isJumpScene, string heard)
    {
        GameUtil.Alert("Sell?", () => _heard.Add("ok"), () => _heard.Add("cancel"), "For 3 gold", isJumpScene, () => _heard.Add("outside"));
        Assert.Equal("For 3 gold", Panel.SmallTextLabel.Text);

        (
            click switch
            {
                "ok" => Panel.OkButton,
                "cancel" => Panel.CancleButton,
                _ => Panel.CloseBgButton,
            }
        ).Click();
        Assert.Equal(heard, string.Join(',', _heard));
        // With isJumpScene the answer is still heard, but the panel stays.
        Assert.Equal(isJumpScene, Panel.Exists());
    }

    [Fact]
    public void Only_the_newest_panel_is_removed()
    {
        GameUtil.Alert("first", null);
        // Kept in a local because current moves on with the next Alert.
        ConfirmPanel first = Panel;
        GameUtil.Alert("second", null);
        ConfirmPanel.RemoveCurrent();
        Assert.True(first.Exists());
        Assert.False(Panel.Exists());
    }

    [Fact]
    public void A_question_during_a_guide_stands_above_it()
    {
        var guide = new Node(GuideLayer.Root);
        GuideLayer.Step = new Node("Step", guide);
        GameUtil.Alert("Go on?", null);
        // The panel hangs from the parent of Step, not from Step itself.
        Assert.Equal(guide, Panel.Node.Parent);
    }
}
