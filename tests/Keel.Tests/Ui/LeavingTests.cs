/*
 * Checks who gets the Escape key and what remains of a destroyed dialog. Dialog builds a panel
 * whose EscapeKey names its Close button; a click on that button writes the dialog's name to
 * _heard and destroys the panel, so _heard shows who was reached and in what order. Escape plays
 * one fresh key stroke on the engine that UiTest owns.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

public sealed class LeavingTests : UiTest
{
    private readonly List<string> _heard = [];

    [Fact]
    public void Escape_goes_to_the_foremost_dialog_and_to_the_screen_only_when_nothing_covers_it()
    {
        Engine.Ui.Escaped.Add(() => _heard.Add("screen"));
        Node cover = Add<Widget>(Root, "Cover", 9000, 9000).Node;
        cover.Add<TouchArea>();
        Dialog("lifted", depth: 200);
        Dialog("later", depth: 100);
        Add<Box>(Add<Panel>(Root, "Toast").Node, "Line");

        // Three presses give two names: the third finds no dialog left, and the cover keeps it
        // from the screen.
        for (int i = 0; i < 3; i++)
            Escape();
        Assert.Equal(["lifted", "later"], _heard);

        cover.Destroy();
        Escape();
        Assert.Equal(["lifted", "later", "screen"], _heard);
    }

    [Fact]
    public void Escape_that_was_held_while_the_input_was_locked_does_nothing_afterwards()
    {
        Dialog("dialog", depth: 0);
        Engine.Play(0.1);
        using (Engine.Ui.Locks.Take(Screen))
            Engine.Input.Update([], keysDown: [Key.Escape]);
        // The key was already down during the locked update, so this update brings no new press.
        Engine.Input.Update([], keysDown: [Key.Escape]);
        Assert.Empty(_heard);
    }

    [Fact]
    public void What_is_destroyed_is_seen_leaving_for_a_moment_and_takes_no_touches()
    {
        Node dialog = Dialog("dialog", depth: 0);
        dialog.Add<Afterimage>(a => (a.By, a.Seconds) = (new Vector2(10, 0), 0.5f));
        Engine.Play(0.1);

        dialog.Destroy();
        // Click plays three frames of 1/60 s, about 0.05 of the 0.5 seconds, so the Close box is
        // still drawn but partly faded.
        Click(0, 0);
        DrawItem seen = Assert.Single(Engine.Ui.DrawList.Items.ToArray());
        Assert.InRange(seen.Alpha, 0.5f, 0.99f);
        Assert.Empty(_heard);

        Engine.Play(0.5);
        Assert.Empty(Drawn());
    }

    private Node Dialog(string name, int depth)
    {
        Panel dialog = Add<Panel>(Root, name);
        dialog.PanelDepth = depth;
        dialog.Node.Add<EscapeKey>(key => key.Buttons = ["Close"]);
        Add<Box>(dialog.Node, "Close")
            .Node.Add<Button>()
            .Clicked.Add(() =>
            {
                _heard.Add(name);
                dialog.Node.Destroy();
            });
        return dialog.Node;
    }

    private void Escape()
    {
        // Lets go of the key first, because a key that is still held does not count as pressed
        // again.
        Engine.Input.Update([]);
        Engine.Play(0.1);
        Engine.Input.Update([], keysDown: [Key.Escape]);
    }
}
