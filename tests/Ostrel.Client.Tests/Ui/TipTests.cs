/*
 * Checks where tips are placed, when a resting mouse brings one up, and which kind belongs to
 * which item. The placement tests call TipPlace with plain numbers and need no game. The other two
 * build a screen in a TestGame with the real content and look for tips among its nodes.
 */
using System.Numerics;
using Keel;
using Ostrel.Client.Tests.Data;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Tests.Ui;

public class TipTests
{
    /// <summary>
    /// Positions count from the middle with y upwards, so the edges are at 1632 and 918 on either
    /// side.
    /// </summary>
    private static readonly Vector2 s_screen = new(3264, 1836);

    /// <summary>
    /// The result is the upper left corner. A touch at -600 puts the left edge 350 to its right;
    /// one at 600 puts the right edge 350 to its left, at 250. The top is 200 above the touch
    /// unless that leaves the screen: with y -900 and height 1000 it is raised to 82, so the lower
    /// edge lies on -918.
    /// </summary>
    [Theory]
    [InlineData(-600, 0, 640, 300, -250, 200)]
    [InlineData(600, 0, 640, 300, -390, 200)]
    [InlineData(100, 0, 1400, 300, 450, 200)]
    [InlineData(-600, 800, 640, 300, -250, 728)]
    [InlineData(-600, -900, 640, 1000, -250, 82)]
    public void A_tip_stands_beside_the_touch_and_stays_on_the_screen(float x, float y, float width, float height, float left, float top) =>
        Assert.Equal(new Vector2(left, top), TipPlace.Beside(new Vector2(x, y), new Vector2(width, height), s_screen));

    [Theory]
    [InlineData(-900, -700)]
    [InlineData(900, 700)]
    public void A_text_leaves_what_it_explains_in_view_and_reaches_towards_the_middle(float x, float y)
    {
        var explained = new Rect(x - 100, y - 50, x + 100, y + 50);
        var size = new Vector2(800, 400);

        Vector2 corner = TipPlace.Clear(explained, new Vector2(x, y), size);

        // The corner is the upper left one, so the tip extends downwards from it.
        var tip = new Rect(corner.X, corner.Y - size.Y, corner.X + size.X, corner.Y);
        Assert.False(tip.Overlaps(explained));
        // Lengths are distances from the middle of the screen, which is the origin.
        Assert.True(tip.Center.Length() < explained.Center.Length());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_mouse_that_rests_where_a_dialog_was_asks_for_no_tip_until_it_moves(bool isItem)
    {
        using var game = new TestGame();
        game.Engine.Assets.Files.AddFolder(ContentFolder.Find());
        Screen screen = new Node("UI Root").Add<Screen>();
        Node card = Cover("Card");
        if (isItem)
            card.Add<TipsShowInfo>().item = TestGame.ItemOf("gold");
        else
            card.Add<HoverTip>().Key = "item_gold";
        // Covers the card exactly and is made after it, so the mouse rests on the dialog first.
        Node dialog = Cover("Dialog");
        Rest(x: 5);

        dialog.Destroy();
        // The mouse hasn't moved, but now the card is beneath it. That alone must not bring up a
        // tip; the move to 9 below does.
        Rest(x: 5);
        Assert.Null(screen.Node.GetBelow<Tip>());

        Rest(x: 9);
        Assert.NotNull(screen.Node.GetBelow<Tip>());

        Node Cover(string name)
        {
            var node = new Node(name, screen.Node);
            node.Add<Widget>().Size = new Vector2(400, 400);
            node.Add<TouchArea>();
            return node;
        }

        // Sixty frames make one second. The pointer is reported in each of them, as a resting
        // mouse is still an input with an unchanged place.
        void Rest(float x)
        {
            for (int frame = 0; frame < 60; frame++)
            {
                game.Engine.Ui.Arrange();
                game.Engine.Ui.Pointers.Update([new PointerState(PointerState.Mouse, screen.ToWindow(new Vector2(x, 0)), IsDown: false)]);
                game.Engine.Play(1 / 60.0);
            }
        }
    }

    [Fact]
    public void Each_kind_of_item_has_its_tip_and_one_shows_at_a_time()
    {
        using var game = new TestGame();
        game.Engine.Assets.Files.AddFolder(ContentFolder.Find());
        var root = new Node("UI Root");
        root.Add<Screen>();
        // Any accessory will do, so the first in the catalogue is taken.
        Item accessory = ItemManager.ItemDictionary.Values.OfType<Accessory>().First();
        Item[] items = [TestGame.ItemOf("gold"), TestGame.ItemOf("Hood"), TestGame.ItemOf("silver_crate"), accessory];

        string[] shown =
        [
            .. items.Select(item =>
            {
                TipsManmager.ShowItemTips(item);
                // Single fails if the tip of the item before is still active, which proves that
                // showing one hides the other.
                return Assert.Single(root.Children, child => child.Active).Name;
            }),
        ];

        Assert.Equal(["ItemTips(Clone)", "ItemTips(Clone)", "PackageTips(Clone)", "AccessoryTips(Clone)"], shown);
        TipsManmager.HideTips();
        Assert.DoesNotContain(root.Children, child => child.Active);
    }
}
