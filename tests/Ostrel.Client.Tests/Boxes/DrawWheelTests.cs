/*
 * Plays the prize wheels from the activity page to the reward windows. Open waits until the event
 * with the wanted wheel is running, remembers it in _wheel and follows its link; Page, Won and the
 * dot check rely on that, so it has to be called first. The tests compare what the page shows with
 * the draw record, the purse and the state on the server.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Gear;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Client.Tests.Hub;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Packages;

namespace Ostrel.Client.Tests.Boxes;

public sealed class DrawWheelTests : IDisposable
{
    private readonly PlayedPort _port = new();
    /// <summary>
    /// Set by Open and null until then.
    /// </summary>
    private Activity? _wheel;

    private PlayedGame Game => _port.Game;

    private DrawWheelTemplate Page => Game.Shown<DrawWheelTemplate>();

    public void Dispose() => _port.Dispose();

    [Fact]
    public void The_wheel_stops_at_what_the_server_drew_once_the_player_has_made_his_choice()
    {
        Open("treasure_wheel");
        Game.Give("treasure_wheel", 1);
        Page.Once.Click();
        Game.Shown<ItemsSelector>().Node.AllBelow<PackageEntry>().First().Clicked.Raise();
        Game.Press<ItemsSelector>("Yes");
        Game.PlayUntil(() => !Page.Ring.Slots.Exists(slot => slot.AwaitsChoice));
        // Making the choice costs no turn, so the ticket is still there; the next click spends it.
        Assert.Equal(1, Held("treasure_wheel"));

        Page.Once.Click();
        WheelSpin spin = Game.Shown<WheelSpin>();
        Assert.False(Page.Once.CanPress);
        WheelSlot? lit = null;
        Game.PlayUntil(() =>
        {
            // The light goes on and off while the wheel turns, so the last lit slot is remembered
            // until the spin window is gone. It must then hold the item that the record names.
            lit = Page.Ring.Slots.Find(slot => slot.Flash.Active) ?? lit;
            return !spin.Exists();
        });
        Game.Shown<ShowItemsFormBoxControl>();
        Assert.Equal(Won.Single().Id, lit!.ItemId);
        Assert.Equal(0, Held("treasure_wheel"));
        Game.PlayUntil(() => Page.Once.CanPress);
        Game.Press<ShowItemsFormBoxControl>("Ok");

        // The fifth turn earns a reward of its own, and a dot that leads to it.
        Assert.False(HasNews());
        // Four turns taken on the server join the one above to make five. Opening the wheel again
        // brings the page up to date.
        Game.OnServer(static player =>
            player.World.Get<PackageOffice>().Unpack(player, ItemId.Get("treasure_wheel"), count: 4, ItemChangedReason.ReasonOpenPackage)
        );
        Open("treasure_wheel");
        Game.PlayUntil(HasNews);
        Page.Accumulated.Collect.Click();
        Game.Press<ShowItemsFormBoxControl>("Ok");
        Game.PlayUntil(() => !HasNews());

        bool HasNews() => ActivityMenu.Of(_wheel!.TabId).Single(entry => entry.Id == _wheel.Id).HasNews();
    }

    [Fact]
    public void Who_never_heard_that_his_free_choice_was_kept_does_not_pay_for_the_next()
    {
        Open("treasure_wheel");
        Game.Give("diamond", 100);
        long diamonds = Game.OnServer(static player => player.Items["diamond"]);
        WheelSlot place = Page.Ring.Slots.Find(slot => slot.AwaitsChoice)!;
        // The choice is made on the server without the client's knowledge, so the page still
        // believes that the free one is open. The last item is taken here and the first is clicked
        // below.
        long kept = Game.OnServer(player =>
        {
            var choice = new OptionalPackageSelectItem
            {
                SelectItemId = player.World.Get<PackageOffice>().Contents.Of(place.CrateId)[^1].Id,
                OptionalPackage = new PlayerItem { Id = place.CrateId, Order = place.Order },
            };
            player
                .World.Get<WheelChoices>()
                .Choose(player, new() { PackageId = ItemId.Get("treasure_wheel"), OptionalPackageSelectInfo = choice });
            return choice.SelectItemId;
        });
        Page.Once.Click();
        Game.Shown<ItemsSelector>().Node.AllBelow<PackageEntry>().First().Clicked.Raise();
        Game.Press<ItemsSelector>("Yes");

        _port.Confirm("price_changed");
        // After the confirmation the page must show the choice kept on the server and not the one
        // just clicked.
        Game.PlayUntil(() => Page.Ring.Slots.Exists(slot => slot.Choice?.SelectItemId == kept));
        Assert.Equal(diamonds, Game.OnServer(static player => player.Items["diamond"]));
    }

    [Fact]
    public void Who_leaves_a_turning_wheel_still_sees_what_he_won_and_can_go_on()
    {
        Open("armoury_wheel");
        Game.Give("accessory_crate", 10);
        Game.PlayUntil(() => Held("accessory_crate") == 10);
        Page.Often.Click();
        Game.Shown<WheelSpin>();
        // The page is closed in the middle of the spin; the reward must still be shown, the input
        // lock released and the port usable, which the last click proves.
        Game.Press<ActivityPanel>("Close");

        Game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.False(Game.Engine.Ui.Locks.IsLocked);
        Assert.Equal(10, UserData.Instance.PlayerAccessories!.Accessories.Count);
        _port.Click("GameTopBar/Shop");
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(5, 1 / 6f)]
    [InlineData(20, 0.5f)]
    [InlineData(60, 1)]
    public void Each_reward_has_an_equal_share_of_the_bar(long turns, float progress)
    {
        // Tiers at 10, 30 and 60 take a third of the bar each. Twenty turns fill the first third
        // and half of the second, as 20 lies midway between 10 and 30: 1/3 + 1/6 = 1/2.
        PackageAccumulateReward[] tiers = [.. new[] { 10, 30, 60 }.Select(count => new PackageAccumulateReward(1, count, []))];
        Assert.Equal(progress, DrawWheelRewardItem.Progress(tiers, turns), 5);
    }

    /// <summary>
    /// Read from the stored record on each use, so a draw made in the meantime is seen.
    /// </summary>
    private List<PlayerItem> Won => new DrawRecord(_wheel!.Id).Draws.First().Items;

    private static long Held(string item) => UserData.Instance.GetItem(item);

    private void Open(string wheel)
    {
        // A wheel's event is known by the good among the targets of its first level. The same
        // check serves to wait for the event and to find it, and Single demands exactly one match.
        bool IsMeant(Activity any) => any.Levels[0].Target.Contains(GoodOf(wheel));
        Game.AwaitEvent(IsMeant);
        _wheel = ActivityManager.Instance.sActivitiesConfig.Single(IsMeant);
        GameUtil.ActivityLink($"Activity.{_wheel.Id}", -1);
        Game.PlayUntil(() => Page.Ring.Slots.Count > 0);
    }

    /// <summary>
    /// Any name but treasure_wheel gives the good of the other wheel.
    /// </summary>
    private static long GoodOf(string wheel) => wheel == "treasure_wheel" ? 22005 : 22004;
}
