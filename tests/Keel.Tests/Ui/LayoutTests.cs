/*
 * Checks grids, tables, scroll views and recycling lists by the places their children end up in.
 * Layouts settle while the engine plays, so tests change something, play for a moment and then
 * compare positions. Children are placed by their centres, with y growing upwards, so rows further
 * down have smaller y. Mouse drags are sent as a series of positions with the button down,
 * followed by one with it up.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

public sealed class LayoutTests : UiTest
{
    private static string Places(Node parent) =>
        string.Join(" ", parent.Children.Where(c => c.ActiveInTree).Select(c => $"{c.LocalPosition.X},{c.LocalPosition.Y}"));

    [Fact]
    public void A_grid_closes_the_gap_of_hidden_and_dying_children()
    {
        Widget box = Add<Widget>(Root, "grid", 320, 320);
        box.Pivot = Pivot.TopLeft;
        box.Node.Add<Grid>(g => g.Gap = new Vector2(10));
        Box[] cells = [.. Enumerable.Range(0, 5).Select(i => Add<Box>(box.Node, $"{i}"))];
        Engine.Play(0.02);
        // Cells are 100 wide with gaps of 10, so three need exactly 320 and their centres are at
        // 50, 160 and 270.
        Assert.Equal("50,-50 160,-50 270,-50 50,-160 160,-160", Places(box.Node));
        cells[0].Node.Active = false;
        cells[1].Node.Destroy();
        Engine.Play(0.02);
        Assert.Equal("50,-50 160,-50 270,-50", Places(box.Node));
        // 210 holds just two cells: 100 + 10 + 100.
        box.Width = 210;
        Engine.Play(0.02);
        Assert.Equal("50,-50 160,-50 50,-160", Places(box.Node));
        box.Node.Need<Grid>().Justifies = true;
        box.Width = 240;
        Engine.Play(0.02);
        // 240 leaves 30 over, which is not enough for a third column. Justifying puts it in the
        // gap, so the second centre moves from 160 to 190, and the last row keeps its single cell
        // at the left.
        Assert.Equal("50,-50 190,-50 50,-160", Places(box.Node));
    }

    [Fact]
    public void A_stack_takes_the_size_of_what_is_in_it()
    {
        Widget box = Add<Widget>(Root, "stack", 300, 10);
        box.Pivot = Pivot.TopLeft;
        box.Node.Add<Table>(t =>
        {
            t.Columns = 1;
            t.Gap = new Vector2(5);
            t.Padding = new Vector2(20, 10);
            t.Fits = FitAxes.High;
        });
        Add<Box>(box.Node, "a", 100, 40);
        Label text = Add<Label>(box.Node, "b", 0, 0);
        text.Width = 200;
        text.Text = string.Join(' ', Enumerable.Repeat("steel", 20));
        Engine.Play(0.02);
        Assert.True(text.Layout.LineCount > 3);
        // Padding adds 10 above and below. The box's centre is at 20 + 50 and -(10 + 20), and the
        // text starts 10 + 40 + 5 = 55 below the top.
        Assert.Equal(40 + 5 + text.Height + 20, box.Height, 0.1f);
        Assert.Equal("70,-30 120," + -(55 + text.Height / 2), Places(box.Node));
    }

    /// <summary>
    /// Builds a view 300 high around rows of 100, then plays so that the table has given the
    /// content its height before a test scrolls. The content hangs from its top edge, so its y is
    /// 150 when the first row is at the top of the view, and grows as the list scrolls down.
    /// </summary>
    private (ScrollView View, Node Content) MakeScroll(int rows)
    {
        Panel panel = Add<Panel>(Root, "view", 200, 300);
        panel.Clips = true;
        Widget content = Add<Widget>(panel.Node, "content", 200, 0);
        content.Pivot = Pivot.Top;
        content.Node.Add<Table>(t => (t.Columns, t.Fits) = (1, FitAxes.High));
        for (int i = 0; i < rows; i++)
            Add<Box>(content.Node, $"row{i}", 200, 100).Node.Add<TouchArea>();
        ScrollView view = panel.Node.Add<ScrollView>();
        Engine.Play(0.05);
        return (view, content.Node);
    }

    [Fact]
    public void A_list_starts_at_its_top_and_moves_by_wheel_drag_and_throw()
    {
        (ScrollView view, Node content) = MakeScroll(20);
        int clicks = 0;
        content.Children[0].Get<TouchArea>()!.Clicked.Add(() => clicks++);
        Assert.Equal(150, content.LocalPosition.Y);
        Mouse(0, 100, false, wheel: -1);
        Engine.Play(1);
        Assert.Equal(370, content.LocalPosition.Y, 1f);
        view.Reset();

        for (int i = 0; i <= 10; i++)
            Mouse(0, 100 + i * 10, true);
        float held = content.LocalPosition.Y;
        // The mouse moved 100, but the list may follow by only 80 to 102, as part of the way can
        // go into telling a drag from a click.
        Assert.InRange(held, 230, 252);
        Mouse(0, 200, false);
        Engine.Play(2);
        Assert.True(content.LocalPosition.Y > held + 50, "it was thrown");
        // The press began on the first row, but became a drag and so is no click.
        Assert.Equal(0, clicks);

        view.Glide(new Vector2(0, 99999));
        Engine.Play(2);
        // The content is 2000 high and the view 300, so a glide far too long stops after 1700, at
        // 150 + 1700 = 1850.
        Assert.Equal((1, 1850), (view.Progress, content.LocalPosition.Y));
        view.CenterOn(content.Children[10]);
        Engine.Play(2);
        // Row 10 has its centre 10 * 100 + 50 = 1050 below the top, and y 0 is the middle of the
        // view.
        Assert.Equal(1050, content.LocalPosition.Y, 0.6f);
    }

    [Fact]
    public void What_fits_as_a_whole_stays_put_and_clicks_still_count()
    {
        (_, Node content) = MakeScroll(2);
        int clicks = 0;
        content.Children[0].Get<TouchArea>()!.Clicked.Add(() => clicks++);
        Mouse(0, 100, true);
        // Two rows need 200 of the 300, so there is nothing to scroll. The movement of 30 is then
        // no drag, and the release still counts as a click.
        Mouse(0, 130, true);
        Mouse(0, 130, false);
        Engine.Play(1);
        Assert.Equal((150, 1), (content.LocalPosition.Y, clicks));
    }

    [Fact]
    public void A_row_of_pages_inside_a_list_takes_sideways_drags_and_rests_on_a_page()
    {
        (ScrollView list, Node content) = MakeScroll(20);
        Panel row = Add<Panel>(content, "pages", 200, 100);
        // As the first child, the row of pages comes to the top of the list, where the mouse will
        // be.
        row.Node.Index = 0;
        Widget strip = Add<Widget>(row.Node, "strip", 0, 100);
        strip.Node.Add<Table>(t => t.Fits = FitAxes.Wide);
        for (int i = 0; i < 4; i++)
            Add<Box>(strip.Node, $"page{i}", 200, 100).Node.Add<TouchArea>();
        ScrollView pages = row.Node.Add<ScrollView>(v => (v.Axis, v.CenterChildren) = (ScrollAxis.Horizontal, true));
        Node? rested = null;
        pages.Centered.Add(page => rested = page);
        Engine.Play(0.1);
        float top = content.LocalPosition.Y;

        for (int i = 0; i <= 6; i++)
            Mouse(50 - i * 20, 100, true);
        Mouse(-70, 100, false);
        Engine.Play(1.5);
        Assert.Equal("page1", rested?.Name);
        // Page 1 has its centre 200 + 100 = 300 from the left edge of the strip, so that edge must
        // be at -300 for the page to rest in the middle. The list around it has not moved.
        Assert.Equal((0, top), (strip.RectIn(row.Node).Min.X + 300, content.LocalPosition.Y));

        // The same spot is now dragged upwards, and the direction decides that the list takes the
        // drag and not the pages inside it.
        for (int i = 0; i <= 6; i++)
            Mouse(0, 80 + i * 10, true);
        Assert.True(list.IsDragged && !pages.IsDragged);
        Mouse(0, 140, false);
        Assert.NotEqual(top, content.LocalPosition.Y);
    }

    [Fact]
    public void A_recycling_list_shows_thousands_of_rows_with_a_few_nodes()
    {
        Engine.Assets.Files.AddText("row.tree", "Row Widget width=200 height=50\n  Text Label");
        Panel panel = Add<Panel>(Root, "view", 200, 300);
        panel.Clips = true;
        Node content = new("content", panel.Node) { LocalPosition = new Vector3(-100, 0, 0) };
        ScrollView view = panel.Node.Add<ScrollView>();
        RecyclingList list = content.Add<RecyclingList>(l =>
        {
            l.Row = Engine.Assets.Template("row");
            l.Count = 5000;
            l.Fill = (row, i) => row.Child("Text")!.Get<Label>()!.Text = $"{i}";
        });
        Engine.Play(0.1);
        Assert.Equal("0", list.RowOf(0)!.Child("Text")!.Get<Label>()!.Text);
        view.Progress = 1;
        Engine.Play(0.1);
        Assert.Null(list.RowOf(0));
        Assert.Equal("4999", list.RowOf(4999)!.Child("Text")!.Get<Label>()!.Text);
        // Six rows of 50 fill the view of 300, and up to three more nodes are allowed for rows
        // coming in at the edges. Row 0 has lost its node by now, so RowOf gives null for it.
        Assert.InRange(content.Children.Count, 6, 9);
        list.Count = 3;
        Engine.Play(1);
        // Spare nodes are turned off, not necessarily removed, so only active ones are counted.
        // Three rows are shorter than the view, which brings the content back to its top at 150.
        Assert.Equal(3, content.Children.Count(c => c.Active));
        Assert.Equal(150, content.LocalPosition.Y, 0.6f);
        list.Columns = 2;
        Engine.Play(0.1);
        Assert.Equal(list.RowOf(0)!.LocalPosition.Y, list.RowOf(1)!.LocalPosition.Y);
    }
}
