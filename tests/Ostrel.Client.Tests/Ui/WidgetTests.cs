/*
 * Exercises single widgets on a bare TestScreen: bars and labels that count, page dots, paged
 * scrolling and full screen pictures. Make turns a line or two of tree text into live nodes, and
 * Play then moves time on so that animations can be read halfway or at their end.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Tests.Ui;

public sealed class WidgetTests : IDisposable
{
    private readonly TestScreen _screen = new();

    public void Dispose() => _screen.Dispose();

    /// <summary>
    /// Filling to 2.5 passes two whole units and stops at a half. Filling to 2 starts anew once and
    /// ends full, while filling to 1 starts anew once and ends empty.
    /// </summary>
    [Theory]
    [InlineData(2.5f, 2, 0.5f)]
    [InlineData(2, 1, 1)]
    [InlineData(1, 1, 0)]
    public void A_bar_starts_anew_for_each_whole_unit(float to, int restarts, float end)
    {
        // The sound isn't among the assets here, so its complaint is announced beforehand.
        _screen.Logged.Expect("no SoundClip 'Roll1'");
        ProgressBar bar = Make("Bar Widget : ProgressBar").Need<ProgressBar>();
        var values = new List<float>();
        bar.Changed.Add(values.Add);
        bar.PlayTween(0.3f, to);
        _screen.Play(3);

        // Pairs each value with the one after it; a drop from one to the next is a restart.
        Assert.Equal((restarts, end), (values.Zip(values.Skip(1)).Count(step => step.Second < step.First), bar.Value));
    }

    [Fact]
    public void A_label_counts_in_whole_numbers_after_its_delay()
    {
        _screen.Logged.Expect("no SoundClip 'Roll2'");
        Label label = Make("Gain Label").Need<Label>();
        label.PlayTween(10, 25, "+{0}", delay: 1);
        _screen.Play(0.9);
        Assert.Equal("+10", label.Text);
        // By now 1.5 seconds have passed, half a second after the delay, so the count must be
        // strictly between its ends and without decimals.
        _screen.Play(0.6);
        Assert.Matches(@"^\+(1[1-9]|2[0-4])$", label.Text);
        _screen.Play(1);
        Assert.Equal("+25", label.Text);
    }

    [Fact]
    public void The_mark_takes_the_place_of_its_page_s_dot()
    {
        UIDragSlider pages = Make("Pages : UIDragSlider prefabBaseDot=Dot prefabMaskDot=Mark\n  Dot template\n  Mark template")
            .Need<UIDragSlider>();
        pages.Size = 4;
        pages.UpdateSlider(2);
        pages.UpdateSlider(4);

        // The places are 5 apart: -7, -2, 3 and 8. The mark holds 3, the third place, which is
        // page 2 counted from 0. The later call with 4, past the last page, leaves it there.
        Assert.Equal([-7, -2, 8, 3], pages.Node.Children.Where(dot => dot.Active).Select(dot => dot.LocalPosition.X));
        pages.Size = 1;
        Assert.False(pages.Node.Active);
    }

    [Fact]
    public void Pages_turn_as_far_as_the_last_cell_and_back()
    {
        // Seven cells in a view that holds three. From Cell0 a turn leads to Cell3; the next would
        // lead to Cell6 but stops at Cell4, where the last cell meets the right edge. Turning back
        // goes three cells, to Cell1.
        string cells = string.Concat(Enumerable.Range(0, 7).Select(i => $"\n    Cell{i} Widget width=100 height=100"));
        Node view = Make(
            "View Panel clips width=300 height=100 : ScrollView axis=horizontal\n  Row : Grid cell=100,100 columns=7 : PageScrollView"
                + cells
        );
        PageScrollView pages = view.GetBelow<PageScrollView>()!;

        Assert.Equal(
            ["Cell3", "Cell4", "Cell1"],
            new Action[] { pages.NextPage, pages.NextPage, pages.PreviousPage }.Select(turn =>
            {
                turn();
                _screen.Play(2);
                // The view is 300 wide around its middle, so -150 is its left edge, and the cell
                // found there is the first in view.
                return pages.Node.Children.Single(cell => Math.Abs(cell.Need<Widget>().RectIn(view).Min.X + 150) < 1).Name;
            })
        );
    }

    /// <summary>
    /// The picture is square, so keeping its shape means the shorter side of the screen for Fit and
    /// the longer one for Fill.
    /// </summary>
    [Theory]
    [InlineData("Free", 3264, 1836)]
    [InlineData("AspectFit", 1836, 1836)]
    [InlineData("AspectFill", 3264, 3264)]
    public void A_square_picture_takes_the_screen(string mode, float width, float height)
    {
        Node picture = Make($"Picture Sprite name=GoldIcon scale=2,2,1 : FullScreenWidget fullScreenMode={mode}");
        _screen.Play(0.1);

        // The node is scaled by 2, so the widget's own size must be half of what it covers.
        Assert.True(Vector2.Distance(new Vector2(width, height) / 2, picture.Need<Widget>().Size) < 0.1f);
    }

    private Node Make(string tree)
    {
        _screen.Engine.Assets.Files.AddText("Tried.tree", tree);
        Node made = _screen.Engine.Assets.Template("Tried")!.Spawn(_screen.Root);
        // Plays a moment so that the new components have run before the test uses them.
        _screen.Play(0.05);
        return made;
    }
}
