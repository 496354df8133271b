/*
 * Checks how a label measures, breaks, shrinks and cuts its text. Most tests change a property and
 * read Layout or PrintedSize at once, since these follow the text and size without a frame. Only a
 * change of window size needs Engine.Ui.Arrange before the result is read. Sizes are in units of
 * the interface, and multiplying by Screen.Scale gives pixels of the window.
 */
using System.Numerics;

namespace Keel.Tests.Ui;

public sealed class LabelTests : UiTest
{
    private Label Make(string text, float width = 0, float height = 0)
    {
        Label label = Add<Label>(Root, "label", width, height);
        label.Text = text;
        return label;
    }

    /// <summary>
    /// Colours need six or eight hex digits, so five digits, other letters and a lone bracket stay
    /// as text. In the second case only the inner tags go, and the outer brackets remain around the
    /// a.
    /// </summary>
    [Theory]
    [InlineData("[FF0000]red[-] [not] [url=x]link[/url]", "red [not] link")]
    [InlineData("[[00FF0080]a[-]]", "[a]")]
    [InlineData("[12345] [GGGGGG] [", "[12345] [GGGGGG] [")]
    public void Markup_is_taken_out_and_other_brackets_stay(string text, string shown) => Assert.Equal(shown, TextMarkup.Strip(text));

    [Fact]
    public void A_link_is_found_under_the_mouse()
    {
        Label label = Make("go [url=shop]there[/url]");
        // Positions count from the middle of the label: 5 units inside the right edge lies on
        // "there", 5 inside the left edge on "go".
        Assert.Equal("shop", label.UrlAt(new Vector2(label.Width / 2 - 5, 0)));
        Assert.Null(label.UrlAt(new Vector2(-label.Width / 2 + 5, 0)));
    }

    [Fact]
    public void A_label_takes_its_texts_size_until_it_gets_its_own()
    {
        Label label = Make("steel");
        float width = label.Width;
        label.Text = "steel steel";
        Assert.True(label.Width > width * 2);
        // The width now holds one word and no more, so the second goes to a new line. Only the
        // width was given, and the height still follows the text.
        label.Width = width + 1;
        Assert.Equal(2, label.Layout.LineCount);
        Assert.Equal(label.Layout.Size.Y, label.Height);
    }

    /// <summary>
    /// Shrinking has a limit: the last word is too long for a width of 100 even at the smallest
    /// size, so it is cut despite Shrink. The lower bounds below keep an empty or tiny result from
    /// passing.
    /// </summary>
    [Theory]
    [InlineData("A quite long name of a ship", 320, 45, TextFit.Shrink, false)]
    [InlineData("A quite long name of a ship", 300, 45, TextFit.Cut, true)]
    [InlineData("一二三四五六七八九十一二三四五六七八九十", 300, 90, TextFit.Cut, true)]
    [InlineData("Endlesslylongwordwithoutanyblank", 100, 45, TextFit.Shrink, true)]
    public void Text_never_runs_over_its_widget(string text, float width, float height, TextFit fit, bool cut)
    {
        Label label = Make(text, width, height);
        label.Fit = fit;
        Assert.Equal(cut, label.Layout.IsCut);
        Assert.InRange(label.PrintedSize.X, width / 3, width + 0.1f);
        Assert.InRange(label.PrintedSize.Y, 1, height + 2);
    }

    [Fact]
    public void In_a_small_window_small_text_stays_readable()
    {
        Label label = Make("高爆", 88, 32);
        label.FontSize = 22;
        Engine.Ui.Arrange();
        Assert.Equal(22, label.Layout.FontSize);

        Engine.Ui.WindowSize = new Vector2(1280, 720);
        Engine.Ui.Arrange();
        // In the smaller window, the size asked for would fall below 12 pixels, so the layout
        // takes a larger one that gives exactly 12.
        Assert.Equal(12, label.Layout.FontSize * Screen.Scale, 0.01f);

        Root.Add<Shrink>().Scale = 0.5f;
        // Under a root shrunk to half, the layout has to double: 24 * 0.5 is 12 again.
        Assert.Equal(24, label.Layout.FontSize * Screen.Scale, 0.01f);
    }

    [Fact]
    public void What_just_fits_a_window_of_720_rows_is_whole_in_a_slightly_lower_one()
    {
        Label label = Make("Aircraft carrier", height: 40);
        label.FontSize = 22;
        Engine.Ui.WindowSize = new Vector2(1280, 720);
        Engine.Ui.Arrange();
        // The label now has one unit to spare at the smallest size of 12 pixels. Keeping to 12 in
        // the lower window would cut the text.
        label.Width = label.PrintedSize.X + 1;

        Engine.Ui.WindowSize = new Vector2(1280, 650);
        Engine.Ui.Arrange();
        Assert.False(label.Layout.IsCut);
        // For a near miss the size may go somewhat below 12; 12 * 650 / 720 is about 10.8. A text
        // that is far too long gets no such allowance and is cut at 12.
        Assert.InRange(label.Layout.FontSize * Screen.Scale, 10.7f, 11.9f);

        label.Text += "s of all nations";
        Assert.True(label.Layout.IsCut);
        Assert.Equal(12, label.Layout.FontSize * Screen.Scale, 0.01f);
    }

    [Fact]
    public void A_short_text_stands_in_where_the_whole_one_is_too_long()
    {
        Label label = Make("80,000", 300, 45);
        label.ShortText = "80K";
        Assert.Equal(6, label.Layout.Glyphs.Count);
        (label.Width, label.Fit) = (90, TextFit.Cut);
        // Six glyphs become the three of "80K", which fits and so needs no cut.
        Assert.Equal((3, false), (label.Layout.Glyphs.Count, label.Layout.IsCut));
    }

    [Fact]
    public void Chinese_breaks_anywhere_but_no_line_begins_with_a_full_stop()
    {
        // Six characters of 36 fit, which would put the full stop, the seventh, at the start of
        // the second line. The sixth therefore moves down with it.
        Label label = Make("海上有一艘船。它很大", 36 * 6 + 1);
        int second = label.Layout.Glyphs.First(g => g.Y > label.Layout.Glyphs[0].Y).Char;
        Assert.Equal('船', label.Text[second]);
    }
}
