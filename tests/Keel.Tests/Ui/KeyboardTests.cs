/*
 * Checks how the keyboard picks, keeps and presses controls. Tests lay out buttons around the
 * centre of the screen, send keys through Press and read Target, the name of the control the keys
 * are on. Each button writes its name into the log when clicked, so the log tells what was really
 * pressed and in which order. Building or destroying controls takes effect over frames, which is
 * why tests call Press without keys before they look.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

public sealed class KeyboardTests : UiTest
{
    private readonly List<string> _log = [];

    private string? Target => Engine.Ui.Keyboard.Target?.Node.Name;

    private Node Button(string name, float x, float y, Node? parent = null, bool isDefault = false)
    {
        Node node = Add<Box>(parent ?? Root, name, 100, 60, x, y).Node;
        node.Add<Button>(button => button.IsDefault = isDefault).Clicked.Add(() => _log.Add(name));
        return node;
    }

    private void Press(params Key[] keys)
    {
        // The keys are held for one frame and released in the next, so pressing the same key twice
        // counts as two strokes. Arrange comes first so that input meets the present layout.
        foreach (Key[] down in (Key[][])[keys, []])
        {
            Engine.Ui.Arrange();
            Engine.Input.Update([], keysDown: down);
            Engine.Play(1 / 60.0);
        }
    }

    [Fact]
    public void Keys_reach_every_control_that_the_mouse_could_press_and_press_it()
    {
        Button("left", -200, 0);
        Button("middle", 0, 20);
        Button("right", 200, 0);
        Button("below", 40, -200);
        Button("disabled", 0, 200).Get<Button>()!.CanPress = false;
        Button("covered", 400, 0);
        Add<Box>(Root, "cover", 120, 80, 400, 0).Node.Add<TouchArea>();

        // Tab begins at "left" although "middle" is 20 higher, so a small difference in height
        // does not make a new row. The second Right finds only "covered", which lies under a touch
        // area, and Up only "disabled", so the target stays on "right".
        Press(Key.Tab);
        Assert.Equal("left", Target);
        Press(Key.Tab);
        Press(Key.Right);
        Press(Key.Right);
        Assert.Equal("right", Target);
        Press(Key.Up);
        Assert.Equal("right", Target);
        Press(Key.Left);
        Press(Key.Down);
        Press(Key.Enter);
        // Going backwards from "below" leads to "right", the last of the row above.
        Press(Key.LeftShift, Key.Tab);
        Press(Key.Space);
        Assert.Equal(["below", "right"], _log);

        // A mouse that reports a position takes the target away from the keys.
        Engine.Input.Update([new PointerState(PointerState.Mouse, new Vector2(500, 500), IsDown: false)]);
        Assert.Null(Target);
    }

    [Fact]
    public void Enter_answers_a_question_and_the_keys_return_to_what_asked_it()
    {
        Button("first", -300, 0);
        Button("ask", -300, -200)
            .Get<Button>()!
            .Clicked.Add(() =>
            {
                Node question = Add<Panel>(Root, "question", 5000, 5000).Node;
                // The touch area covers the whole screen, so the buttons beneath can't be reached
                // while the question is open. "yes" gets the keys as the default, although "Close"
                // stands above it.
                question.Add<TouchArea>();
                question.Add<EscapeKey>(key => key.Buttons = ["Close"]);
                Button("Close", 0, 200, question);
                Button("yes", 0, 0, question, isDefault: true).Get<Button>()!.Clicked.Add(question.Destroy);
            });
        Press(Key.Tab);
        Press(Key.Down);
        Press(Key.Enter);
        Press();
        Assert.Equal("yes", Target);
        Press(Key.Enter);
        Press();
        Assert.Equal("ask", Target);
        Assert.Equal(["ask", "yes"], _log);
    }

    [Fact]
    public void Space_presses_nothing_for_a_player_who_has_not_turned_to_the_keys()
    {
        Button("Continue", 0, 0, isDefault: true).Get<Button>()!.Clicked.Add(() => Button("next battle", 0, -200, isDefault: true));
        // The default button is the target from the start, but Space works only after a key such
        // as Tab has shown that the player uses the keyboard. Without that rule, each stroke could
        // press a button, and then the default one that appears after it.
        for (int i = 0; i < 4; i++)
            Press(Key.Space);
        Assert.Equal(("Continue", 0), (Target, _log.Count));
        // Only one click is expected: the stroke that presses "Continue" must not also press the
        // button it brings up.
        Press(Key.Tab);
        Press(Key.Space);
        Assert.Equal(["Continue"], _log);
    }

    [Fact]
    public void The_keys_find_their_control_again_when_its_screen_was_left_and_made_anew()
    {
        Node screen = Screen();
        Press(Key.Tab);
        Press(Key.Down);
        screen.Destroy();
        Node other = Button("other", 0, 0);
        Press();
        // The pause gives the keys time to give up the control that is gone and settle on "other".
        Engine.Play(0.4);
        Press();
        Assert.Equal("other", Target);

        other.Destroy();
        Press();
        // These are new nodes with the old names and places, so the target can't be found again by
        // comparing nodes. The detour over "other" and the frames without any button must not make
        // the keys forget "second".
        Screen();
        Press();
        Press();
        Assert.Equal("second", Target);

        Node Screen()
        {
            Node made = Add<Panel>(Root, "screen", 2000, 2000).Node;
            Button("first", 0, 200, made);
            Button("second", 0, 0, made);
            return made;
        }
    }

    [Fact]
    public void Sliders_move_fields_are_typed_into_and_lists_scroll_along()
    {
        Slider slider = Add<Box>(Root, "slider", 200, 40, 0, 300).Node.Add<Slider>();
        Node field = Add<Box>(Root, "field", 200, 60, 0, 200).Node;
        Add<Label>(field, "Text", 200, 60);
        TextInput input = field.Add<TextInput>();
        Panel view = Add<Panel>(Root, "view", 200, 150, 0, 0);
        view.Clips = true;
        Node list = Add<Widget>(view.Node, "list", 200, 1000).Node;
        for (int i = 0; i < 10; i++)
            Button($"row{i}", 0, 450 - (100 * i), list);
        view.Node.Add<ScrollView>();

        Press(Key.Tab);
        // Right moves the slider by 0.05, from 0.5 to 0.55, instead of leaving it, and Enter
        // changes nothing.
        slider.Value = 0.5f;
        Press(Key.Right);
        Press(Key.Enter);
        Assert.Equal(0.55f, slider.Value, 0.001);
        Press(Key.Tab);
        Assert.True(input.HasFocus);
        input.Write("Hood");
        // Leaving the field by Tab ends the typing but keeps the text.
        Press(Key.Tab);
        Assert.Equal(("row0", false, "Hood"), (Target, input.HasFocus, input.Text));
        // Rows are 100 apart in a view only 150 high, so most are clipped at first. Each Down has
        // to scroll the next row into view, and the second of play lets that movement finish
        // before the next key.
        for (int i = 0; i < 9; i++)
        {
            Press(Key.Down);
            Engine.Play(1);
        }
        Assert.Equal("row9", Target);
    }
}
