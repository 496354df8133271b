/*
 * Gives each UI test its own engine, a root node with a screen, and helpers that build widgets,
 * move the mouse and read the draw list. Positions are counted from the canvas centre with y
 * pointing up. Mouse and Drawn arrange the widgets first, so a test may change the tree and look
 * at the result at once.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

/// <summary>A headless screen with a mouse.</summary>
public abstract class UiTest : IDisposable
{
    protected UiTest()
    {
        Engine = new Engine();
        // Whatever the engine logs is collected, and Dispose fails the test if there was anything.
        Engine.Log.Write = (_, text) => Problems.Add(text);
        Root = new Node("UI Root");
        Screen = Root.Add<Screen>();
    }

    protected Engine Engine { get; }

    protected List<string> Problems { get; } = [];

    protected Node Root { get; }

    protected Screen Screen { get; }

    public void Dispose()
    {
        Engine.Dispose();
        Assert.Empty(Problems);
    }

    protected static T Add<T>(Node parent, string name, float width = 100, float height = 100, float x = 0, float y = 0)
        where T : Widget, new()
    {
        // The node stays inactive until its place and size are set, so the widget does not wake up
        // with default values.
        var node = new Node(name, parent, active: false) { LocalPosition = new Vector3(x, y, 0) };
        T widget = node.Add<T>(w => w.Size = new Vector2(width, height));
        node.Active = true;
        return widget;
    }

    /// <summary>Puts the mouse to a place of the canvas and plays a frame.</summary>
    protected void Mouse(float x, float y, bool down, float wheel = 0)
    {
        Engine.Ui.Arrange();
        Engine.Ui.Pointers.Update([new PointerState(PointerState.Mouse, Screen.ToWindow(new Vector2(x, y)), down)], new Vector2(0, wheel));
        Engine.Play(1 / 60.0);
    }

    protected void Click(float x, float y)
    {
        // The first move brings the pointer there with the button up, so that the second one is a
        // new press.
        Mouse(x, y, false);
        Mouse(x, y, true);
        Mouse(x, y, false);
    }

    protected List<string> Drawn()
    {
        Engine.Ui.Arrange();
        var names = new List<string>();
        foreach (ref readonly DrawItem item in Engine.Ui.DrawList.Items)
            names.Add(item.Widget.Node.Name);
        return names;
    }
}
