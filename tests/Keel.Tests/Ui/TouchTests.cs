/*
 * Checks how mouse input reaches buttons, toggles, sliders and text fields, and when it is held
 * back. Each test places widgets around the canvas centre, moves the mouse with the helpers of
 * UiTest, and has the widgets' events write to _log. Comparing _log at the end therefore proves
 * the order of the events as well as the absence of others.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

public sealed class TouchTests : UiTest
{
    private readonly List<string> _log = [];

    private Node Button(string name, float x, float y = 0, float size = 100)
    {
        Node node = Add<Box>(Root, name, size, size, x, y).Node;
        // The type is written as Keel.Button because the method Button hides its name in an
        // expression. Current is read while the click is being handled; afterwards it is null
        // again.
        node.Add<Button>().Clicked.Add(() => _log.Add(Keel.Button.Current!.Node.Name));
        return node;
    }

    [Fact]
    public void The_topmost_button_under_the_mouse_is_clicked()
    {
        Button("below", 0);
        Node above = Button("above", 40);
        // The buttons cover -50 to 50 and -10 to 90, so x 20 lies on both and x -40 on the lower
        // one alone.
        Click(20, 0);
        Click(-40, 0);
        above.Get<TouchArea>()!.Enabled = false;
        Click(20, 0);
        Assert.Equal(["above", "below", "below"], _log);
        Assert.Null(Keel.Button.Current);
    }

    [Fact]
    public void A_press_that_ends_elsewhere_is_no_click()
    {
        Node node = Button("a", 0);
        TouchArea area = node.Get<TouchArea>()!;
        area.Pressed.Add(() => _log.Add("pressed"));
        area.DraggedOut.Add(() => _log.Add("out"));
        area.Released.Add(() => _log.Add("released"));
        Mouse(0, 0, true);
        Assert.Equal(ButtonState.Pressed, node.Get<Button>()!.State);
        Assert.True(Engine.Ui.Pointers.IsTaken(PointerState.Mouse));
        // The button is still down here, so this is a drag off the area. The release that follows
        // is reported to the same area, but no click with the name "a" is logged.
        Mouse(300, 0, true);
        Mouse(300, 0, false);
        Assert.Equal(["pressed", "out", "released"], _log);
        Assert.False(Engine.Ui.Pointers.IsTaken(PointerState.Mouse));
    }

    [Fact]
    public void A_disabled_button_takes_the_press_and_does_nothing()
    {
        Button("below", 0);
        Button top = Button("top", 0).Get<Button>()!;
        top.CanPress = false;
        Click(0, 0);
        Assert.Equal((0, ButtonState.Disabled), (_log.Count, top.State));
        top.CanPress = true;
        Click(0, 0);
        Assert.Equal(["top"], _log);
        // Switching the component off differs from CanPress: the state goes back to Normal. The
        // count stays at 1, so the click does not fall through to the button below either.
        top.Enabled = false;
        Click(0, 0);
        Assert.Equal((1, ButtonState.Normal), (_log.Count, top.State));
    }

    [Fact]
    public void An_icon_that_only_has_a_tip_leaves_the_click_to_the_card_it_lies_on()
    {
        Node card = Button("card", 0);
        Button icon = Add<Box>(card, "icon", 50, 50).Node.Add<Button>();
        Click(0, 0);
        // Until now nothing listened to the icon's click, so the card got it. With a listener the
        // icon takes it for itself.
        icon.Clicked.Add(() => _log.Add("icon"));
        Click(0, 0);
        Assert.Equal(["card", "icon"], _log);
    }

    [Fact]
    public void A_button_that_opened_another_screen_looks_normal_when_it_shows_again()
    {
        Node node = Button("a", 0);
        Button button = node.Get<Button>()!;
        button.Clicked.Add(() => node.Active = false);
        Click(0, 0);
        // The mouse leaves while the node is hidden, so the button has to drop its hover and
        // pressed look without seeing the pointer go.
        Mouse(300, 0, false);
        node.Active = true;
        Assert.Equal(ButtonState.Normal, button.State);
    }

    [Fact]
    public void Every_holder_of_an_input_lock_must_let_go()
    {
        Button("a", 0);
        // The lock holders stand at x 900, out of the way of the clicks at 0.
        Node first = Add<Box>(Root, "first", x: 900).Node,
            second = Add<Box>(Root, "second", x: 900).Node;
        InputLock one = Engine.Ui.Locks.Take(first.Get<Box>()!);
        Engine.Ui.Locks.Take(second.Get<Box>()!);
        Click(0, 0);
        one.Dispose();
        Click(0, 0);
        Assert.Empty(_log);
        // Hiding the holder ends its lock without a Dispose; destroying the holder does the same
        // below.
        second.Active = false;
        Click(0, 0);
        Assert.Single(_log);

        Engine.Ui.Locks.Take(first.Get<Box>()!);
        first.Destroy();
        Click(0, 0);
        Assert.Equal(2, _log.Count);
    }

    [Fact]
    public void One_toggle_of_a_group_is_on_and_silence_is_possible()
    {
        Toggle[] tabs = [.. Enumerable.Range(0, 3).Select(i => Add<Box>(Root, $"{i}", x: i * 200).Node.Add<Toggle>(t => t.Group = 6))];
        foreach (Toggle t in tabs)
            t.Changed.Add(on => _log.Add($"{t.Node.Name} {on}"));
        tabs[0].SetSilently(true);
        // The first click turns toggle 0 off before it turns toggle 1 on. The second one hits a
        // toggle that is already on and changes nothing.
        Click(200, 0);
        Click(200, 0);
        Assert.Equal(["0 False", "1 True"], _log);
        Assert.Equal([false, true, false], tabs.Select(t => t.IsOn));
    }

    [Fact]
    public void A_slider_follows_the_mouse_in_steps()
    {
        Slider slider = Add<Box>(Root, "s", 400, 20).Node.Add<Slider>(s => s.Steps = 5);
        slider.Changed.Add(v => _log.Add($"{v}"));
        // Five steps give the values 0, 0.25, 0.5, 0.75 and 1. The press lies at 10 / 400 = 0.025,
        // which rounds to the 0 the slider already has, so no change is reported.
        Mouse(-190, 0, true);
        // The pointer is far below the slider, but the drag goes on: 210 / 400 = 0.525 rounds to
        // 0.5. Past the right end the value stops at 1.
        Mouse(10, 100, true);
        Mouse(900, 0, true);
        Mouse(900, 0, false);
        Assert.Equal(["0.5", "1"], _log);
    }

    [Fact]
    public void A_field_takes_what_its_kind_allows()
    {
        Node node = Add<Box>(Root, "field", 300, 60).Node;
        Add<Label>(node, "Label", 0, 0);
        TextInput field = node.Add<TextInput>(f => (f.Kind, f.MaxLength) = (TextKind.Name, 6));
        field.Changed.Add(_log.Add);
        Click(0, 0);
        Assert.True(field.HasFocus);
        // The space and the exclamation mark are dropped, which leaves "ab海军". Left and Backspace
        // then remove 海, and of the seven digits three fit before the limit of 6 is reached.
        field.Write("a b海军!");
        field.Press(EditKey.Left);
        field.Press(EditKey.Backspace);
        field.Write("1234567");
        Assert.Equal("ab123军", field.Text);
        field.Press(EditKey.SelectAll);
        field.Press(EditKey.Cut);
        Assert.Equal(("", "ab123军"), (field.Text, Engine.Ui.Clipboard.Text));
        field.Press(EditKey.Paste);
        Assert.Equal("ab123军", _log[^1]);
        Click(800, 0);
        Assert.False(field.HasFocus);
    }
}
