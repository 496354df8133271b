/*
 * Checks the layout and drawing order of widgets: canvas size, anchors, depths, panels, fading and
 * clipping. A test changes the tree or the window, then plays a frame or calls Drawn, which
 * arranges everything anew, and compares rectangles or the names in the order they are drawn.
 * Panels do not appear among those names themselves; they only order, fade and clip what lies in
 * them.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

public sealed class WidgetTests : UiTest
{
    [Theory]
    [InlineData(1920, 1080, 3264, 1836)]
    [InlineData(800, 600, 2448, 1836)]
    [InlineData(2560, 1080, 4352, 1836)]
    [InlineData(600, 900, 2448, 3672)]
    public void The_canvas_keeps_its_height_and_follows_the_windows_shape(float width, float height, float unitsWide, float unitsHigh)
    {
        Engine.Ui.WindowSize = new Vector2(width, height);
        Engine.Play(0.02);
        // The height is 1836 as long as the width stays at 2448 or more. A window of 600 by 900
        // would give only 1224, so the width is held at 2448 and the height grows to 2448 * 900 /
        // 600 = 3672.
        Assert.Equal(unitsWide, Screen.Width, 0.5f);
        Assert.Equal(unitsHigh, Screen.Height, 0.5f);
        // The lower right corner of the canvas, (width / 2, -height / 2), must fall on the lower
        // right corner of the window, where y runs downwards from the top.
        Assert.Equal(new Vector2(width, height), Screen.ToWindow(new Vector2(Screen.Width, -Screen.Height) / 2));
    }

    [Fact]
    public void Anchors_hold_sides_to_other_widgets_in_any_window()
    {
        Box bar = Add<Box>(Root, "Bar", 10, 154);
        (bar.Left, bar.Right, bar.Top) = (0, 0, 0);
        Box page = Add<Box>(Root, "Page");
        page.AnchorTo(Root, top: -154);
        Box half = Add<Box>(page.Node, "Half");
        (half.Left, half.Right, half.Height) = (Anchor.Parse("Bar:50%+10", null), Anchor.Parse("20", null), 50);
        foreach (float width in new[] { 1440f, 1920f, 2560f })
        {
            Engine.Ui.WindowSize = new Vector2(width, 1080);
            Engine.Play(0.02);
            Rect screen = Screen.Rect,
                pageRect = page.RectIn(Root),
                halfRect = half.RectIn(Root);
            Assert.Equal(screen.Max.Y - 154, bar.RectIn(Root).Min.Y, 0.1f);
            Assert.Equal(screen.Max.Y - 154, pageRect.Max.Y, 0.1f);
            Assert.Equal(screen.Min.X, pageRect.Min.X, 0.1f);
            // The bar spans the screen, so its middle is x 0 and "50%+10" gives 10. A plain "20"
            // on the right side means 20 inwards from the right edge.
            Assert.Equal(
                (10, screen.Max.X - 20),
                (MathF.Round(halfRect.Min.X), halfRect.Max.X),
                (a, b) => a.Item1 == b.Item1 && MathF.Abs(a.Item2 - b.Item2) < 0.1f
            );
        }
    }

    [Fact]
    public void A_widget_stays_where_it_is_when_what_it_held_on_to_is_gone()
    {
        Box bar = Add<Box>(Root, "Bar", 10, 100);
        Box note = Add<Box>(Root, "Note", 50, 50);
        note.Top = Anchor.At(0, 0, bar.Node);
        Engine.Play(0.02);
        float height = note.Node.LocalPosition.Y;
        bar.Node.Destroy();
        Engine.Play(0.02);
        // The bar reaches from -50 to 50. The note's top holds on to its lower side, so the note,
        // 50 high, has its centre at -50 - 25 = -75.
        Assert.Equal((-75f, height), (height, note.Node.LocalPosition.Y));
    }

    [Fact]
    public void Widgets_lie_in_tree_order_unless_a_depth_or_a_panel_lifts_them()
    {
        Box a = Add<Box>(Root, "a");
        Add<Box>(a.Node, "a1");
        Panel panel = Add<Panel>(Root, "panel");
        Add<Box>(panel.Node, "p1").Depth = 5;
        Add<Box>(panel.Node, "p2");
        Box b = Add<Box>(Root, "b");
        // The depth 5 of p1 counts only inside its panel: it puts p1 after p2 but not above b.
        Assert.Equal(["a", "a1", "p2", "p1", "b"], Drawn());
        b.Depth = -1;
        Assert.Equal(["b", "a", "a1", "p2", "p1"], Drawn());
        // Raises a together with a1, so both pass the panel, and p1 with its depth 5 does not stay
        // above them.
        a.AddDepthBelow(1);
        Assert.Equal(["b", "p2", "p1", "a", "a1"], Drawn());
        panel.PanelDepth = 10;
        Assert.Equal(["b", "a", "a1", "p2", "p1"], Drawn());
        b.Node.Destroy();
        // Even a large widget depth does not bring a above a panel that has a higher PanelDepth.
        a.AddDepthBelow(99);
        Assert.Equal(["a", "a1", "p2", "p1"], Drawn());
        a.Node.Active = false;
        panel.Node.Destroy();
        Assert.Empty(Drawn());
    }

    [Fact]
    public void A_lifted_panel_stays_below_a_higher_screen()
    {
        Panel lifted = Add<Panel>(Root, "panel");
        lifted.PanelDepth = 100;
        Add<Box>(lifted.Node, "dialog");
        Add<Box>(new Node("over").Add<Screen>(screen => screen.Order = 1).Node, "curtain");
        // The order of the screens is compared before the depth of panels, so 100 does not beat an
        // Order of 1.
        Assert.Equal(["dialog", "curtain"], Drawn());
    }

    [Fact]
    public void Alpha_fades_all_below_and_panels_clip()
    {
        Panel panel = Add<Panel>(Root, "panel", 200, 200);
        panel.Clips = true;
        panel.Alpha = 0.5f;
        Box inside = Add<Box>(panel.Node, "inside", x: 90);
        inside.Alpha = 0.5f;
        Add<Box>(panel.Node, "outside", x: 400);
        // The panel shows x from -100 to 100. One box covers 40 to 140 and is kept, as part of it
        // is visible; the other begins at 350 and is left out of the list.
        Assert.Equal(["inside"], Drawn());
        DrawItem item = Engine.Ui.DrawList.Items[0];
        Assert.Equal(0.25f, item.Alpha, 0.001f);
        // The clip is given in window pixels, hence the scale.
        Assert.Equal(200 * Screen.Scale, item.Clip.Width, 0.01f);
    }
}
