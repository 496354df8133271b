/*
 * Runs the shared widgets inside a logged-in game, where purse, server clock and requests behave
 * as they do in play. Most tests write a small widget tree as text, let Spawn build it below the
 * game's root, act on its components and read back what the nodes show. Time moves in two ways:
 * Engine.Play runs frames, while Clock.Skip shifts the clock that count downs are measured
 * against.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Tests.Ui;

/// <summary>The shared patterns of port screens, in the hub of a new player with 30,000 gold.</summary>
public sealed class PatternTests : IDisposable
{
    private readonly PlayedGame _game = new();

    /// <summary>
    /// xUnit makes a new instance for each test, so what one test spends or gives doesn't reach the
    /// next.
    /// </summary>
    public PatternTests() => _game.LogIn();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_tab_row_keeps_exactly_one_tab_selected_and_shows_its_page()
    {
        // The upper row names its pages, which are siblings of the row; the lower one has neither
        // pages nor tabs until SetTabs.
        Node screen = Spawn(
            """
            Sample Widget
              Upper TabRow : TabRow pages=First,Second
                One TabButton text=Confirm
                Two TabButton text=Cancel
              Lower TabRow top=200
              First Widget
              Second Widget
            """
        );
        TabRow upper = screen.Child("Upper")!.Need<TabRow>(),
            lower = screen.Child("Lower")!.Need<TabRow>();
        List<int> changes = [];
        upper.Changed.Add(changes.Add);
        lower.SetTabs(["Confirm", "Cancel", "Language"]);
        Assert.Equal((true, false), (screen.Child("First")!.Active, screen.Child("Second")!.Active));

        // Clicked twice on purpose: the second click hits the selected tab and must not raise
        // Changed again, so the list of changes holds a single 1.
        screen.Child("Upper/Two")!.Need<TouchArea>().Clicked.Raise();
        screen.Child("Upper/Two")!.Need<TouchArea>().Clicked.Raise();
        lower.Node.Children[2].Need<TouchArea>().Clicked.Raise();

        Assert.Equal([1], changes);
        // The two upper tabs come first, then the three lower ones, with one selected in each row.
        Assert.Equal([false, true, false, false, true], screen.AllBelow<Toggle>().Select(tab => tab.IsOn));
        Assert.Equal((false, true), (screen.Child("First")!.Active, screen.Child("Second")!.Active));
    }

    [Fact]
    public void A_list_replaces_its_rows_and_says_when_it_is_empty()
    {
        Node screen = Spawn("Sample Widget\n  List Widget\n  Nothing Label key=Cancel");
        Node list = screen.Child("List")!,
            nothing = screen.Child("Nothing")!;
        Template plate = _game.Engine.Assets.Template("NamePlate")!;
        // The length of the name less 3 serves as the second argument of Show: 0 for "Ann", which
        // hides the VIP plate, and 1 for "Nemo", which shows it.
        void Fill(params string[] names) =>
            list.FillRows(plate, names, (row, name) => row.Need<NamePlate>().Show(name, name.Length - 3, 5), nothing);

        // This row must be gone after the next call, since filling replaces and doesn't append.
        Fill("Old");
        Fill("Ann", "Nemo");
        _game.Engine.Play(0.1);
        Assert.Equal([("Ann", false), ("Nemo", true)], list.AllBelow<NamePlate>().Select(row => (row.Name.Text, row.VipPlate.Node.Active)));
        Assert.False(nothing.Active);

        Fill();
        Assert.True(nothing.Active);
    }

    [Fact]
    public void A_count_down_follows_the_server_clock_and_ends_once()
    {
        Node node = Spawn("Sample Label : CountDownLabel style=clock format=RefreshTime");
        CountDownLabel countDown = node.Need<CountDownLabel>();
        int endings = 0;
        countDown.Ended.Add(() => endings++);
        // This is 1:00:30. The checks leave the seconds open, as some may have passed by the time
        // the text is read.
        countDown.CountTo(OnlineManager.ServerNowTimestamp + 3_630_000);
        Assert.Contains("1:00:", node.Need<Label>().Text);

        // Leaves about a minute and a half. The skip alone draws nothing; the frames played after
        // it refresh the label.
        _game.Clock.Skip(TimeSpan.FromMinutes(59));
        _game.Engine.Play(0.5);
        Assert.Contains("0:01:", node.Need<Label>().Text);
        Assert.Equal(0, endings);

        // Goes past the end, where the clock must stop at zero and Ended must have been raised
        // once.
        _game.Clock.Skip(TimeSpan.FromMinutes(2));
        _game.Engine.Play(1);
        Assert.Equal((Localized.Text("RefreshTime", "0:00:00"), 1), (node.Need<Label>().Text, endings));
    }

    [Fact]
    public void A_price_is_red_and_offers_the_shop_until_the_player_has_enough()
    {
        PriceLabel price = Spawn("Sample PriceLabel").Need<PriceLabel>();
        // One more than the player owns.
        price.SetPrice("gold", 30_001);
        Assert.Equal(_game.Engine.Assets.Style.Color("danger"), price.Price.Color);
        Assert.False(price.CheckPurse());
        _game.Shown<LackResourcePanel>();

        // Makes up the missing piece of gold. SetPrice isn't called again, so the label has to
        // notice the change in the purse by itself.
        _game.Give("gold", 1);
        _game.AwaitServer();

        Assert.Equal(_game.Engine.Assets.Style.Color("text"), price.Price.Color);
        Assert.True(price.CheckPurse());
    }

    [Fact]
    public void A_refused_request_shows_its_reason_and_is_not_taken_for_done()
    {
        List<string> outcomes = [];
        Commands.Player.SetEquipedShip.Ask(UserData.Instance.EquipedShipId, _ => outcomes.Add("done"), () => outcomes.Add("failed"));
        // The ship worn already is accepted, while -5 is no ship of the player, so the server
        // refuses it. The refusal must reach the second callback and also show its message.
        Commands.Player.SetEquipedShip.Ask(-5, _ => outcomes.Add("done"), () => outcomes.Add("failed"));
        _game.PlayUntil(() => outcomes.Count == 2);

        Assert.Equal(["done", "failed"], outcomes);
        _game.Message(Constants.PlayerShipNotFound);
    }

    [Fact]
    public void A_reward_strip_keeps_many_rewards_within_its_width()
    {
        RewardShelf strip = Spawn("Sample RewardStrip width=500").Need<RewardShelf>();
        strip.Show([.. Enumerable.Range(2, 6).Select(count => new PlayerItem { Id = ItemId.Gold, Value = count })]);
        _game.Engine.Play(0.1);

        Assert.Equal(["2", "3", "4", "5", "6", "7"], strip.Node.AllBelow<Itemicon>().Select(cell => cell.Count.Text));
        // The row is scaled down to fit, so its own extent times its scale gives the width on the
        // screen, within one unit of 500.
        Assert.InRange(strip.Node.Need<Table>().Extent.Size.X * strip.Node.LocalScale.X, 499, 501);
    }

    /// <summary>
    /// Goes through the asset files as a real screen would, so the text must follow the tree
    /// format, with indentation for nesting.
    /// </summary>
    private Node Spawn(string tree)
    {
        _game.Engine.Assets.Files.AddText("Sample.tree", tree);
        return _game.Engine.Assets.Template("Sample")!.Spawn(_game.Root);
    }
}
