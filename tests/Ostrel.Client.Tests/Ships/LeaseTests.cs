/*
 * Checks what happens to a lent ship or accessory, and to the menus about it, when its time runs
 * out. Most of the tests lend something through the server, skip the clock past its end and then
 * look at both sides: the client's menu, ship and gear, and what the server still accepts. It
 * matters whether the player is logged in during the skip, because he is told by a notice in port
 * but finds the change at his next login otherwise.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Gear;
using Ostrel.Client.Hub;
using Ostrel.Client.Prompts;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;
using static Ostrel.Client.Tests.PlayedPort;

namespace Ostrel.Client.Tests.Ships;

public sealed class LeaseTests : IDisposable
{
    private readonly PlayedPort _port = new();

    public void Dispose() => _port.Dispose();

    [Theory]
    [InlineData(MainUIMenu.Refit)]
    [InlineData(MainUIMenu.SailorPanel)]
    public void A_menu_about_a_lent_ship_closes_when_she_goes_and_her_gear_is_free(MainUIMenu menu)
    {
        PlayerAccessory turbine = FitOutHood();
        MainUISwitchContrller.Instance.ChangeMenu(menu);
        _port.Game.Engine.Play(seconds: 1);

        // The lease is two hours long and part of it has passed while the game played, so two more
        // hours are enough to end it.
        _port.Game.Clock.Skip(TimeSpan.FromHours(2));
        _port.Game.AwaitNotice(Localized.Text("lease_over", TypeOf("Hood").Name));

        Assert.Equal(MainUIMenu.Main, MainUISwitchContrller.Instance.CurrentMenu);
        _port.AwaitShip("Erie");
        Assert.False(turbine.IsFitted);
        // Fits the same turbine to another ship. That succeeds only if the server has freed it
        // too, which the flag on the client alone would not show.
        AccessoryManager.SetShipInuseAccessory(Own("Erie")!.Id, AccessoryType.accessories_power, turbine);
        _port.Game.PlayUntil(() => turbine.IsFitted);
    }

    [Fact]
    public void A_menu_about_a_ship_closes_when_the_server_refuses_what_she_was_to_get_since_she_is_gone()
    {
        _port.Give("Hood");
        _port.Game.Give("turbine_4", 1);
        _port.Click("EquipedView/Fittings");
        // The server lets the ship expire without telling the client, so the menu still offers the
        // button and the refusal is the first that the player hears of it.
        _port.Change("Hood", static ship => ship.Status = ShipStatus.Expired, tell: false);

        _port.Click("Shown/Equip");
        _port.Confirm(Constants.PlayerShipExpired);
        _port.AwaitShip("Erie");
        Assert.Equal(
            (MainUIMenu.Main, Own("Erie")),
            (MainUISwitchContrller.Instance.CurrentMenu, MainSceneData.Instance.CurrentPlayerShip)
        );
    }

    [Fact]
    public void A_component_for_a_lent_ship_is_announced_as_what_the_server_gives()
    {
        _port.Give("Hood", TimeSpan.FromHours(1));
        PlayerShip hood = Own("Hood")!;
        // Looks for a component that fits the Hood alone and that she does not have yet. A
        // component she already knows could be replaced by silver for that reason, and the test
        // would say nothing about leases. First throws if the catalogue has none.
        long component = ItemManager
            .ItemDictionaryByKey.Values.First(item =>
                item.IsComponent
                && item.EquipTargetShips is [var only]
                && only == hood.PiShipId
                && !hood.Components!.ResearchedComponents.Exists(known => known.ComponentId == item.Id)
            )
            .Id;
        List<PlayerItem> reward = [new() { Id = component, Value = 1 }];

        // The client works out its announcement before the server gives the reward, as the gift
        // itself could change what counts as owned.
        PlayerItem announced = Replacement.MarkReplaced(reward).Single();
        PlayerItem given = _port.Game.OnServer(player =>
            player.World.Grants.Give(player, reward, ItemChangedReason.ReasonTaskRewad).Single()
        );
        Assert.Equal((false, false), (given.IsReplacedSilver, announced.IsReplacedSilver));
    }

    [Fact]
    public void A_lease_that_ended_while_the_player_was_away_leaves_him_all_that_is_his()
    {
        FitOutHood();
        _port.Game.Restart();
        // The clock moves between the restart and the login, so the lease ends while nobody is
        // connected.
        _port.Game.Clock.Skip(TimeSpan.FromHours(2));
        _port.Game.LogIn();
        _port.AwaitShip("Erie");

        Assert.DoesNotContain("Hood", _port.ShownCards);
        Assert.False(UserData.Instance.PlayerAccessories!.Accessories[^1].IsFitted);
    }

    [Fact]
    public void A_lent_accessory_that_is_taken_off_after_its_time_is_not_offered_again()
    {
        _port.Game.Give("season_rudder_5", 1);
        _port.Click("EquipedView/Fittings");
        _port.Click("Info/Equip");
        // Whatever the key says, this item goes into the power slot, and the slot is what the test
        // watches.
        _port.Game.PlayUntil(() => Own("Erie")!.Fitted(AccessoryType.accessories_power) is not null);
        _port.Game.Restart();
        // 31 days outlast the loan of the accessory. The player is away meanwhile, so it is still
        // in its slot when he returns, and only confirming the message takes it off.
        _port.Game.Clock.Skip(TimeSpan.FromDays(31));
        _port.Game.LogIn();

        _port.Click("EquipedView/Fittings");
        _port.Confirm("gear_rentals_expired");
        _port.Game.PlayUntil(() => Own("Erie")!.Fitted(AccessoryType.accessories_power) is null);
        Assert.Equal((true, false), (_port.Shows("Info/Nothing"), _port.Shows("Slots/accessories_power/Tips")));
    }

    /// <summary>Lends the player a ship for two hours, and fits her with an accessory of his.</summary>
    private PlayerAccessory FitOutHood()
    {
        _port.Give("Hood", TimeSpan.FromHours(2));
        _port.Game.Give("turbine_4", 1);
        // Waits for the first accessory to arrive and takes the last in the list. This works for a
        // player who had none before; with others in store the wait would end at once and might
        // return the wrong one.
        _port.Game.PlayUntil(() => UserData.Instance.PlayerAccessories!.Accessories.Count > 0);
        PlayerAccessory turbine = UserData.Instance.PlayerAccessories!.Accessories[^1];
        AccessoryManager.SetShipInuseAccessory(Own("Hood")!.Id, AccessoryType.accessories_power, turbine);
        _port.Game.PlayUntil(() => turbine.IsFitted);
        return turbine;
    }
}
